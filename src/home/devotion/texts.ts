import { useEffect } from 'react';
import { shared } from '#/core/async';
import { dayKey } from '#/core/format';
import { createStore } from '#/core/store';
import { type Calendar, calendarAt, type Texts } from '#/home/devotion/calendar';
import file from '#/home/devotion/year.devotions';
import { readShipped } from '#/platform/shipped';

const texts = createStore<Texts | null>(null);
const reading = new Map<string, Promise<void>>();
export const readDevotions = () =>
  shared(reading, 'year', async () => texts.set(JSON.parse(await readShipped(file))));

let last: { year: string; texts: Texts; calendar: Calendar } | null = null;

/** The calendar of devotions, laid out once a year; null until its file is read. */
export function useDevotions(): Calendar | null {
  const now = texts.use();
  useEffect(() => void readDevotions().catch(() => {}), []);
  if (!now) return null;
  const year = dayKey().slice(0, 4);
  if (last?.year !== year || last.texts !== now) last = { year, texts: now, calendar: calendarAt(now) };
  return last.calendar;
}
