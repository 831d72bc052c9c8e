import { Animated, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { ease, useLoop } from '#/core/motion';
import { themed } from '#/core/theme';

const BREATH = [
  { to: 1, ms: 900, ease: ease.sineInOut },
  { to: 0, ms: 900, ease: ease.sineInOut },
];

/** The member's flame: it glows and breathes on days that have been read. */
export function Flame({ size = 44, lit = true }: { size?: number; lit?: boolean }) {
  const styles = useStyles();
  const breath = useLoop(BREATH, lit);
  const side = 1.6 * size;
  const core = 0.4 * size;
  const scale = breath.interpolate({ inputRange: [0, 1], outputRange: [1, 1.08] });
  return (
    <View style={[styles.place, { width: side, height: side }]}>
      {lit && (
        <Animated.View
          style={[
            styles.glow,
            { width: core, height: core, borderRadius: core / 2, transform: [{ scale }] },
            // Its shadow carries the glow out to one and a half times the flame.
            { boxShadow: `0px 0px ${0.5 * size}px ${0.34 * size}px #FF7A1A` },
            { opacity: breath.interpolate({ inputRange: [0, 1], outputRange: [0.35, 0.7] }) },
          ]}
        />
      )}
      <Animated.View style={{ transform: [{ scale }] }}>
        {lit && (
          <View style={[styles.heart, { width: 0.3 * size, height: 0.42 * size, bottom: 0.1 * size }]} />
        )}
        <Icon name="flame" size={size} color={lit ? '#FFC23D' : '#8C7F92'} />
      </Animated.View>
    </View>
  );
}

const useStyles = themed(() => ({
  place: { alignItems: 'center', justifyContent: 'center' },
  // Shines through the opening in the sign.
  heart: { position: 'absolute', alignSelf: 'center', borderRadius: 99, backgroundColor: '#FFF3C9' },
  glow: { position: 'absolute', backgroundColor: '#FF7A1A' },
}));
