import { FeedEmpty } from '#/community/feed/FeedEmpty';
import type { Mode } from '#/community/feed/modes';

interface Props {
  mode: Mode;
  error: string;
  onRetry(): void;
  onForYou(): void;
  onPost(): void;
}

/** In place of the pager: why it is empty. */
export function NoClips({ mode, error, onRetry, onForYou, onPost }: Props) {
  const following = mode === 'following';
  const icon = following ? 'people' : 'videocam';
  if (error)
    return (
      <FeedEmpty icon={icon} title={error} text="Tap to try again." action="Try again" onAction={onRetry} />
    );
  return following ? (
    <FeedEmpty
      icon={icon}
      title="No videos from people you follow yet"
      text="Tap + on someone's picture in For You to follow them."
      action="Go to For You"
      onAction={onForYou}
    />
  ) : (
    <FeedEmpty
      icon={icon}
      title="No videos yet"
      text="Be the first to share a short video with the church family."
      action="Post a video"
      onAction={onPost}
    />
  );
}
