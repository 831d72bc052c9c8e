import { remindAt } from '#/church/events/gatherings';
import type { ChurchEvent } from '#/church/events/types';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { askPermission, cancel, canNotify, permission, schedule } from '#/platform/notifications';

/** Ids of planned notices by gathering. */
type Reminders = Record<string, string>;

const without = (reminders: Reminders, gone: string[]): Reminders =>
  Object.fromEntries(Object.entries(reminders).filter(([id]) => !gone.includes(id)));

async function allowed(): Promise<boolean> {
  try {
    return (await permission()) === 'granted' || (await askPermission()) === 'granted';
  } catch {
    return false;
  }
}

/** Switches the reminder of a gathering; answers what to tell the member. */
export async function toggleReminder(event: ChurchEvent, reminders: Reminders): Promise<string> {
  const planned = reminders[event.id];
  if (planned) {
    await cancel(planned);
    await changeKept(member.eventReminders, (now) => without(now, [event.id]));
    return 'Reminder removed.';
  }
  const at = remindAt(event, new Date());
  if (!at) return 'It starts within the hour.';
  if (!canNotify) return 'This browser can’t remind you. “Add to calendar” can.';
  if (!(await allowed())) return 'Turn on notifications to get reminders.';
  const id = await schedule({
    id: `event-${event.id}`,
    at,
    title: `${event.title} starts in an hour`,
    body: [event.time, event.where].filter(Boolean).join(' · ') || 'See you there!',
    data: { type: 'event' },
  });
  if (!id) return 'Turn on notifications to get reminders.';
  await changeKept(member.eventReminders, (now) => ({ ...now, [event.id]: id }));
  return 'We’ll remind you an hour before.';
}

/** A gathering that was called off must not ring. `events` holds all that the backend has. */
export async function dropReminders(events: { id: string }[]): Promise<void> {
  const kept = await readKept(member.eventReminders);
  const reminders = kept.state === 'read' ? kept.value : {};
  const gone = Object.keys(reminders).filter((id) => !events.some((event) => event.id === id));
  if (!gone.length) return;
  await Promise.all(gone.map((id) => cancel(reminders[id]!)));
  await changeKept(member.eventReminders, (now) => without(now, gone));
}
