import { useEffect, useRef } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { DateBlock } from '#/chat/events/DateBlock';
import { useEvents } from '#/chat/events/useEvents';
import { whenLine } from '#/chat/events/when';
import { clock12, firstName } from '#/core/format';
import { Press, useUi } from '#/core/kit';
import { themed } from '#/core/theme';
import { unread } from '#/notices/unread';

export interface EventsStripProps {
  /** With the id of the tapped event, or without one for all. */
  onOpen(event?: string): void;
}

/** The next personal events; nothing while there are none. */
export function EventsStrip({ onOpen }: EventsStripProps) {
  const styles = useStyles();
  const ui = useUi();
  const { data, reload } = useEvents();
  const news = unread.use((now) => now.dm);
  const seen = useRef(news);
  // Whoever writes to the member may be new among their people.
  useEffect(() => {
    if (seen.current !== news) reload();
    seen.current = news;
  }, [news]);
  if (!data?.length) return null;
  return (
    <View>
      <View style={styles.head}>
        <Text role="heading" style={styles.label}>
          COMING UP
        </Text>
        <Press aria-label="See all events" onPress={() => onOpen()} style={styles.all} held={styles.held}>
          <Text style={styles.allText}>SEE ALL</Text>
        </Press>
      </View>
      <ScrollView
        keyboardShouldPersistTaps="handled"
        horizontal
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.row}
        style={styles.scroll}
      >
        {data.slice(0, 6).map(({ id, title, starts_at, who }) => (
          <Press
            key={id}
            aria-label={`${title}, ${who.name}, ${whenLine(starts_at)}`}
            onPress={() => onOpen(id)}
            style={styles.card}
            held={ui.pressed}
          >
            <DateBlock iso={starts_at} small />
            <View style={styles.words}>
              <Text numberOfLines={1} style={styles.title}>
                {title}
              </Text>
              <Text numberOfLines={1} style={ui.mute}>
                {`${firstName(who.name)} · ${clock12(starts_at)}`}
              </Text>
            </View>
          </Press>
        ))}
      </ScrollView>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  head: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between', paddingLeft: 18 },
  label: { color: colors.mute, fontSize: 12, lineHeight: 16, fontWeight: '800', letterSpacing: 0.6 },
  all: { minHeight: 44, justifyContent: 'center', paddingHorizontal: 18, borderRadius: 12 },
  allText: { color: colors.goldText, fontSize: 12, fontWeight: '800' },
  held: { opacity: 0.6 },
  scroll: { flexGrow: 0 },
  row: { gap: 10, paddingHorizontal: 16, paddingBottom: 10 },
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    maxWidth: 230,
    padding: 9,
    paddingRight: 14,
    borderRadius: 16,
    backgroundColor: colors.card,
    ...soft.up(2),
  },
  words: { flexShrink: 1, minWidth: 0 },
  title: { color: colors.ink, fontSize: 14.5, lineHeight: 19, fontWeight: '800' },
}));
