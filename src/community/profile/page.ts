import { clip } from '#/core/format';
import type { IconName } from '#/core/Icon';
import { phoneMonth } from '#/core/months';
import type { MemberCard } from '#/core/people';
import type { FeedPost } from '#/social/posts/data';

export type TabKey = 'all' | 'video' | 'image' | 'memories' | 'saved' | 'liked';
export type Sort = 'latest' | 'popular' | 'oldest';

interface Tab {
  key: TabKey;
  label: string;
  icon: [on: IconName, off: IconName];
  /** Only its member sees it. */
  own?: true;
  /** Said when it is empty: to its member, with a line under it, and to others. */
  empty: [title: string, text: string, others?: string];
}

export const TABS: Tab[] = [
  {
    key: 'all',
    label: 'All posts',
    icon: ['grid', 'grid-outline'],
    empty: ['Share your faith journey', 'Photos and videos you post show here.', 'No posts yet'],
  },
  {
    key: 'video',
    label: 'Videos',
    icon: ['film', 'film-outline'],
    empty: ['Share a short video', 'Worship, a testimony, a word from the sermon.', 'No videos yet'],
  },
  {
    key: 'image',
    label: 'Photos',
    icon: ['images', 'images-outline'],
    empty: ['Share a moment', 'Pictures from service, fellowship and life.', 'No photos yet'],
  },
  {
    key: 'memories',
    label: 'Memories',
    icon: ['time', 'time-outline'],
    own: true,
    empty: ['Your Memories', 'Stories you share are kept here, only for you, after their 24 hours.'],
  },
  {
    key: 'saved',
    label: 'Saved',
    icon: ['bookmark', 'bookmark-outline'],
    own: true,
    empty: ['Save videos you love', 'Tap the bookmark on a video in Didaru Zodevod.'],
  },
  {
    key: 'liked',
    label: 'Liked',
    icon: ['heart', 'heart-outline'],
    own: true,
    empty: ['Videos you react to', 'Every ❤️ 🙌 🙏 you give shows here, only for you.'],
  },
];

export const SORTS: { key: Sort; label: string }[] = [
  { key: 'latest', label: 'Latest' },
  { key: 'popular', label: 'Most loved' },
  { key: 'oldest', label: 'Oldest' },
];

const loved = ({ likes, views }: Pick<FeedPost, 'likes' | 'views'>) => Number(likes) + Number(views) / 10;

/** The posts of a tab in the chosen order. */
export function shownPosts<Post extends Pick<FeedPost, 'kind' | 'likes' | 'views'>>(
  posts: Post[],
  tab: TabKey,
  sort: Sort,
): Post[] {
  const fitting = tab === 'all' ? posts : posts.filter(({ kind }) => kind === tab);
  if (sort === 'oldest') return [...fitting].reverse();
  return sort === 'popular' ? fitting.toSorted((a, b) => loved(b) - loved(a)) : fitting;
}

/** A verse of more than 120 letters is cut. */
export const verseLine = (verse: string): string =>
  verse.length > 120 ? `${clip(verse, 118).trim()}…` : verse;

export const memberSince = (time: string): string => `Member since ${phoneMonth(time)}`;

export const badgeOf = ({ role_title, is_admin }: Partial<MemberCard>): string =>
  role_title || (is_admin ? 'Church leader' : '');

/** How one tells others of a member. */
export const findMe = ({ name, username }: Partial<MemberCard>, end: string): string =>
  `Find ${name || 'Member'}${username ? ` (@${username})` : ''} on Didaru Zodevod in the Halvo Orvane app${end}`;
