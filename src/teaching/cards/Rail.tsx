import { Children, type ReactElement } from 'react';
import { FlatList, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { size, themed, useTheme } from '#/core/theme';
import { LiveDot } from '#/teaching/cards/Thumb';

interface Props {
  title: string;
  icon?: IconName;
  count?: number;
  onViewAll?(): void;
  /** Something of it is live now. */
  live?: boolean;
  /** The cards. */
  children: ReactElement[];
}

const Gap = () => <View style={{ width: 12 }} />;

/** A titled row of cards that scrolls sideways, out to the edges of its page. */
export function Rail({ title, icon = 'play', count, onViewAll, live, children }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <View style={styles.rail}>
      <View style={styles.head}>
        <View style={[styles.tile, live && styles.live]}>
          {live ? <LiveDot /> : <Icon name={icon} size={16} color={colors.onGold} />}
        </View>
        <Text role="heading" numberOfLines={1} style={styles.title}>
          {title}
        </Text>
        {count ? <Text style={styles.count}>{count}</Text> : null}
        {onViewAll && (
          <Press aria-label={`View all ${title}`} hitSlop={8} onPress={onViewAll} style={styles.all}>
            <Text style={styles.allText}>View all</Text>
            <Icon name="chevron-forward" size={14} color={colors.ink} />
          </Press>
        )}
      </View>
      <FlatList
        keyboardShouldPersistTaps="handled"
        horizontal
        // The others bring their pictures when somebody scrolls to them.
        data={Children.toArray(children) as ReactElement[]}
        renderItem={({ item }) => item}
        keyExtractor={({ key }) => key!}
        initialNumToRender={2}
        maxToRenderPerBatch={2}
        // The one after the last that shows is there too: a keyboard and a screen reader go on to it.
        windowSize={3}
        ItemSeparatorComponent={Gap}
        showsHorizontalScrollIndicator={false}
        style={styles.strip}
        contentContainerStyle={styles.cards}
      />
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  rail: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  tile: {
    width: 28,
    height: 28,
    borderRadius: 9,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  live: { backgroundColor: colors.live },
  title: { flexShrink: 1, color: colors.ink, fontSize: size.head, lineHeight: 26, fontWeight: '800' },
  count: { color: colors.mute, fontSize: size.note, fontWeight: '700' },
  all: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    minHeight: 32,
    marginLeft: 'auto',
    paddingLeft: 12,
    paddingRight: 8,
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  allText: { color: colors.ink, fontSize: size.small, fontWeight: '700' },
  strip: { marginHorizontal: -18, marginVertical: -10 },
  cards: { paddingHorizontal: 18, paddingVertical: 10 },
}));
