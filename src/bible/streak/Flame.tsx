import { View } from 'react-native';
import { Icon } from '#/core/Icon';
import { ease } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { themed } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

const BREATH = [
  { to: 1, ms: 900, ease: ease.sineInOut },
  { to: 0, ms: 900, ease: ease.sineInOut },
];
const SWELL = ramp(1, 1.08);

/** The member's flame: it glows and breathes on days that have been read. */
export function Flame({ size = 44, lit = true }: { size?: number; lit?: boolean }) {
  const styles = useStyles();
  const on = useIsActive() && lit;
  const side = 1.6 * size;
  const core = 0.4 * size;
  return (
    <View style={[styles.place, { width: side, height: side }]}>
      {lit && (
        <Moving
          steps={BREATH}
          repeat
          on={on}
          scale={SWELL}
          opacity={ramp(0.35, 0.7)}
          style={[
            styles.glow,
            { width: core, height: core, borderRadius: core / 2 },
            // Its shadow carries the glow out to one and a half times the flame.
            { boxShadow: `0px 0px ${0.5 * size}px ${0.34 * size}px #FF7A1A` },
          ]}
        />
      )}
      <Moving steps={BREATH} repeat on={on} scale={SWELL}>
        {lit && (
          <View style={[styles.heart, { width: 0.3 * size, height: 0.42 * size, bottom: 0.1 * size }]} />
        )}
        <Icon name="flame" size={size} color={lit ? '#FFC23D' : '#8C7F92'} />
      </Moving>
    </View>
  );
}

const useStyles = themed(() => ({
  place: { alignItems: 'center', justifyContent: 'center' },
  // Shines through the opening in the sign.
  heart: { position: 'absolute', alignSelf: 'center', borderRadius: 99, backgroundColor: '#FFF3C9' },
  glow: { position: 'absolute', backgroundColor: '#FF7A1A' },
}));
