import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { GOLD } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const BADGES: IconName[] = ['book', 'heart', 'call'];
const CORNERS = [
  { top: 0, left: 0, borderTopWidth: 3, borderLeftWidth: 3 },
  { top: 0, right: 0, borderTopWidth: 3, borderRightWidth: 3 },
  { bottom: 0, left: 0, borderBottomWidth: 3, borderLeftWidth: 3 },
  { bottom: 0, right: 0, borderBottomWidth: 3, borderRightWidth: 3 },
];

const round = (ms: number) => [
  { to: 1, ms },
  { to: 0, ms: 0 },
];
const TURN = round(14_000);
const ORBIT = round(7000);

/** Brackets that turn around what it holds, and three badges on an orbit. */
export function ScanRing({ size, children }: { size: number; children: ReactNode }) {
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
      <Moving aria-hidden steps={TURN} repeat turn={ramp(0, 360)} style={[styles.layer, place(box)]}>
        {CORNERS.map((corner) => (
          <View key={JSON.stringify(corner)} style={[styles.corner, corner]} />
        ))}
      </Moving>
      <View aria-hidden style={[styles.layer, styles.ring, place(ring), { borderRadius: ring / 2 }]} />
      {children}
      {BADGES.map((icon, at) => {
        // Each is a third of the way ahead of the one before, and stays upright.
        const from = (at * 360) / BADGES.length;
        return (
          <Moving
            key={icon}
            aria-hidden
            steps={ORBIT}
            repeat
            turn={ramp(from, from + 360)}
            style={[styles.layer, styles.orbit, place(ring)]}
          >
            <Moving steps={ORBIT} repeat turn={ramp(-from, -from - 360)} style={styles.badge}>
              <Icon name={icon} size={14} color={GOLD} />
            </Moving>
          </Moving>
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
  orbit: { alignItems: 'center', pointerEvents: 'none' },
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
