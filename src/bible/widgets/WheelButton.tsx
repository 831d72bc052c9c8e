import { LinearGradient } from 'expo-linear-gradient';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed } from '#/core/theme';

const RAINBOW = ['#FF5C5C', '#FFC93C', '#2ECC9A', '#3FA9F5', '#A970FF', '#FF5C9D'] as const;

/** Opens the colour wheel. */
export function WheelButton({ onPress, size = 24 }: { onPress(): void; size?: number }) {
  const styles = useStyles();
  return (
    <Press
      aria-label="More colours: colour wheel"
      onPress={onPress}
      hitSlop={(44 - size) / 2}
      style={{ borderRadius: size / 2 }}
      held={styles.held}
    >
      <LinearGradient
        colors={RAINBOW}
        start={{ x: 0, y: 0 }}
        end={{ x: 1, y: 1 }}
        style={[styles.wheel, { width: size, height: size, borderRadius: size / 2 }]}
      >
        <Icon name="add" size={0.62 * size} color="#FFFFFF" />
      </LinearGradient>
    </Press>
  );
}

const useStyles = themed(() => ({
  wheel: { alignItems: 'center', justifyContent: 'center', borderWidth: 1.5, borderColor: '#FFFFFF' },
  held: { opacity: 0.7 },
}));
