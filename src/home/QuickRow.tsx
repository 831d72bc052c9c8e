import { memo } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { type GoTo, useIsActive } from '#/core/navigation';
import { useNudge } from '#/core/nudge';
import type { Place } from '#/core/places';
import { radius, size, themed, useTheme } from '#/core/theme';

const QUICK_LINKS: ({ label: string; icon: IconName } & Place)[] = [
  { label: 'Prayer wall', icon: 'heart-circle', key: 'more', target: { section: 'prayer', tab: 'wall' } },
  { label: 'Veyla AI', icon: 'sparkles', key: 'ask', target: null },
  { label: 'Notebook', icon: 'pencil', key: 'notes', target: null },
  { label: 'Prayer', icon: 'hand-left', key: 'more', target: { section: 'request' } },
  { label: 'Celebrating', icon: 'ribbon', key: 'more', target: { section: 'orvane' } },
  { label: 'Serve', icon: 'people', key: 'more', target: { section: 'ministries' } },
  { label: 'Events', icon: 'calendar', key: 'more', target: { section: 'events' } },
  { label: 'Give', icon: 'heart', key: 'give', target: null },
];

/** The shortcuts of the home tab. */
export const QuickRow = memo(function QuickRow({ goTo, center }: { goTo: GoTo; center: boolean }) {
  const styles = useStyles();
  const { colors } = useTheme();
  const nudge = useNudge(useIsActive() && !center);
  return (
    <ScrollView
      {...nudge}
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.row}
      contentContainerStyle={[styles.tiles, center && styles.center]}
    >
      {QUICK_LINKS.map(({ label, icon, key, target }) => (
        <Press
          key={label}
          aria-label={label}
          onPress={() => goTo(key, target ?? undefined)}
          style={styles.tile}
          held={styles.held}
        >
          <View style={styles.circle}>
            <Icon name={icon} size={24} color={colors.gold} />
          </View>
          <Text numberOfLines={1} style={styles.label}>
            {label}
          </Text>
        </Press>
      ))}
    </ScrollView>
  );
});

const useStyles = themed(({ colors, soft }) => ({
  row: { marginHorizontal: -16, flexGrow: 0 },
  tiles: { gap: 14, paddingVertical: 10, paddingHorizontal: 16 },
  center: { flexGrow: 1, justifyContent: 'center' },
  tile: {
    width: 104,
    height: 104,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    borderRadius: radius.card,
    backgroundColor: colors.card,
    ...soft.up(),
  },
  held: soft.down(),
  circle: {
    width: 48,
    height: 48,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 24,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  label: { color: colors.primary, fontSize: size.note, fontWeight: '600' },
}));
