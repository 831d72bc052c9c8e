import type { ReactNode } from 'react';
import { Text, View } from 'react-native';
import { dayKey } from '#/core/format';
import { IconButton } from '#/core/kit';
import { MONTHS, monthAfter, monthCells, WEEKDAYS } from '#/core/months';
import { size, themed } from '#/core/theme';

interface Props {
  /** Any day of the month. */
  month: Date;
  onMonth(month: Date): void;
  /** Days beyond whose months nobody turns. */
  from?: string;
  to?: string;
  /** Stands under the month's name. */
  note?: string;
  /** How high the days are. */
  high: number;
  /** What shows of a day, like "2026-12-25". */
  children(day: string): ReactNode;
}

/** A month's days under their weekdays, with the way to the months beside it. */
export function Month({ month, onMonth, from = '', to = '9999', note, high, children }: Props) {
  const styles = useStyles();
  const own = dayKey(month).slice(0, 7);
  const cells = monthCells(month);
  return (
    <>
      <View style={styles.head}>
        <IconButton
          icon="chevron-back"
          label="Previous month"
          disabled={own <= from.slice(0, 7)}
          onPress={() => onMonth(monthAfter(month, -1))}
        />
        <View style={styles.names} aria-live="polite">
          <Text role="heading" style={styles.title}>
            {MONTHS[month.getMonth()]} {month.getFullYear()}
          </Text>
          {note && <Text style={styles.note}>{note}</Text>}
        </View>
        <IconButton
          icon="chevron-forward"
          label="Next month"
          disabled={own >= to.slice(0, 7)}
          onPress={() => onMonth(monthAfter(month, 1))}
        />
      </View>
      <View style={styles.grid}>
        {WEEKDAYS.map((letter, i) => (
          <Text key={i} style={[styles.cell, styles.letter]}>
            {letter}
          </Text>
        ))}
        {cells.map((day, i) => (
          <View key={day ?? i} style={styles.cell}>
            {day && children(day)}
          </View>
        ))}
        {/* Room for six weeks, however few there are: the arrows stay under the finger. */}
        <View style={{ width: '100%', height: (6 - Math.ceil(cells.length / 7)) * (high + 2 * GAP) }} />
      </View>
    </>
  );
}

/** Above and below a day. */
const GAP = 2;

const useStyles = themed(({ colors }) => ({
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  names: { flex: 1, alignItems: 'center' },
  title: { color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  note: { color: colors.mute, fontSize: size.small, lineHeight: 17 },
  grid: { flexDirection: 'row', flexWrap: 'wrap', maxWidth: 460, width: '100%', alignSelf: 'center' },
  // A little less than a seventh: seven rounded ones can be wider than the row, and phones would set the last one below.
  cell: { width: '14.28%', alignItems: 'center', paddingVertical: GAP },
  letter: {
    color: colors.mute,
    fontSize: size.small,
    lineHeight: 20,
    fontWeight: '700',
    textAlign: 'center',
  },
}));
