import { backendNow } from '#/core/backendNow';
import type { IconName } from '#/core/Icon';
import type { Update } from '#/notices/data';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

interface Kind {
  icon: IconName;
  color: string;
  label: string;
  link?: string;
}

const ANNOUNCEMENT: Kind = { icon: 'megaphone', color: '#F28C0F', label: 'Announcement' };
const KINDS: Record<string, Kind | undefined> = {
  meeting_started: {
    icon: 'videocam',
    color: '#E53935',
    label: 'Meeting',
    link: 'Open Meet to join ›',
  },
  meeting_ended: { icon: 'checkmark-done', color: '#7B6A80', label: 'Meeting' },
  new_member: { icon: 'person-add', color: '#2E7D32', label: 'Family' },
  sermon: { icon: 'play', color: '#7B1E83', label: 'New sermon', link: 'Watch now ›' },
};
export const kindOf = ({ kind }: Pick<Update, 'kind'>): Kind => KINDS[kind] ?? ANNOUNCEMENT;

const MOST = 80;

/** A row of the feed: a stored update, or the newest sermon, which stands in no table. */
export type Item = Omit<Update, 'id'> & { id: number | string };

const TWO_DAYS = 2 * 86_400_000;

/** The newest video of the church's channel. */
export const sermonItem = (video: CatalogueVideo, now = backendNow()): Item => ({
  id: `yt-${video.videoId}`,
  kind: 'sermon',
  title: video.title,
  body: video.agoText ? `Uploaded ${video.agoText}` : 'On the church YouTube channel',
  ref: video.videoId,
  author: null,
  created_at: video.published || new Date(now - TWO_DAYS).toISOString(),
});

export const feedOf = (updates: Item[], sermon: Item | null): Item[] =>
  (sermon ? [...updates, sermon] : updates)
    .toSorted((a, b) => (a.created_at < b.created_at ? 1 : a.created_at > b.created_at ? -1 : 0))
    .slice(0, MOST);

/** Whether a row came since the last visit, and from somebody else. */
export const isNew = (item: Item, seenAt: string | null, me?: string): boolean =>
  seenAt !== null &&
  Date.parse(item.created_at) > Date.parse(seenAt) &&
  item.kind !== 'sermon' &&
  item.author !== me;

/** Whether a row may cut it, which shows two lines of the title and four of the body, `across` points wide. */
export function isLong({ title, body }: Pick<Item, 'title' | 'body'>, across: number): boolean {
  const lines = (text: string, letter: number) =>
    text.split('\n').reduce((sum, line) => sum + Math.max(1, Math.ceil((line.length * letter) / across)), 0);
  return lines(title, 9.6) > 2 || lines(body ?? '', 8.3) > 4;
}
