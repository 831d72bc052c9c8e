/**
 * Times of the demonstration texts, which always lie around the moment of seeding. Clocks are those of the church.
 *   'sun 13:05'      the last Sunday before today
 *   'sun-2 13:05'    Sunday of the week before last; weeks begin on Monday
 *   '-3d 18:00'      three days ago
 *   '-45m'           minutes ago
 *   'next sun 9:00'  today or the coming Sunday; 'next sun+1 9:00' a week later
 *   '+3d 18:00'      in three days
 */
export type Moment = string;

export interface Calendar {
  now: Date;
  at(moment: Moment): Date;
  /** Of 'next sun' and the like as well, where the clock doesn't matter. */
  day(moment: Moment): string;
}

const MINUTE = 60_000;
const DAY = 24 * 60 * MINUTE;
const OFFSET = 3 * 60 * MINUTE;
const weekdays = ['mon', 'tue', 'wed', 'thu', 'fri', 'sat', 'sun'];
const form =
  /^(?:-(\d+)m|(?:([+-]\d+)d|(next )?(sun|mon|tue|wed|thu|fri|sat)([+-]\d+)?)(?: (\d{1,2}):(\d\d))?)$/;

export function calendarAt(now: Date): Calendar {
  const local = now.getTime() + OFFSET;
  const midnight = local - (local % DAY);
  const today = (new Date(midnight).getUTCDay() + 6) % 7;

  function at(moment: Moment): Date {
    const match = form.exec(moment);
    if (!match) throw new Error(`Not a time: ${moment}`);
    const [, minutes, days, next, name = '', weeks, hour = '0', minute = '0'] = match;
    if (minutes) return new Date(now.getTime() - Number(minutes) * MINUTE);
    const ahead = (weekdays.indexOf(name) - today + 7) % 7;
    let shift = Number(days ?? ahead - 7);
    if (next) shift = ahead + Number(weeks ?? 0) * 7;
    else if (weeks) shift = weekdays.indexOf(name) - today + Number(weeks) * 7;
    return new Date(midnight + shift * DAY + (Number(hour) * 60 + Number(minute)) * MINUTE - OFFSET);
  }

  return { now, at, day: (moment) => dayOf(at(moment)) };
}

/** The church's day on which something happened. */
export const dayOf = (time: Date): string => new Date(time.getTime() + OFFSET).toISOString().slice(0, 10);
