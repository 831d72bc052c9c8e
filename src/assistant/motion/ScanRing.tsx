import type { ReactNode } from 'react';
import { Animated, StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { useLoop } from '#/core/motion';
import { GOLD } from '#/core/theme';

const BADGES: IconName[] = ['book', 'heart', 'call'];
const CORNERS = [
  { top: 0, left: 0, borderTopWidth: 3, borderLeftWidth: 3 },
  { top: 0, right: 0, borderTopWidth: 3, borderRightWidth: 3 },
  { bottom: 0, left: 0, borderBottomWidth: 3, borderLeftWidth: 3 },
  { bottom: 0, right: 0, borderBottomWidth: 3, borderRightWidth: 3 },
];

/** Brackets that turn around what it holds, and three badges on an orbit. */
export function ScanRing({ size, children }: { size: number; children: ReactNode }) {
  const turn = useLoop([{ to: 1, ms: 14_000 }]);
  const orbit = useLoop([{ to: 1, ms: 7000 }]);
  const box = 1.5 * size;
  const ring = 1.84 * size;
  const whole = Math.max(box + 40, ring + 30);
  const place = (side: number) => ({
    width: side,
    height: side,
    left: (whole - side) / 2,
    top: (whole - side) / 2,
  });
  return (
    <View style={[styles.square, { width: whole, height: whole }]}>
      <Animated.View
        aria-hidden
        style={[
          styles.layer,
          place(box),
          {
            transform: [
              { rotate: turn.interpolate({ inputRange: [0, 1], outputRange: ['0deg', '360deg'] }) },
            ],
          },
        ]}
      >
        {CORNERS.map((corner) => (
          <View key={JSON.stringify(corner)} style={[styles.corner, corner]} />
        ))}
      </Animated.View>
      <View aria-hidden style={[styles.layer, styles.ring, place(ring), { borderRadius: ring / 2 }]} />
      {children}
      {BADGES.map((icon, at) => {
        // One loop carries all three, each a third of the way ahead of the one before.
        const from = (at * 360) / BADGES.length;
        const rotate = (sign: 1 | -1) =>
          orbit.interpolate({
            inputRange: [0, 1],
            outputRange: [`${sign * from}deg`, `${sign * (from + 360)}deg`],
          });
        return (
          <Animated.View
            key={icon}
            aria-hidden
            pointerEvents="none"
            style={[styles.layer, styles.orbit, place(ring), { transform: [{ rotate: rotate(1) }] }]}
          >
            <Animated.View style={[styles.badge, { transform: [{ rotate: rotate(-1) }] }]}>
              <Icon name={icon} size={14} color={GOLD} />
            </Animated.View>
          </Animated.View>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  square: { alignItems: 'center', justifyContent: 'center' },
  layer: { position: 'absolute' },
  corner: { position: 'absolute', width: 22, height: 22, borderColor: GOLD },
  ring: { borderWidth: 1, borderStyle: 'dashed', borderColor: 'rgba(249,178,51,0.22)' },
  orbit: { alignItems: 'center' },
  badge: {
    width: 30,
    height: 30,
    marginTop: -15,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    borderWidth: 1.5,
    borderColor: GOLD,
    backgroundColor: '#2A0631',
  },
});
