import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect, useState } from 'react';
import { Animated, Image, type ImageSourcePropType, StyleSheet, View, type ViewStyle } from 'react-native';
import { ease, NATIVE, useTrack } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import dance from '../../../assets/bible-banner/dance.webp';
import hands from '../../../assets/bible-banner/hands.webp';
import kids from '../../../assets/bible-banner/kids.webp';
import pastor from '../../../assets/bible-banner/pastor.webp';
import prayer from '../../../assets/bible-banner/prayer.webp';
import preach from '../../../assets/bible-banner/preach.webp';
import redgroup from '../../../assets/bible-banner/redgroup.webp';
import team from '../../../assets/bible-banner/team.webp';
import worship from '../../../assets/bible-banner/worship.webp';

const PICTURES = [worship, preach, kids, team, prayer, dance, pastor, redgroup, hands];
/** An odd number of pictures, two at a time: each slot still visits them all. */
const STEP = 2;

/** A slow show of pictures behind the header's words. */
export function HeroImages() {
  const [start] = useState(() => Math.floor(Math.random() * PICTURES.length));
  return (
    <View style={styles.all}>
      <Slot start={start} every={8000} opacity={0.42} drift={-1} style={styles.main} />
      <Slot start={start + 1} every={11_000} opacity={0.3} drift={1} style={styles.side} />
      <LinearGradient
        colors={['#2C0631', 'rgba(44,6,49,0.75)', 'rgba(44,6,49,0)']}
        locations={[0, 0.3, 0.58]}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 0 }}
        style={styles.all}
      />
      <LinearGradient
        colors={['rgba(18,2,26,0)', 'rgba(18,2,26,0.5)']}
        locations={[0.55, 1]}
        style={styles.all}
      />
      <LinearGradient
        colors={['rgba(249,178,51,0.2)', 'rgba(249,178,51,0)']}
        start={{ x: 1, y: 0 }}
        end={{ x: 0.55, y: 0.6 }}
        style={styles.all}
      />
    </View>
  );
}

interface SlotProps {
  start: number;
  every: number;
  opacity: number;
  /** Which way its pictures move: -1 to the left, 1 to the right. */
  drift: 1 | -1;
  style: ViewStyle;
}

function Slot({ start, every, opacity, drift, style }: SlotProps) {
  const active = useIsActive();
  const [at, setAt] = useState(start % PICTURES.length);
  useEffect(() => {
    if (!active) return;
    const timer = setInterval(() => setAt((now) => (now + STEP) % PICTURES.length), every);
    return () => clearInterval(timer);
  }, [active]);
  return (
    <View style={style}>
      {PICTURES.map((picture, i) => (
        <Picture key={i} source={picture} shown={i === at} opacity={opacity} drift={drift} />
      ))}
    </View>
  );
}

interface PictureProps {
  source: ImageSourcePropType;
  shown: boolean;
  opacity: number;
  drift: number;
}

const DRIFT = [{ to: 1, ms: 23_000 }];
const FADE = 3500;
/** A browser fades by itself, without a script for each frame. */
const FADING = {
  transitionProperty: 'opacity',
  transitionDuration: `${FADE}ms`,
  transitionTimingFunction: 'ease-in-out',
} as ViewStyle;

/** All pictures stay mounted, so that none has to load when its turn comes. */
const Picture = memo(function Picture({ source, shown, opacity, drift }: PictureProps) {
  const active = useIsActive();
  const now = shown ? opacity : 0;
  const fade = useTrack(NATIVE ? now : 0, FADE, ease.quadInOut);
  // Each turn begins its way anew; one that fades out goes on from where it is.
  const [turn, setTurn] = useState(0);
  useEffect(() => {
    if (shown) setTurn((now) => now + 1);
  }, [shown]);
  const image = <Image source={source} resizeMode="contain" style={styles.picture} />;
  return (
    <Animated.View style={[styles.picture, NATIVE ? { opacity: fade } : [FADING, { opacity: now }]]}>
      {turn === 0 ? (
        image
      ) : (
        <Moving
          key={turn}
          steps={DRIFT}
          on={active && shown}
          scale={ramp(1, 1.12)}
          x={ramp(-10 * drift, 10 * drift)}
          style={styles.picture}
        >
          {image}
        </Moving>
      )}
    </Animated.View>
  );
});

const styles = StyleSheet.create({
  all: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  main: { position: 'absolute', top: -14, bottom: -14, left: '30%', right: '6%' },
  side: { position: 'absolute', top: '8%', bottom: '18%', left: '62%', right: '-10%' },
  picture: { ...StyleSheet.absoluteFill, width: '100%', height: '100%' },
});
