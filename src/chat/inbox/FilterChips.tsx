import { ScrollView, Text, View } from 'react-native';
import type { Filter } from '#/chat/inbox/entries';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { themed, useTheme } from '#/core/theme';

const FILTERS: [Filter, string][] = [
  ['all', 'All'],
  ['unread', 'Unread'],
  ['fav', 'Favourites'],
  ['groups', 'Groups'],
];

interface Props {
  value: Filter;
  counts: Partial<Record<Filter, number>>;
  onPick(filter: Filter): void;
}

export function FilterChips({ value, counts, onPick }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <ScrollView
      keyboardShouldPersistTaps="handled"
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.scroll}
      contentContainerStyle={styles.row}
    >
      <View role="radiogroup" aria-label="Show" style={styles.group}>
        {FILTERS.map(([key, label]) => {
          const on = key === value;
          const count = counts[key];
          return (
            <Press
              key={key}
              role="radio"
              aria-checked={on}
              aria-label={count ? `${label}, ${count}` : label}
              onPress={() => onPick(key)}
              style={[styles.chip, on && styles.on]}
            >
              {key === 'groups' ? (
                <Icon name="people" size={15} color={on ? colors.goldText : colors.mute} />
              ) : null}
              <Text style={[styles.text, on && { color: colors.goldText }]}>{label}</Text>
              {count ? (
                <View style={[styles.count, on && { backgroundColor: colors.gold }]}>
                  <Text allowFontScaling={false} style={[styles.number, on && { color: colors.onGold }]}>
                    {count}
                  </Text>
                </View>
              ) : null}
            </Press>
          );
        })}
      </View>
    </ScrollView>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  scroll: { flexGrow: 0 },
  row: { paddingHorizontal: 16, paddingVertical: 10 },
  group: { flexDirection: 'row', gap: 10 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 44,
    paddingHorizontal: 15,
    borderRadius: 22,
    backgroundColor: colors.bg,
    ...soft.up(2),
  },
  on: soft.down(2),
  text: { color: colors.ink, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  count: {
    minWidth: 20,
    height: 20,
    paddingHorizontal: 5,
    borderRadius: 10,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.mute,
  },
  number: { color: colors.bg, fontSize: 11.5, lineHeight: 15, fontWeight: '800' },
}));
