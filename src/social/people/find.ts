import { accountNow } from '#/core/account';
import { backend, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { clip } from '#/core/format';
import { cardsOf, type MemberCard, matches } from '#/core/people';
import { type LiveItem, lives } from '#/social/people/lives';
import { communityInbox } from '#/social/people/messages';
import type { FeedPost } from '#/social/posts/data';

/** A member to choose; `following` says whether one follows them already. */
export type Suggested = Database['public']['Functions']['member_search']['Returns'][number];

/** The backend names no more people at once. */
export const MOST_FOUND = 50;

/** The first members in the order of their names. */
export async function membersByName(most: number): Promise<MemberCard[]> {
  const cards = backend().from('member_cards').select('id, name, username, avatar_path, is_verified');
  return rows(await cards.order('name').limit(most));
}

/** Members by parts of their name or username, the best finds first. */
export async function findPeople(text: string, most = MOST_FOUND): Promise<Suggested[]> {
  return rows(await backend().rpc('member_search', { q: text }).limit(most));
}

/** The newest members but oneself, to follow or to write to. */
export async function suggestedPeople(most = 200): Promise<Suggested[]> {
  return rows(await backend().rpc('newest_members').limit(most));
}

export type Target = Pick<MemberCard, 'id' | 'name' | 'avatar_path'>;
const FEW = 8;
const MOST = 30;

/** To whom a post may be sent: first those the member writes with, then whom they follow, then the newest members. */
export async function sendTargets(): Promise<Target[]> {
  const me = accountNow()?.user.id ?? '';
  const [inbox, follows] = await Promise.all([
    communityInbox(),
    backend().from('follows').select('following').eq('follower', me).limit(40),
  ]);
  const found = new Map<string, Target>(
    inbox.map(({ partner, name, avatar_path }) => [partner, { id: partner, name, avatar_path }]),
  );
  const add = (more: Iterable<Target>) => {
    for (const { id, name, avatar_path } of more) {
      if (!found.has(id)) found.set(id, { id, name, avatar_path });
    }
  };
  add((await cardsOf(rows(follows).map(({ following }) => following))).values());
  if (found.size < FEW) add(await suggestedPeople(20));
  return [...found.values()].slice(0, MOST);
}

/** Members for "@" and the first letters of a name or username. */
export const mentionable = (fragment: string): Promise<MemberCard[]> => findPeople(fragment, 8);

export interface Found {
  people: MemberCard[];
  posts: FeedPost[];
  lives: LiveItem[];
}

/** People, posts and lives with a text in their name, caption or title. */
export async function search(text: string): Promise<Found> {
  const words = clip(text.trim(), 40);
  if (!words) return { people: [], posts: [], lives: [] };
  const name = words.replace(/^@/, '');
  const [people, posts, running] = await Promise.all([
    name ? findPeople(words, MOST) : [],
    backend().rpc('post_search', { q: words, lim: 60 }),
    // The lives are an addition: what was searched for is people and posts.
    lives().catch(() => []),
  ]);
  return {
    people,
    posts: rows(posts) as FeedPost[],
    lives: running.filter(({ title, host_name, host }) =>
      matches({ name: `${title} ${host_name}`, username: host.username }, name),
    ),
  };
}
