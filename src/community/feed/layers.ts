import type { FeedItem } from '#/community/feed/post';
import type { Places } from '#/core/places';
import type { StoryViewerProps } from '#/social/stories/StoryViewer';

/** What lies over the feed: one thing at a time. */
export type Open =
  | { kind: 'menu' | 'lives' | 'friends' | 'golive' | 'story-new' }
  | { kind: 'share' | 'confirm' | 'comments'; post: FeedItem }
  | { kind: 'post'; soundOf?: string }
  | { kind: 'stories'; people: StoryViewerProps['people']; i: number }
  | { kind: 'search'; q?: string }
  | { kind: 'feed'; list: FeedItem[]; i: number }
  | { kind: 'inbox'; start?: string | true }
  | { kind: 'sound'; origin: string };

const COVERS = new Set<Open['kind']>(['friends', 'stories', 'story-new', 'search', 'feed', 'inbox', 'sound']);

/** Pages that hide the feed may have players of their own: its clips let go of theirs. */
export const covers = (open: Open | null): boolean => open !== null && COVERS.has(open.kind);

/** The place that leads back to a page of the feed. */
export function placeOf(open: Open | null): Places['community'] {
  if (open?.kind === 'search') return { search: open.q ?? '' };
  if (open?.kind === 'sound') return { sound: open.origin };
  if (open?.kind === 'inbox') return { inbox: open.start ?? true };
  return {};
}
