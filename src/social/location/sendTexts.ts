import { dotted, findable } from '#/core/format';
import type { NearbyPlace } from '#/social/location/places';
import { findMapLink, searchLink } from '#/social/mapLinks';

export const DURATIONS = [
  { key: 15, label: '15 minutes' },
  { key: 60, label: '1 hour' },
  { key: 480, label: '8 hours' },
] as const;
export type Minutes = (typeof DURATIONS)[number]['key'];

/** The line under "Send your current location". */
export function accuracyLine(accuracy: number | null | undefined, address: string): string {
  if (typeof accuracy !== 'number') return 'Finding you…';
  const metres = Math.max(5, Math.round(accuracy));
  return dotted(`Accurate to ${metres} meters`, address);
}

export const distanceText = (metres: number): string =>
  metres < 1000 ? `${Math.round(metres)} m` : `${(metres / 1000).toFixed(1)} km`;

/** The places whose name or kind holds what was typed. */
export function matching(places: NearbyPlace[], typed: string): NearbyPlace[] {
  const query = findable(typed.trim());
  return places.filter(({ name, sub }) => [name, sub].some((text) => findable(text).includes(query)));
}

/** The message for a place that was typed, or pasted as a link; null for nothing. */
export function typedPlace(typed: string): string | null {
  const text = typed.trim();
  if (!text) return null;
  const link = findMapLink(text);
  return link ? `📍 Location\n${link}` : `📍 ${text}\n${searchLink(text)}`;
}

/** The message for a share that the map service runs, from its copied link. */
export function pastedShare(copied: string): string | null {
  const link = findMapLink(copied);
  return link && `📍 Live location\n${link}`;
}
