import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { ActivityIndicator, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { BACKDROP, EDGE, GLASS, GREEN, INK, RED } from '#/calls/look';
import { Avatar } from '#/core/Avatar';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { ease } from '#/core/motion';
import type { Person } from '#/core/people';
import { GOLD } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { Moving } from '#/platform/Moving';

export const Backdrop = ({ children }: { children?: ReactNode }) => (
  <LinearGradient colors={BACKDROP} style={styles.fill}>
    {children}
  </LinearGradient>
);

export const Waiting = () => (
  <Backdrop>
    <View style={styles.whole}>
      <ActivityIndicator size="large" color={GOLD} aria-label="Connecting" />
    </View>
  </Backdrop>
);

const BEAT = [
  { to: 1, ms: 1800, ease: ease.quadOut },
  { to: 0, ms: 1 },
];

/** Two rings that spread around what stands inside. */
export function Pulse({
  size = 150,
  on = true,
  children,
}: {
  size?: number;
  on?: boolean;
  children: ReactNode;
}) {
  const ring: ViewStyle = {
    position: 'absolute',
    width: size,
    height: size,
    borderRadius: size / 2,
    borderWidth: 2,
    borderColor: GOLD,
  };
  const rings = [
    { scale: 1.7, opacity: 0.55 },
    { scale: 1.9, opacity: 0.35 },
  ];
  return (
    <View style={[styles.middle, { width: size, height: size }]}>
      {on &&
        rings.map(({ scale, opacity }) => (
          <Moving
            key={scale}
            steps={BEAT}
            repeat
            scale={[
              [0, 1],
              [1, scale],
            ]}
            opacity={[
              [0, opacity],
              [1, 0],
            ]}
            style={ring}
          />
        ))}
      {children}
    </View>
  );
}

const TONES = {
  glass: { backgroundColor: GLASS, borderWidth: 1, borderColor: EDGE },
  on: { backgroundColor: '#FFFFFF' },
  red: { backgroundColor: RED },
  green: { backgroundColor: GREEN },
};

interface RoundProps {
  icon: IconName;
  label: string;
  onPress(): void;
  tone?: keyof typeof TONES;
  size?: number;
}

/** A round button of a call with its word under it. */
export function Round({ icon, label, onPress, tone = 'glass', size = 58 }: RoundProps) {
  return (
    <Press aria-label={label} onPress={onPress} style={styles.round} held={styles.held}>
      <View style={[styles.middle, TONES[tone], { width: size, height: size, borderRadius: size / 2 }]}>
        <Icon name={icon} size={Math.round(size * 0.42)} color={tone === 'on' ? INK : '#FFFFFF'} />
      </View>
      <Text numberOfLines={2} maxFontSizeMultiplier={1.2} style={styles.word}>
        {label}
      </Text>
    </Press>
  );
}

/** The other member in the middle of a call's screen. */
export function Portrait({
  partner,
  pulse,
  children,
}: {
  partner: Person;
  pulse: boolean;
  children: ReactNode;
}) {
  return (
    <View style={styles.portrait}>
      <Pulse on={pulse}>
        <View style={styles.ring}>
          <Avatar path={partner.avatar_path} name={partner.name} size={140} />
        </View>
      </Pulse>
      <VerifiedName
        name={partner.name || 'Member'}
        verified={partner.is_verified}
        size={22}
        style={styles.name}
        numberOfLines={2}
      />
      {children}
    </View>
  );
}

export const Private = () => (
  <View style={styles.pill}>
    <Icon name="lock-closed" size={12} color={GOLD} />
    <Text style={styles.pillText}>Private call · Halvo Orvane</Text>
  </View>
);

export const styles = StyleSheet.create({
  fill: { ...(StyleSheet.absoluteFill as ViewStyle) },
  whole: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  middle: { alignItems: 'center', justifyContent: 'center' },
  round: { width: 68, flexShrink: 1, alignItems: 'center', gap: 7 },
  held: { transform: [{ scale: 0.94 }] },
  word: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '600', textAlign: 'center' },
  portrait: { alignItems: 'center', gap: 10, paddingHorizontal: 24 },
  ring: { padding: 3, borderWidth: 2, borderColor: GOLD, borderRadius: 80 },
  name: {
    marginTop: 14,
    color: '#FFFFFF',
    fontSize: 26,
    lineHeight: 33,
    fontWeight: '800',
    textAlign: 'center',
  },
  line: { color: 'rgba(255,255,255,0.78)', fontSize: 16, lineHeight: 22, textAlign: 'center' },
  pill: {
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 8,
    paddingVertical: 6,
    borderRadius: 999,
    backgroundColor: 'rgba(0,0,0,0.35)',
  },
  pillText: { color: 'rgba(255,255,255,0.85)', fontSize: 12, lineHeight: 16, fontWeight: '600' },
});
