import { clip, firstName } from '#/core/format';
import type { Extras, FeedPost } from '#/social/posts/data';

/** A post of the feed, with how many saved it and whether the member did. */
export interface FeedItem extends FeedPost {
  saves: number;
  saved: boolean;
}

export const withExtras = (posts: FeedPost[], extras: Record<string, Extras>): FeedItem[] =>
  posts.map((post) => ({
    ...post,
    saves: Number(extras[post.id]?.saves ?? 0),
    saved: extras[post.id]?.saved ?? false,
  }));

/** A post with this reaction of the member's, or none, counted in place of the one that it was read with. */
export function withReaction<Post extends FeedPost>(post: Post, now: string | null): Post {
  const before = post.my_reaction;
  if (now === before) return post;
  const reactions = { ...post.reactions };
  if (before) reactions[before] = Math.max(0, (reactions[before] ?? 1) - 1);
  if (now) reactions[now] = (reactions[now] ?? 0) + 1;
  const likes = Number(post.likes) + (now ? 1 : 0) - (before ? 1 : 0);
  return { ...post, reactions, my_reaction: now, liked: now !== null, likes };
}

/** Likewise whether the member saved it. */
export const withSave = <Post extends FeedItem>(post: Post, saved: boolean): Post =>
  saved === post.saved ? post : { ...post, saved, saves: post.saves + (saved ? 1 : -1) };

/** More posts below those that are there; one that came before stays where it is. */
export function appended<Post extends { id: string }>(all: Post[], more: Post[]): Post[] {
  const known = new Set(all.map(({ id }) => id));
  return [...all, ...more.filter(({ id }) => !known.has(id))];
}

const LONGEST = 90;

/** A caption as it stands folded; whole when it is short. */
export const folded = (caption: string): string =>
  caption.length > LONGEST ? `${clip(caption, LONGEST)}… more` : caption;

/** The words of a caption that lead to similar videos. */
export function relatedWords(caption: string | null): string {
  const words = (caption ?? '').replace(/https?:\S*/gi, ' ').split(/\s+/);
  return words
    .filter((word) => word.length > 2)
    .slice(0, 4)
    .join(' ');
}

/** Whose video is taken away, as a question says it. */
export const whose = (post: FeedPost, me: string): string =>
  post.user_id === me ? 'your' : `${firstName(post.name, 'Someone')}'s`;
