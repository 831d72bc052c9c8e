import { useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { dayKey, parseDay, plural } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { Month } from '#/core/Month';
import { monthCells } from '#/core/months';
import { BottomSheet } from '#/core/sheets';
import { size, themed, useTheme } from '#/core/theme';
import type { DevotionDay } from '#/home/devotion/calendar';

interface Props {
  days: DevotionDay[];
  current: number;
  /** The newest day that may be read. */
  latest: number;
  onPick(index: number): void;
  /** Shows all days as a list in its place. */
  onList(): void;
  onClose(): void;
}

const DAY = 44;

/** A month of devotions to choose from. */
export function CalendarSheet({ days, current, latest, onPick, onList, onClose }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const selected = days[current]!.date;
  const [month, setMonth] = useState(() => parseDay(selected));
  const open = useMemo(
    () => new Map(days.slice(0, latest + 1).map(({ date }, index) => [date, index])),
    [days, latest],
  );
  const count = monthCells(month).filter((day) => day && open.has(day)).length;
  const today = dayKey();

  return (
    <BottomSheet label="Choose a day" onClose={onClose}>
      <Month
        month={month}
        onMonth={setMonth}
        from={days[0]!.date}
        to={days[latest]!.date}
        note={plural(count, 'devotion')}
        high={DAY}
      >
        {(day) => {
          const index = open.get(day);
          const on = day === selected;
          return (
            <Press
              aria-label={`Devotion for ${day}`}
              aria-pressed={on}
              disabled={index === undefined}
              onPress={() => onPick(index!)}
              style={[styles.day, day === today && styles.today, on && styles.on]}
            >
              <Text style={[styles.number, index === undefined && styles.faint, on && styles.white]}>
                {Number(day.slice(8))}
              </Text>
              {index !== undefined && !on && <View style={styles.dot} />}
            </Press>
          );
        }}
      </Month>
      <View style={styles.foot}>
        <Button title="Today" onPress={() => onPick(latest)} style={styles.button} />
        <Press onPress={onList} style={styles.list}>
          <Icon name="list" size={19} color={colors.link} />
          <Text style={styles.listText}>All as a list</Text>
        </Press>
      </View>
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  day: { width: DAY, height: DAY, borderRadius: DAY / 2, alignItems: 'center', justifyContent: 'center' },
  today: { borderWidth: 2, borderColor: colors.gold },
  on: { backgroundColor: colors.primary, borderWidth: 0 },
  number: { color: colors.ink, fontSize: size.body, fontWeight: '600' },
  faint: { color: colors.line },
  white: { color: colors.onPrimary, fontWeight: '800' },
  dot: {
    position: 'absolute',
    bottom: 6,
    width: 4,
    height: 4,
    borderRadius: 2,
    backgroundColor: colors.gold,
  },
  foot: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 20 },
  button: { alignSelf: 'center' },
  list: { flexDirection: 'row', alignItems: 'center', gap: 8, minHeight: 44, paddingHorizontal: 8 },
  listText: { color: colors.link, fontSize: size.body, fontWeight: '700' },
}));
