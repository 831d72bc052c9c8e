import { Text, View } from 'react-native';
import { useStreak, useToday } from '#/bible/streak';
import { Bookshelf } from '#/bible/streak/Bookshelf';
import { MedalCase } from '#/bible/streak/MedalCase';
import { ReadingCalendar } from '#/bible/streak/ReadingCalendar';
import { streakOf } from '#/bible/streak/rules';
import { StreakHero } from '#/bible/streak/StreakHero';
import { themed } from '#/core/theme';

/** The member's way through the Bible. `onOpen` gets a book and a chapter, both from 0. */
export function StreakPage({ onOpen }: { onOpen(book: number, chapter: number): void }) {
  const styles = useStyles();
  const record = useStreak();
  const today = useToday();
  return (
    <View style={styles.page}>
      <StreakHero record={record} today={today} />
      <Text style={styles.rule}>
        A day counts when you really read a chapter. Every 7 days in a row earns a grace day (you can hold 2),
        and it covers a day you miss.
      </Text>
      <ReadingCalendar record={record} today={today} />
      <Bookshelf record={record} onOpen={onOpen} />
      <MedalCase record={record} streak={streakOf(record, today)} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  page: {
    width: '100%',
    maxWidth: 640,
    alignSelf: 'center',
    gap: 16,
    paddingHorizontal: 10,
    paddingTop: 6,
    paddingBottom: 34,
  },
  rule: { color: colors.mute, fontSize: 13, lineHeight: 19, textAlign: 'center', paddingHorizontal: 8 },
}));
