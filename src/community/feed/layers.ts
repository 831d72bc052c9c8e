import type { FeedItem } from '#/community/feed/post';
import type { StoryViewerProps } from '#/social/stories/StoryViewer';

/** The page or sheet over the feed. */
export type Open =
  | { kind: 'menu' | 'lives' | 'friends' | 'golive' | 'story-new' }
  | { kind: 'share' | 'confirm' | 'comments'; post: FeedItem }
  | { kind: 'post'; soundOf?: string }
  | { kind: 'stories'; people: StoryViewerProps['people']; i: number }
  | { kind: 'search'; q?: string }
  | { kind: 'feed'; list: FeedItem[]; i: number }
  | { kind: 'inbox'; start?: string | true }
  | { kind: 'sound'; origin: string };
