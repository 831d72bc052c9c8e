import { useState } from 'react';
import { Text, View } from 'react-native';
import { depthOf } from '#/bible/streak/progress';
import type { StreakRecord } from '#/bible/streak/record';
import { parseDay } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Card } from '#/core/kit';
import { Month } from '#/core/Month';
import { themed } from '#/core/theme';

const filled = (chapters: number) => `rgba(242,124,15,${depthOf(chapters)})`;

const DAY = 36;

interface Props {
  record: StreakRecord;
  today: string;
}

/** Month by month: the more chapters on a day, the warmer it glows. */
export function ReadingCalendar({ record, today }: Props) {
  const styles = useStyles();
  const [month, setMonth] = useState(() => parseDay(today));
  return (
    <Card style={styles.card}>
      <Month month={month} onMonth={setMonth} high={DAY}>
        {(day) => <Day day={day} record={record} today={today} />}
      </Month>
      <View style={styles.legend}>
        <Text style={styles.small}>Less</Text>
        {[1, 2, 4].map((chapters) => (
          <View key={chapters} style={[styles.swatch, { backgroundColor: filled(chapters) }]} />
        ))}
        <Text style={styles.small}>More chapters</Text>
      </View>
    </Card>
  );
}

function Day({ day, record, today }: Props & { day: string }) {
  const styles = useStyles();
  const chapters = record.days[day]?.ch ?? 0;
  const graced = chapters === 0 && record.graced[day];
  return (
    <View
      style={[
        styles.day,
        chapters > 0 && { backgroundColor: filled(chapters) },
        graced && styles.graced,
        day === today && styles.today,
      ]}
    >
      {graced ? (
        <Icon name="shield-checkmark" size={16} color="#3F8CE0" />
      ) : (
        <Text style={[styles.number, chapters > 0 && styles.read, day > today && styles.ahead]}>
          {Number(day.slice(8))}
        </Text>
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { paddingHorizontal: 14 },
  day: { width: DAY, height: DAY, borderRadius: 12, alignItems: 'center', justifyContent: 'center' },
  graced: { backgroundColor: 'rgba(63,140,224,0.16)' },
  today: { borderWidth: 2, borderColor: colors.gold },
  number: { color: colors.ink, fontSize: 14, lineHeight: 18 },
  read: {
    color: '#FFFFFF',
    fontWeight: '800',
    textShadowColor: 'rgba(110,45,0,0.7)',
    textShadowOffset: { width: 0, height: 0 },
    textShadowRadius: 3,
  },
  ahead: { opacity: 0.35 },
  legend: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6, marginTop: 4 },
  swatch: { width: 16, height: 16, borderRadius: 5 },
  small: { color: colors.mute, fontSize: 12, lineHeight: 16 },
}));
