import type { FeedItem } from '#/community/feed/post';
import { backendNow } from '#/core/backendNow';
import { MONTHS } from '#/core/months';

export type Sort = 'relevance' | 'likes' | 'new';
export type Since = 'all' | 'day' | 'week' | 'month';

const DAY = 86_400_000;
const WINDOWS: Record<Since, number> = {
  all: Number.POSITIVE_INFINITY,
  day: DAY,
  week: 7 * DAY,
  month: 30 * DAY,
};

/** Found posts as the member wants them; equal ones keep their order. */
export function filtered(posts: FeedItem[], sort: Sort, since: Since, now = backendNow()): FeedItem[] {
  const recent = posts.filter(({ created_at }) => now - Date.parse(created_at) <= WINDOWS[since]);
  if (sort === 'likes') return recent.sort((a, b) => Number(b.likes) - Number(a.likes));
  if (sort === 'new') return recent.sort((a, b) => Date.parse(b.created_at) - Date.parse(a.created_at));
  return recent;
}

export interface Sound {
  post: FeedItem;
  uses: number;
}

/** Videos with a sound of their own, and how many of all that was found took it. */
export const soundsIn = (videos: FeedItem[], all: FeedItem[]): Sound[] =>
  videos
    .filter(({ sound_of }) => !sound_of)
    .map((post) => ({ post, uses: all.filter(({ sound_of }) => sound_of === post.id).length }));

export interface Tag {
  tag: string;
  count: number;
}

/** The hashtags of these posts that contain the query, the most frequent first. */
export function tagsIn(posts: FeedItem[], query: string): Tag[] {
  const wanted = query.trim().toLowerCase().replace(/^#/, '');
  const counts = new Map<string, number>();
  for (const { caption } of posts) {
    for (const [found] of (caption ?? '').matchAll(/#[\p{L}\p{N}_]+/gu)) {
      const tag = found.toLowerCase();
      counts.set(tag, (counts.get(tag) ?? 0) + 1);
    }
  }
  return [...counts]
    .filter(([tag]) => tag.includes(wanted))
    .map(([tag, count]) => ({ tag, count }))
    .sort((a, b) => b.count - a.count);
}

/** "Mar 7", with the year when it is another one. */
export function dateText(time: string, now = new Date()): string {
  const date = new Date(time);
  const day = `${MONTHS[date.getMonth()]!.slice(0, 3)} ${date.getDate()}`;
  return date.getFullYear() === now.getFullYear() ? day : `${day}, ${date.getFullYear()}`;
}
