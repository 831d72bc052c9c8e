import type { FeedItem } from '#/community/feed/post';
import type { ReactionKey } from '#/social/posts/reactions';

/** What a clip asks of the screen that it stands on. One object for all clips, which stays the same. */
export interface ClipActions {
  onToggleMute(): void;
  onReact(post: FeedItem, kind: ReactionKey): void;
  onFollow(post: FeedItem): void;
  onSave(post: FeedItem): void;
  onComments(post: FeedItem): void;
  onProfile(post: FeedItem): void;
  onStory(post: FeedItem): void;
  /** What else can be done with it. */
  onMore(post: FeedItem): void;
  onShare(post: FeedItem): void;
  onSearch(words: string): void;
  onSound(post: FeedItem): void;
}
