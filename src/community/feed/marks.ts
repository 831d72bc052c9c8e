import { type FeedItem, withReaction, withSave } from '#/community/feed/post';
import { accountNow, onAccount } from '#/core/account';
import { plainError } from '#/core/errors';
import { createStore } from '#/core/store';
import { setFollow } from '#/social/people/follows';
import { type FeedPost, react, setLike, setSave } from '#/social/posts/data';
import type { ReactionKey } from '#/social/posts/reactions';

const CHOICES = ['my_reaction', 'saved', 'following'] as const;
type Choice = (typeof CHOICES)[number];

/** What the member chose, not what was counted then: each post counts it from the numbers that it was read with. */
type Change = Partial<Pick<FeedItem, Choice | 'comments'>>;

/**
 * What the member has changed since the posts were read: by post, and by author for whom they follow. The same post
 * stands in the feed, in a grid and on a page at once, and must look alike in all of them.
 */
const changes = createStore<Readonly<Record<string, Change>>>({});
interface Writing {
  last: Promise<void>;
  /** What holds as far as the backend has answered. */
  stored: Change;
}
const placeOf = (key: string, choice: Choice) => `${choice} ${key}`;
/** Choices that are on their way: an answer that was read meanwhile may not know of them. */
const writing = new Map<string, Writing>();
const isWriting = (key: string) => CHOICES.some((choice) => writing.has(placeOf(key, choice)));
let whose = accountNow()?.user.id;
onAccount((account) => {
  if (account?.user.id !== whose) {
    changes.set({});
    writing.clear();
  }
  whose = account?.user.id;
});

function marked<Post extends FeedPost>(post: Post, own?: Change, author?: Change): Post {
  if (!own && !author) return post;
  const { my_reaction, saved, following = post.following, ...rest } = { ...author, ...own };
  let now: Post = { ...post, following, ...rest };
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
    Object.fromEntries(Object.entries(all).filter(([key]) => !fresh.has(key) || isWriting(key))),
  );
}

type Fail = (why: string) => void;

/**
 * Shows a choice at once and writes it after those before it. A refused one gives way to what the backend has, unless
 * the member has chosen anew meanwhile.
 */
function choose(key: string, choice: Choice, change: Change, run: () => Promise<unknown>, fail: Fail): void {
  const place = placeOf(key, choice);
  const own = writing.get(place) ?? {
    last: Promise.resolve(),
    stored: { [choice]: changes.get()[key]?.[choice] },
  };
  writing.set(place, own);
  mark(key, change);
  const write = async () => {
    // Another member may have signed in.
    const isMine = () => writing.get(place) === own;
    if (!isMine()) return;
    try {
      await run();
      own.stored = change;
    } catch (error) {
      if (!isMine()) return;
      if (own.last === mine) mark(key, own.stored);
      fail(plainError(error));
    }
    if (isMine() && own.last === mine) writing.delete(place);
  };
  const mine = own.last.then(write);
  own.last = mine;
}

/** Chooses a reaction, or takes it back when it is the member's already. */
export function toggleReaction(post: FeedItem, kind: ReactionKey, fail: Fail): void {
  const my_reaction = markedNow(post).my_reaction === kind ? null : kind;
  choose(post.id, 'my_reaction', { my_reaction }, () => react(post.id, my_reaction), fail);
}

/** The plain like, in place of any reaction. */
export function toggleLike(post: FeedPost, fail: Fail): void {
  const liked = !markedNow(post).my_reaction;
  const my_reaction = liked ? 'heart' : null;
  choose(post.id, 'my_reaction', { my_reaction }, () => setLike(post.id, liked), fail);
}

/** Answers whether the post is saved now. */
export function toggleSave(post: FeedItem, fail: Fail): boolean {
  const saved = !markedNow(post).saved;
  choose(post.id, 'saved', { saved }, () => setSave(post.id, saved), fail);
  return saved;
}

/** Follows a member or no longer, wherever the member was met. */
export function setFollowing(id: string, following: boolean, fail: Fail, then?: () => void): void {
  choose(id, 'following', { following }, () => setFollow(id, following).then(then), fail);
}

/** Whether the member follows somebody who was read as `stored`. */
export const useFollowing = (id: string, stored: boolean): boolean =>
  changes.use((all) => all[id]?.following ?? stored);

/** Answers whether the member follows the author now. */
export function toggleFollow(post: FeedItem, fail: Fail): boolean {
  const following = !markedNow(post).following;
  setFollowing(post.user_id, following, fail);
  return following;
}

export const setComments = (id: string, comments: number): void => mark(id, { comments });
