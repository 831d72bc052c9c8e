import { useEffect } from 'react';
import { useDay } from '#/core/clock';
import { shared } from '#/core/shared';
import { createStore } from '#/core/store';
import {
  type Calendar,
  calendarAt,
  type DevotionDay,
  monthToRead,
  type Texts,
  todayIndex,
} from '#/home/devotion/calendar';
import january from '#/home/devotion/year/01.devotions';
import february from '#/home/devotion/year/02.devotions';
import march from '#/home/devotion/year/03.devotions';
import april from '#/home/devotion/year/04.devotions';
import may from '#/home/devotion/year/05.devotions';
import june from '#/home/devotion/year/06.devotions';
import july from '#/home/devotion/year/07.devotions';
import august from '#/home/devotion/year/08.devotions';
import september from '#/home/devotion/year/09.devotions';
import october from '#/home/devotion/year/10.devotions';
import november from '#/home/devotion/year/11.devotions';
import december from '#/home/devotion/year/12.devotions';
import { readShipped } from '#/platform/shipped';

/** A file a month: Home waits for today's, and on a poor network a whole year takes seconds. */
const FILES = [
  january,
  february,
  march,
  april,
  may,
  june,
  july,
  august,
  september,
  october,
  november,
  december,
];

const months = createStore<Record<number, Texts>>({});
const reading = new Map<number, Promise<void>>();
const readMonth = (month: number) =>
  shared(reading, month, async () => {
    const texts: Texts = JSON.parse(await readShipped(FILES[month]!));
    months.set((all) => ({ ...all, [month]: texts }));
  });

export const readToday = () => readMonth(monthToRead());
export const readDevotions = () => Promise.all(FILES.map((_, month) => readMonth(month)));

let newest: { date: string; day: DevotionDay } | null = null;

/** Today's devotion, or the last one before a day without; null until its month is read. */
export function useToday(): DevotionDay | null {
  const date = useDay();
  const month = monthToRead();
  const texts = months.use((all) => all[month]);
  useEffect(() => void readMonth(month).catch(() => {}), [month]);
  if (texts && newest?.date !== date) {
    const { days } = calendarAt(texts);
    newest = { date, day: days[todayIndex(days)]! };
  }
  return newest?.day ?? null;
}

const whole = (all: Record<number, Texts>) => (FILES.every((_, month) => all[month]) ? all : null);

let last: { year: string; calendar: Calendar } | null = null;

/** The calendar of devotions, laid out once a year; null until its files are read. */
export function useDevotions(): Calendar | null {
  const all = months.use(whole);
  const year = useDay().slice(0, 4);
  useEffect(() => void readDevotions().catch(() => {}), []);
  if (!all) return null;
  if (last?.year !== year) {
    const texts = FILES.map((_, month) => all[month]!);
    const calendar = calendarAt({
      weeks: texts.flatMap(({ weeks }) => weeks),
      days: texts.flatMap(({ days }) => days),
    });
    last = { year, calendar };
  }
  return last.calendar;
}
