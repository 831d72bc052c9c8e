import { useEffect, useMemo, useState } from 'react';
import { PanResponder, StyleSheet, View } from 'react-native';
import { Around } from '#/core/kit';
import { ease } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { slotOf } from '#/home/cards/faces';
import { Moving } from '#/platform/Moving';
import type { Ramp } from '#/platform/moving.types';
import { VideoView } from '#/platform/video';
import clip1 from '../../../assets/socials1.mp4';
import clip2 from '../../../assets/socials2.mp4';
import clip3 from '../../../assets/socials3.mp4';

const CLIPS = [clip1, clip2, clip3];
const overSlots = (left: number, middle: number, right: number): Ramp => [
  [0, left],
  [1, middle],
  [2, right],
];
const LEFT = overSlots(-15, 0, 15);
const TURN = overSlots(-12, 0, 12);
const SCALE = overSlots(0.9, 1.12, 0.9);

/** Three small clips that take turns in front; a tap on them is one on their card. */
export function Fan({ active, onPress }: { active: boolean; onPress(): void }) {
  /** Turns so far, those back taken off: the number of the clip in front, but for whole rounds. */
  const [run, setRun] = useState(0);
  const front = ((run % 3) + 3) % 3;
  const turn = (by: number) => setRun((before) => before + by);

  useEffect(() => {
    if (!active) return;
    const next = setTimeout(() => turn(1), 3500);
    return () => clearTimeout(next);
  }, [active, run]);

  const drag = useMemo(() => {
    /** The way before the drag was the fan's: the gesture counts anew from there. */
    let ahead = 0;
    return PanResponder.create({
      onMoveShouldSetPanResponder(_event, { dx, dy }) {
        ahead = dx;
        return Math.abs(dx) > 8 && Math.abs(dx) > Math.abs(dy);
      },
      onPanResponderTerminationRequest: () => false,
      onPanResponderRelease(_event, { dx }) {
        const way = ahead + dx;
        if (Math.abs(way) > 15) turn(way < 0 ? 1 : -1);
      },
    });
  }, []);
  return (
    <View {...drag.panHandlers}>
      {/* Only a view around a button can take the finger from it, and the card's is around this one. */}
      <Around onPress={onPress} style={styles.fan}>
        {CLIPS.map((clip, at) => (
          <Moving
            key={clip}
            // At first each clip stands in the slot of its own number, and all shuffle into place.
            steps={[
              ...(run ? [] : [{ to: at, ms: 0 }]),
              { to: slotOf(at, front), ms: 600, ease: ease.spring },
            ]}
            run={run}
            x={LEFT}
            turn={TURN}
            scale={SCALE}
            style={[styles.frame, { zIndex: slotOf(at, front) === 1 ? 2 : 1 }]}
          >
            <Clip src={clip} active={active} />
          </Moving>
        ))}
      </Around>
    </View>
  );
}

/** A silent clip that goes round while its tab is in front. */
const Clip = ({ src, active }: { src: number; active: boolean }) => (
  <View style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}>
    <VideoView source={src} playing={active} muted loop fit="cover" style={StyleSheet.absoluteFill} />
  </View>
);

const styles = StyleSheet.create({
  fan: { width: 62, height: 58, alignItems: 'center', justifyContent: 'center' },
  frame: {
    position: 'absolute',
    width: 30,
    height: 48,
    overflow: 'hidden',
    borderRadius: 7,
    borderWidth: 2,
    borderColor: GOLD,
    backgroundColor: '#22042A',
  },
});
