import { useEffect, useRef, useState } from 'react';
import { AccessibilityInfo, StyleSheet, useWindowDimensions, View, type ViewStyle } from 'react-native';
import { introFinished } from '#/core/intro';
import { Layer, LEVELS } from '#/core/Layer';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { Artwork, GROUND, LEAD, StillArtwork } from '#/shell/intro/Artwork';
import { scaleFor } from '#/shell/intro/logoPieces';

/** From the first picture to the fade. */
const PLAYS = 4500;
const FADE = 450;

interface Props {
  onReady(): void;
  onDone(): void;
}

/** The church's name draws itself while the app starts behind it. */
export function Intro({ onReady, onDone }: Props) {
  const [still, setStill] = useState(false);
  const [leaving, setLeaving] = useState(false);
  const done = useRef(onDone);
  done.current = onDone;

  useEffect(() => {
    onReady();
    AccessibilityInfo.isReduceMotionEnabled().then(setStill, () => {});
    const end = setTimeout(() => {
      setLeaving(true);
      introFinished();
    }, PLAYS);
    return () => clearTimeout(end);
  }, []);
  useEffect(() => {
    if (!leaving) return;
    // The fade begins a frame late, so it gets a little more time to end.
    const gone = setTimeout(() => done.current(), FADE + 50);
    return () => clearTimeout(gone);
  }, [leaving]);

  return (
    <Layer level={LEVELS.intro}>
      <Scene still={still} leaving={leaving} />
    </Layer>
  );
}

function Scene({ still, leaving }: { still: boolean; leaving: boolean }) {
  const { width, height } = useWindowDimensions();
  const k = scaleFor(width, height);
  return (
    <Moving
      steps={[{ to: 1, ms: FADE, ease: ease.cubicIn }]}
      on={leaving}
      opacity={ramp(1, 0)}
      scale={ramp(1, still ? 1 : 1.06)}
      role="img"
      aria-label="Halvo Orvane Fellowship"
      style={styles.scene}
    >
      <View style={styles.ground} />
      <Moving
        steps={[{ to: 1, ms: 500, wait: LEAD, ease: ease.quadInOut }]}
        opacity={ramp(1, 0)}
        style={[styles.ground, styles.start]}
      />
      {still ? <StillArtwork k={k} /> : <Artwork k={k} />}
    </Moving>
  );
}

const START = '#12021A';

const styles = StyleSheet.create({
  scene: {
    ...(StyleSheet.absoluteFill as ViewStyle),
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: START,
    pointerEvents: 'none',
  },
  ground: { ...(StyleSheet.absoluteFill as ViewStyle), backgroundColor: GROUND },
  start: { backgroundColor: START },
});
