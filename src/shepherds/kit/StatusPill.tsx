import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { GOLD, useTheme } from '#/core/theme';
import { STATUS, type Status } from '#/shepherds/forms';

/** Where a report stands. */
export function StatusPill({ status }: { status: string | null | undefined }) {
  const { dark } = useTheme();
  const { label, color, bg, icon } = STATUS[status && status in STATUS ? (status as Status) : 'draft'];
  // The colours are made for white cards.
  const ink = dark ? LIGHTER[color] : color;
  return (
    <View style={[styles.pill, { backgroundColor: bg }]}>
      <Icon name={icon} size={13} color={ink} />
      <Text style={[styles.pillText, { color: ink }]}>{label}</Text>
    </View>
  );
}

const LIGHTER = {
  '#8A8394': '#C9C2D2',
  '#B07600': GOLD,
  '#1F8A4C': '#6FD39B',
  '#C0392B': '#FF8A80',
} as const;

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    gap: 4,
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 10,
  },
  pillText: { fontSize: 11.5, lineHeight: 16, fontWeight: '800' },
});
