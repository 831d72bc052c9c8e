import { useMemo, useRef, useState } from 'react';
import { FlatList, Text, View } from 'react-native';
import { Press, useUi } from '#/core/kit';
import { englishDate } from '#/core/months';
import { size, themed } from '#/core/theme';
import { type Calendar, type DevotionDay, type DevotionWeek, weekOf } from '#/home/devotion/calendar';

interface Props {
  calendar: Calendar;
  current: number;
  latest: number;
  onPick(index: number): void;
  onClose(): void;
}

interface Part {
  week: DevotionWeek;
  days: { day: DevotionDay; index: number }[];
}

/** All devotions up to today, by weeks. */
export function Browse({ calendar, current, latest, onPick, onClose }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const [open, setOpen] = useState(() => weekOf(calendar, calendar.days[current]!));
  const parts = useMemo(() => {
    const byWeek = new Map<DevotionWeek, Part>();
    for (const [index, day] of calendar.days.slice(0, latest + 1).entries()) {
      const week = weekOf(calendar, day);
      if (!week) continue;
      const part = byWeek.get(week) ?? { week, days: [] };
      part.days.push({ day, index });
      byWeek.set(week, part);
    }
    return [...byWeek.values()];
  }, [calendar, latest]);
  const list = useRef<FlatList<Part>>(null);
  const there = useRef(false);
  const start = Math.max(
    0,
    parts.findIndex(({ week }) => week === open),
  );
  const toStart = () => list.current?.scrollToIndex({ index: start, animated: false, viewOffset: 60 });

  return (
    <FlatList
      ref={list}
      // Scrolls to the open week once, when all weeks before it have been drawn.
      onContentSizeChange={() => {
        if (start > 0 && !there.current) toStart();
        there.current = true;
      }}
      // A phone tells the height of the list before those of its rows.
      onScrollToIndexFailed={() => void setTimeout(toStart)}
      data={parts}
      extraData={open}
      keyExtractor={({ week }) => `${week.year}-${week.n}`}
      initialNumToRender={start + 8}
      contentContainerStyle={ui.page}
      ListHeaderComponent={
        <View>
          <Press onPress={onClose} style={styles.back}>
            <Text style={ui.link}>‹ Back to the devotion</Text>
          </Press>
          <Text role="heading" style={ui.h}>
            All devotions
          </Text>
        </View>
      }
      renderItem={({ item: { week, days } }) => {
        const shown = week === open;
        return (
          <View style={[ui.card, styles.card]}>
            <Press
              aria-expanded={shown}
              onPress={() => setOpen(shown ? undefined : week)}
              style={styles.week}
            >
              <Text style={ui.mute}>
                Week {week.n}&nbsp;· {week.range}
              </Text>
              <Text style={ui.strong}>
                {week.title} {shown ? '▴' : '▾'}
              </Text>
            </Press>
            {shown && week.focus !== '' && <Text style={[ui.mute, styles.focus]}>{week.focus}</Text>}
            {shown &&
              days.map(({ day, index }) => (
                <Press
                  key={day.date}
                  onPress={() => onPick(index)}
                  style={[styles.day, index === current && styles.on]}
                >
                  <Text style={ui.mute}>
                    {englishDate(day.date)}&nbsp;· Day {day.day}
                  </Text>
                  <Text style={styles.title}>{day.title}</Text>
                </Press>
              ))}
          </View>
        );
      }}
    />
  );
}

const useStyles = themed(({ colors }) => ({
  back: { alignSelf: 'flex-start', justifyContent: 'center', minHeight: 44, paddingRight: 20 },
  card: { paddingVertical: 10 },
  week: { justifyContent: 'center', minHeight: 48, gap: 2 },
  focus: { fontStyle: 'italic' },
  day: {
    justifyContent: 'center',
    minHeight: 52,
    paddingHorizontal: 12,
    paddingVertical: 6,
    borderRadius: 12,
    borderWidth: 1,
    borderColor: 'transparent',
  },
  on: { borderColor: colors.gold },
  title: { color: colors.ink, fontSize: size.body, lineHeight: 20, fontWeight: '700' },
}));
