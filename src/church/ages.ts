import { backendNow } from '#/core/backendNow';
import { two } from '#/core/format';
import { MONTHS, phoneDate } from '#/core/months';

// Three lists, three ways to say how old something is. They round differently, and are meant to.

/** How old an item of the church's news is. */
export function newsAge(created: string, now = backendNow()): string {
  const seconds = Math.max(0, (now - Date.parse(created)) / 1000);
  if (seconds < 60) return 'just now';
  if (seconds < 3600) return `${Math.floor(seconds / 60)} min ago`;
  if (seconds < 86_400) return `${Math.floor(seconds / 3600)} h ago`;
  if (seconds < 604_800) return `${Math.floor(seconds / 86_400)} d ago`;
  const date = new Date(created);
  return `${MONTHS[date.getMonth()]!.slice(0, 3)} ${two(date.getDate())}`;
}

const minutesSince = (created: string, now: number) => Math.round((now - Date.parse(created)) / 60_000);

/** How old a prayer request is. */
export function prayerAge(created: string, now = backendNow()): string {
  const minutes = minutesSince(created, now);
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes} min ago`;
  const hours = Math.round(minutes / 60);
  if (hours < 24) return `${hours} h ago`;
  const days = Math.round(hours / 24);
  if (days < 7) return days === 1 ? '1 day ago' : `${days} days ago`;
  return phoneDate(created);
}

/** How old a message to a home group is. */
export function groupAge(created: string, now = backendNow()): string {
  const minutes = minutesSince(created, now);
  if (minutes < 1) return 'now';
  if (minutes < 60) return `${minutes}m`;
  const hours = Math.round(minutes / 60);
  return hours < 24 ? `${hours}h` : phoneDate(created);
}
