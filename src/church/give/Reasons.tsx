import { ScrollView, Text, View } from 'react-native';
import { REASONS } from '#/church/give/options';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useIsActive } from '#/core/navigation';
import { useNudge } from '#/core/nudge';
import { radius, size, themed, useTheme } from '#/core/theme';

/** What the gift is for. */
export function Reasons({ value, onPick }: { value: string; onPick(reason: string): void }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const nudge = useNudge(useIsActive());
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      {...nudge}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.strip}
      contentContainerStyle={styles.chips}
    >
      {REASONS.map(({ key, icon }) => {
        const on = key === value;
        return (
          <Press
            key={key}
            role="radio"
            aria-checked={on}
            onPress={() => onPick(key)}
            style={[styles.chip, on && styles.on]}
          >
            <View style={[styles.circle, on && styles.gold]}>
              <Icon name={icon} size={20} color={on ? colors.onGold : colors.primary} />
            </View>
            <Text numberOfLines={1} style={[styles.label, on && styles.labelOn]}>
              {key}
            </Text>
          </Press>
        );
      })}
    </ScrollView>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  strip: { flexGrow: 0, marginHorizontal: -18 },
  chips: { gap: 12, paddingVertical: 8, paddingHorizontal: 18 },
  chip: {
    width: 96,
    height: 96,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(4),
  },
  on: { backgroundColor: colors.primary },
  circle: {
    width: 42,
    height: 42,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 21,
    backgroundColor: colors.raised,
  },
  gold: { backgroundColor: colors.gold },
  label: { color: colors.ink, fontSize: size.small, fontWeight: '600' },
  labelOn: { color: colors.onPrimary },
}));
