import { View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Count, Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

/** Back to the newest message; `fresh` have arrived since the member scrolled away. */
export function EndButton({ fresh, onPress }: { fresh: number; onPress(): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.place}>
      <Press
        aria-label={fresh ? `Go to the newest message, ${fresh} new` : 'Go to the newest message'}
        onPress={onPress}
        style={styles.button}
        held={styles.held}
      >
        <Icon name="chevron-down" size={22} color={colors.primary} />
      </Press>
      <Count of={fresh} size={20} gold style={styles.badge} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  place: { position: 'absolute', right: 14, bottom: 12 },
  button: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    boxShadow: '0px 3px 10px rgba(12,2,14,0.28)',
  },
  held: { opacity: 0.8 },
  badge: { position: 'absolute', top: -7, alignSelf: 'center', pointerEvents: 'none' },
}));
