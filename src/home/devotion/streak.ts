import { quietly } from '#/core/async';
import { useDay } from '#/core/clock';
import { dayKey } from '#/core/format';
import { changeKept, readKept, useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { hasDevotion, streakOf } from '#/home/devotion/calendar';
import { cancel, permission, schedule } from '#/platform/notifications';

const MOST = 400;
const REMINDER = 'devo-streak';
const SOON = 300_000;

export function useStreak(): { streak: number; readToday: boolean } {
  const [days] = useKept(member.devotionDays);
  const today = useDay();
  const read = new Set(days);
  return { streak: streakOf(read), readToday: read.has(today) };
}

/** Today's devotion was read. */
export async function markDevotionRead(): Promise<void> {
  const today = dayKey();
  await changeKept(member.devotionDays, (days) =>
    days.includes(today) ? days : [...days, today].sort().slice(-MOST),
  );
  quietly(planReminder);
}

/** The evening's words for a day that is still unread; null when none are wanted. */
export function reminderFor(read: ReadonlySet<string>, now: Date) {
  const at = new Date(now);
  at.setHours(19, 0, 0, 0);
  const today = dayKey(now);
  if (read.has(today) || !hasDevotion(today) || at.getTime() - now.getTime() < SOON) return null;
  const streak = streakOf(read, now);
  return streak > 1
    ? {
        at,
        title: `🔥 Keep your ${streak}-day streak`,
        body: 'You haven’t read today’s devotion yet. A few minutes with God keeps the flame going.',
      }
    : {
        at,
        title: '🔥 Today’s devotion is waiting',
        body: 'Take a few minutes with God today. Start a streak!',
      };
}

/** Plans this evening's reminder anew, or takes it back. Never asks for permission. */
export async function planReminder(): Promise<void> {
  const days = await readKept(member.devotionDays);
  await cancel(REMINDER);
  // Days that can't be read may hold today.
  if (days.state === 'unreadable') return;
  const reminder = reminderFor(new Set(days.state === 'read' ? days.value : []), new Date());
  if (!reminder || (await permission()) !== 'granted') return;
  await schedule({ id: REMINDER, ...reminder, data: { type: 'devo-streak' } });
}
