import { useState } from 'react';
import { Text, View } from 'react-native';
import { Medal } from '#/bible/streak/Medal';
import { MEDALS } from '#/bible/streak/medals';
import { medalProgress } from '#/bible/streak/progress';
import type { StreakRecord } from '#/bible/streak/record';
import { Chips } from '#/core/Choice';
import { Card } from '#/core/kit';
import { themed } from '#/core/theme';

const KINDS = [
  { key: 'all', label: 'All' },
  { key: 'streak', label: 'Streak' },
  { key: 'word', label: 'The Word' },
  { key: 'way', label: 'Habits' },
] as const;

export function MedalCase({ record, streak }: { record: StreakRecord; streak: number }) {
  const styles = useStyles();
  const [kind, setKind] = useState<(typeof KINDS)[number]['key']>('all');
  const earned = MEDALS.filter(({ id }) => record.medals[id]).length;
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Text role="heading" style={styles.heading}>
          Medals
        </Text>
        <Text style={styles.count}>{`${earned} of ${MEDALS.length}`}</Text>
      </View>
      <Chips label="Kind of medal" items={KINDS} value={kind} onPick={(next) => next && setKind(next)} />
      <View style={styles.grid}>
        {MEDALS.filter((medal) => kind === 'all' || medal.kind === kind).map((medal) => (
          <Medal
            key={medal.id}
            m={medal}
            earned={Boolean(record.medals[medal.id])}
            progress={medalProgress(medal, record, streak)}
          />
        ))}
      </View>
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { paddingHorizontal: 14 },
  head: { flexDirection: 'row', alignItems: 'baseline', justifyContent: 'space-between', gap: 10 },
  heading: { color: colors.ink, fontSize: 17, lineHeight: 23, fontWeight: '800' },
  count: { color: colors.mute, fontSize: 14, lineHeight: 19, fontWeight: '700' },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', rowGap: 18, marginTop: 10 },
}));
