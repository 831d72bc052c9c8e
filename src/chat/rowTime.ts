import { backendNow } from '#/core/backendNow';
import { clock } from '#/core/format';

const WEEK = 604_800_000;

/** When a conversation was last written in: "9:05" today, "Mon" this week, "Jan 05" before. */
export function rowTime(time: string, now = backendNow()): string {
  const then = new Date(time);
  if (then.toDateString() === new Date(now).toDateString()) return clock(then);
  const [weekday, month, day] = then.toDateString().split(' ');
  return now - then.getTime() < WEEK ? weekday! : `${month} ${day}`;
}
