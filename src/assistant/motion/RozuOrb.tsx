import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { ease } from '#/core/motion';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp, type Step } from '#/platform/moving.types';

const motion = (turn: number, beat: number): { turn: Step[]; pulse: Step[] } => ({
  turn: [
    { to: 1, ms: turn },
    { to: 0, ms: 0 },
  ],
  pulse: [
    { to: 1, ms: beat, ease: ease.sineInOut },
    { to: 0, ms: beat, ease: ease.sineInOut },
  ],
});
const CALM = motion(9000, 1800);
const BUSY = motion(2200, 500);
const SWELL = ramp(0.94, 1.06);
const once = (to: number) => ramp(0, to);

/** Veyla herself: a sphere that turns and breathes, faster while she works. */
export function RozuOrb({ size = 120, busy = false }: { size?: number; busy?: boolean }) {
  const { turn, pulse } = busy ? BUSY : CALM;
  const disc = (share: number) => ({
    width: size * share,
    height: size * share,
    borderRadius: (size * share) / 2,
  });
  return (
    // A moving view reads its pace once.
    <View key={String(busy)} aria-hidden style={[styles.orb, { width: size, height: size }]}>
      <Moving steps={pulse} repeat scale={SWELL} style={[styles.layer, disc(1), styles.glow]}>
        <LinearGradient
          colors={['rgba(249,178,51,0)', GOLD, 'rgba(249,178,51,0)']}
          style={StyleSheet.absoluteFill}
        />
      </Moving>
      <Moving steps={turn} repeat turn={once(360)} style={[styles.layer, disc(0.86)]}>
        <LinearGradient
          colors={[GOLD, '#D0368A', '#6B2FB3', '#F28C0F']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
      </Moving>
      <Moving steps={turn} repeat turn={once(-360)} style={[styles.layer, disc(0.72)]}>
        <LinearGradient
          colors={['#2A0631', '#5B1260', '#F2A02A']}
          start={[0, 0]}
          end={[1, 1]}
          style={StyleSheet.absoluteFill}
        />
      </Moving>
      <Moving steps={pulse} repeat scale={SWELL} style={[styles.layer, disc(0.5), styles.core]}>
        <LinearGradient colors={['#FFF2CF', '#F9A52B']} style={StyleSheet.absoluteFill} />
        <Icon name="sparkles" size={size * 0.2} color="#3A0A3E" />
      </Moving>
    </View>
  );
}

const styles = StyleSheet.create({
  orb: { alignItems: 'center', justifyContent: 'center' },
  layer: { position: 'absolute', overflow: 'hidden' },
  glow: { opacity: 0.35 },
  core: { alignItems: 'center', justifyContent: 'center' },
});
