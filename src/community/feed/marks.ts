import { type FeedItem, withReaction, withSave } from '#/community/feed/post';
import { accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { createStore } from '#/core/store';
import { setFollow } from '#/social/people/follows';
import { type FeedPost, react, setLike, setSave } from '#/social/posts/data';
import type { ReactionKey } from '#/social/posts/reactions';

/** What the member chose, not what was counted then: each post counts it from the numbers that it was read with. */
interface Change extends Partial<Pick<FeedItem, 'my_reaction' | 'saved' | 'following' | 'comments'>> {
  /** Removed, or by somebody whom the member has blocked. */
  gone?: true;
}

/**
 * What the member has changed since the posts were read: by post, and by author for whom they follow. The same post
 * stands in the feed, in a grid and on a page at once, and must look alike in all of them.
 */
const changes = createStore<Readonly<Record<string, Change>>>({});
let whose = accountNow()?.user.id;
onAccount((account) => {
  if (account?.user.id !== whose) changes.set({});
  whose = account?.user.id;
});
/** Writes that are on their way: an answer that was read meanwhile may not know of them. */
const writing = new Map<string, number>();

function marked<Post extends FeedPost>(post: Post, own?: Change, author?: Change): Post {
  if (!own && !author) return post;
  const { my_reaction, saved, ...rest } = { ...author, ...own };
  let now: Post = { ...post, ...rest };
  if (my_reaction !== undefined) now = withReaction(now, my_reaction);
  // Only the feed's posts know how many saved them.
  if (saved !== undefined && 'saves' in now) now = withSave(now as Post & FeedItem, saved);
  return now;
}

/** A post as it is by now. */
export function markedNow<Post extends FeedPost>(post: Post): Post {
  const all = changes.get();
  return marked(post, all[post.id], all[post.user_id]);
}

export function useMarked<Post extends FeedPost>(post: Post): Post {
  const own = changes.use((all) => all[post.id]);
  const author = changes.use((all) => all[post.user_id]);
  return marked(post, own, author);
}

export const mark = (key: string, change: Change): void =>
  changes.set((all) => ({ ...all, [key]: { ...all[key], ...change } }));

/** Fresh rows of the backend know all that was written before they were asked for. */
export function forgetMarks(posts: FeedItem[]): void {
  const fresh = new Set(posts.flatMap(({ id, user_id }) => [id, user_id]));
  changes.set((all) =>
    Object.fromEntries(Object.entries(all).filter(([key]) => !fresh.has(key) || writing.has(key))),
  );
}

/** Takes a post, or all of an author, out of lists that were read before. */
export const markGone = (key: string): void => mark(key, { gone: true });
export const isThere = ({ id, user_id }: FeedPost): boolean =>
  !changes.get()[id]?.gone && !changes.get()[user_id]?.gone;

function write(key: string, run: () => Promise<unknown>): void {
  writing.set(key, (writing.get(key) ?? 0) + 1);
  const done = () => {
    const left = writing.get(key)! - 1;
    if (left) writing.set(key, left);
    else writing.delete(key);
  };
  quietly(() => run().finally(done));
}

/** Chooses a reaction, or takes it back when it is the member's already. */
export function toggleReaction(post: FeedItem, kind: ReactionKey): void {
  const my_reaction = markedNow(post).my_reaction === kind ? null : kind;
  mark(post.id, { my_reaction });
  write(post.id, () => react(post.id, my_reaction));
}

/** The plain like, in place of any reaction. */
export function toggleLike(post: FeedPost): void {
  const liked = !markedNow(post).my_reaction;
  mark(post.id, { my_reaction: liked ? 'heart' : null });
  write(post.id, () => setLike(post.id, liked));
}

/** Answers whether the post is saved now. */
export function toggleSave(post: FeedItem): boolean {
  const saved = !markedNow(post).saved;
  mark(post.id, { saved });
  write(post.id, () => setSave(post.id, saved));
  return saved;
}

/** Follows a member or no longer, wherever the member was met. */
export function setFollowing(id: string, following: boolean, then?: () => void): void {
  mark(id, { following });
  write(id, () => setFollow(id, following).then(then));
}

/** Answers whether the member follows the author now. */
export function toggleFollow(post: FeedItem): boolean {
  const following = !markedNow(post).following;
  setFollowing(post.user_id, following);
  return following;
}

export const setComments = (id: string, comments: number): void => mark(id, { comments });
