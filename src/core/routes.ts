import type { Places, ScreenKey } from '#/core/places';
import { SUPABASE_URL } from '#/core/settings';

/** What `goTo` takes. */
export type Route = { [Key in ScreenKey]: [key: Key, target?: Places[Key]] }[ScreenKey];

/** The screen that a link or a scanned text names, or null. */
export function routeFrom(text: string | null | undefined): Route | null {
  if (!text) return null;
  if (/open[=/]checkin\b/.test(text)) return ['more', { section: 'checkin' }];
  const open = /open[=/](profile|post|devotion)\/([A-Za-z0-9-]+)/.exec(text);
  if (open) {
    const [, kind, id] = open;
    if (kind === 'profile') return ['profile', { id }];
    return kind === 'post' ? ['community', { post: id }] : ['devotion', { date: id }];
  }
  const member = /profile:([0-9a-fA-F-]{36})/.exec(text);
  return member ? ['profile', { id: member[1] }] : null;
}

/** A link to share; `routeFrom` reads it back. */
export const linkFor = (path: string): string => `${SUPABASE_URL}/functions/v1/updates?open=${path}`;
