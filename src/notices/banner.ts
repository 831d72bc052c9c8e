import { createStore } from '#/core/store';
import type { Update } from '#/notices/data';

/** The columns of a private message that say what it is. */
export interface Told {
  kind?: string | null;
  body?: string | null;
  media_path?: string | null;
  media_name?: string | null;
}

export type BannerItem = { key: string; title: string } & (
  | { kind: 'meeting'; body: string | null; ref: string | null }
  | { kind: 'update'; body: string | null }
  | { kind: 'dm'; message: Told; from: string; avatar_path?: string | null }
);

/** The notice that the shell drops in over the screen; a new one takes the place of the old. */
export const banner = createStore<BannerItem | null>(null);
export const closeBanner = (): void => banner.set(null);

/** Whoever came by another way has in sight what it tells of: it would only cover the name and the way back. */
export const closeSeen = (isSeen: (item: BannerItem) => boolean): void =>
  banner.set((now) => (now && isSeen(now) ? null : now));

export function updateBanner({ id, kind, title, body, ref }: Update): BannerItem | null {
  if (kind === 'meeting_started') return { key: `u${id}`, kind: 'meeting', title, body, ref };
  return kind === 'announcement' ? { key: `u${id}`, kind: 'update', title, body } : null;
}
