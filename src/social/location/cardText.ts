import { clock12 } from '#/core/format';
import type { LocationInfo } from '#/social/bodies';
import { isRunning, type LiveRow } from '#/social/location/useLive';

/** The second line of a place in a message. */
export function cardLine({ live, sub }: LocationInfo, row: LiveRow | null): string {
  if (!live) return sub;
  if (!row) return 'Live location';
  return isRunning(row) ? `Live until ${clock12(row.ends_at)}` : 'Live location ended';
}

/** The same under the map that the message opens. */
export function viewerLine({ live, sub }: LocationInfo, row: LiveRow | null): string {
  if (!live) return sub || 'Shared location';
  if (!row) return 'Loading…';
  if (!isRunning(row)) return 'Live location ended';
  return `Live\u00a0· updated ${clock12(row.updated_at)}\u00a0· until ${clock12(row.ends_at)}`;
}
