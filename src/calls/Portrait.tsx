import type { ReactNode } from 'react';
import { StyleSheet, View, type ViewStyle } from 'react-native';
import { callStyles } from '#/calls/callStyles';
import { Avatar } from '#/core/Avatar';
import { useWide } from '#/core/layout';
import { ease } from '#/core/motion';
import type { Person } from '#/core/people';
import { GOLD } from '#/core/theme';
import { VerifiedName } from '#/core/Verified';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const BEAT = [
  { to: 1, ms: 1800, ease: ease.quadOut },
  { to: 0, ms: 1 },
];

/** Two rings that spread around what stands inside. */
function Pulse({ size, on, children }: { size: number; on: boolean; children: ReactNode }) {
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
            scale={ramp(1, scale)}
            opacity={ramp(opacity, 0)}
            style={ring}
          />
        ))}
      {children}
    </View>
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
  // On a phone on its side the buttons need the room.
  const picture = useWide().short ? 56 : 140;
  return (
    <View style={styles.portrait}>
      <Pulse size={picture + 10} on={pulse}>
        <View style={styles.ring}>
          <Avatar path={partner.avatar_path} name={partner.name} size={picture} />
        </View>
      </Pulse>
      <VerifiedName
        name={partner.name || 'Member'}
        verified={partner.is_verified}
        size={22}
        style={callStyles.name}
        numberOfLines={2}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  middle: { alignItems: 'center', justifyContent: 'center' },
  portrait: { alignItems: 'center', gap: 10, paddingHorizontal: 24 },
  ring: { padding: 3, borderWidth: 2, borderColor: GOLD, borderRadius: 80 },
});
