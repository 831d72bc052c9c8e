import { useEffect, useState } from 'react';
import { setFollowing, useFollowing } from '#/community/feed/marks';
import { readCard } from '#/community/profile/data';
import type { TabKey } from '#/community/profile/page';
import type { MemberCard } from '#/core/people';
import { changeRows, refreshRows, useRows } from '#/core/rows';
import { type FollowInfo, followInfo } from '#/social/people/follows';
import { type FeedPost, feed2, likedPosts, savedPosts } from '#/social/posts/data';
import { storiesOf, storyArchive } from '#/social/stories/data';

const MOST = 50;
const NOBODY: FollowInfo = { followers: 0, following: 0, iFollow: false };

/** All that a member's page shows; each part arrives by itself. */
export function useProfile(id: string) {
  const card = useRows(['profile', id, 'card'], () => readCard(id), { keep: true });
  const posts = useRows(['profile', id, 'posts'], () => feed2({ mode: 'user', user: id, limit: MOST }));
  const follow = useRows(['profile', id, 'follow'], () => followInfo(id));
  const stories = useRows(['profile', id, 'stories'], () => storiesOf(id));
  const info = follow.data ?? NOBODY;
  // Chosen here or in the feed, and perhaps not stored yet.
  const iFollow = useFollowing(id, info.iFollow);
  return {
    card: card.data ?? (card.error ? ({ id } as Partial<MemberCard>) : null),
    missing: !card.data && !card.error && !card.loading,
    posts: posts.data ?? (posts.error ? [] : null),
    follow: { ...info, iFollow, followers: info.followers + Number(iFollow) - Number(info.iFollow) },
    stories: stories.data ?? [],
    reload: () => refreshRows(['profile', id]),
    drop(post: string) {
      changeRows<FeedPost[]>(['profile', id, 'posts'], (all) => all.filter((one) => one.id !== post));
      refreshRows(['profile-saved']);
      refreshRows(['profile-liked']);
    },
    toggleFollow(fail: (why: string) => void) {
      // Who follows a private account may see more of it.
      const changed = card.data?.is_private
        ? (['profile', id] as const)
        : (['profile', id, 'follow'] as const);
      setFollowing(id, !iFollow, fail, () => refreshRows(changed));
    },
  };
}

const PRIVATE = { saved: savedPosts, liked: likedPosts } as const;

/** The lists that only their member sees, read when first opened. */
export function usePrivateLists(me: string, tab: TabKey) {
  const [opened, setOpened] = useState<ReadonlySet<TabKey>>(new Set());
  useEffect(() => setOpened((before) => (before.has(tab) ? before : new Set([...before, tab]))), [tab]);
  const saved = useRows(['profile-saved'], PRIVATE.saved, { when: opened.has('saved') });
  const liked = useRows(['profile-liked'], PRIVATE.liked, { when: opened.has('liked') });
  const memories = useRows(['profile-memories', me], () => storyArchive(me), {
    when: opened.has('memories'),
  });
  const listOf = ({ data, error }: { data?: FeedPost[] | null; error?: string | null }) =>
    data ?? (error ? [] : null);
  return {
    posts: tab === 'saved' ? listOf(saved) : tab === 'liked' ? listOf(liked) : null,
    memories: memories.data ?? (memories.error ? [] : null),
  };
}
