import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { GOLD, size } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import type { Ramp, Step } from '#/platform/moving.types';

/** From 0 to 1 and again from 0. */
const ROUND: Step[] = [
  { to: 0, ms: 0 },
  { to: 1, ms: 2600 },
];
const HAND: Ramp = [
  [0, 40],
  [0.35, 0],
  [0.62, 0],
  [1, 40],
];
const PRESS: Ramp = [
  [0, 1],
  [0.45, 1],
  [0.5, 0.82],
  [0.58, 1],
  [1, 1],
];
const TICK: Ramp = [
  [0, 0],
  [0.5, 0],
  [0.52, 1],
  [0.95, 1],
  [1, 0],
];
const GLOW: Ramp = [
  [0, 0.35],
  [0.5, 1],
  [1, 0.35],
];

/** Shows where in the phone's settings pop-ups are switched on. */
export function SettingPicture() {
  return (
    <View style={styles.all}>
      <Text style={styles.headline}>
        On the next screen, scroll to “Reminder mode” and tick the box under “Floating notifications”, then
        come back.
      </Text>
      <View aria-hidden style={styles.panel}>
        <Text style={styles.panelTitle}>Reminder mode</Text>
        <View style={styles.tiles}>
          <Tile name="Lock screen notifications" bar={styles.low}>
            <View style={[styles.box, styles.ticked]}>
              <Icon name="checkmark" size={16} color="#FFFFFF" />
            </View>
          </Tile>
          <Tile name="Floating notifications" bar={styles.high} wanted>
            <Moving steps={ROUND} repeat opacity={GLOW} style={styles.glow} />
            <Moving steps={ROUND} repeat scale={PRESS} style={styles.box}>
              <Moving steps={ROUND} repeat opacity={TICK} style={[styles.box, styles.ticked, styles.over]}>
                <Icon name="checkmark" size={16} color="#FFFFFF" />
              </Moving>
            </Moving>
            <Moving steps={ROUND} repeat x={HAND} y={HAND} style={styles.hand}>
              <Text allowFontScaling={false} style={styles.finger}>
                👆
              </Text>
            </Moving>
          </Tile>
        </View>
      </View>
      <Text style={styles.note}>
        On some phones it is called “Pop-up”, “Banners” or “Show on top”. Turn that on.
      </Text>
    </View>
  );
}

interface TileProps {
  name: string;
  bar: object;
  wanted?: boolean;
  children: ReactNode;
}

function Tile({ name, bar, wanted, children }: TileProps) {
  return (
    <View style={[styles.tile, wanted && styles.wanted]}>
      <View style={styles.phone}>
        <View style={[styles.bar, bar, wanted && styles.goldBar]} />
      </View>
      <Text style={styles.name}>{name}</Text>
      <View style={styles.tick}>{children}</View>
    </View>
  );
}

const styles = StyleSheet.create({
  all: { gap: 10 },
  headline: { color: '#FFFFFF', fontSize: size.body, lineHeight: 21, fontWeight: '700', textAlign: 'center' },
  panel: { gap: 8, padding: 12, borderRadius: 18, backgroundColor: '#F4F1F6', overflow: 'hidden' },
  panelTitle: { color: '#2A0A2E', fontSize: size.body, lineHeight: 20, fontWeight: '800' },
  tiles: { flexDirection: 'row', gap: 10 },
  tile: {
    flex: 1,
    alignItems: 'center',
    gap: 6,
    padding: 9,
    borderRadius: 14,
    borderWidth: 2,
    borderColor: 'transparent',
    backgroundColor: '#FFFFFF',
  },
  wanted: { borderColor: GOLD },
  phone: { width: 34, height: 50, borderRadius: 8, borderWidth: 2, borderColor: '#9B8AA1' },
  bar: { position: 'absolute', left: 4, right: 4, height: 9, borderRadius: 3, backgroundColor: '#9B8AA1' },
  goldBar: { backgroundColor: GOLD },
  low: { bottom: 6 },
  high: { top: 5 },
  name: { color: '#2A0A2E', fontSize: size.small, lineHeight: 16, textAlign: 'center' },
  tick: { width: 24, height: 24, marginTop: 'auto' },
  box: {
    width: 24,
    height: 24,
    borderRadius: 7,
    borderWidth: 2,
    borderColor: '#9B8AA1',
    backgroundColor: '#FFFFFF',
  },
  ticked: {
    alignItems: 'center',
    justifyContent: 'center',
    borderColor: '#1E9E5A',
    backgroundColor: '#1E9E5A',
  },
  over: { position: 'absolute', top: -2, left: -2 },
  glow: {
    position: 'absolute',
    top: -5,
    left: -5,
    width: 34,
    height: 34,
    borderRadius: 12,
    borderWidth: 3,
    borderColor: GOLD,
  },
  hand: { position: 'absolute', top: 12, left: 4 },
  finger: { fontSize: 28, lineHeight: 34 },
  note: { color: 'rgba(255,255,255,0.7)', fontSize: 13, lineHeight: 18, textAlign: 'center' },
});
