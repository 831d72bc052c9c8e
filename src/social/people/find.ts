import { accountNow } from '#/core/account';
import { backend, rows } from '#/core/backend';
import { clip } from '#/core/format';
import { containsFilter, type MemberCard, matches } from '#/core/people';
import { type LiveItem, lives } from '#/social/people/lives';
import { communityInbox } from '#/social/people/messages';
import type { FeedPost } from '#/social/posts/data';

const CARD = 'id, name, username, avatar_path, is_verified, role_title, bio';

const meNow = () => accountNow()?.user.id ?? '';

const cards = () => backend().from('member_cards').select(CARD);

async function followed(limit = 1000): Promise<string[]> {
  const list = backend().from('follows').select('following').eq('follower', meNow());
  return rows(await list.limit(limit)).map(({ following }) => following);
}

export interface Suggested extends MemberCard {
  /** The member follows them already. */
  following: boolean;
}

/** The newest members, to follow or to write to. */
export async function suggestedPeople(): Promise<Suggested[]> {
  const [all, known] = await Promise.all([
    cards().order('created_at', { ascending: false }).limit(201),
    followed(),
  ]);
  const follows = new Set(known);
  return rows(all)
    .filter(({ id }) => id !== meNow())
    .slice(0, 200)
    .map((card) => ({ ...card, following: follows.has(card.id) }));
}

export type Target = Pick<MemberCard, 'id' | 'name' | 'avatar_path'>;
const FEW = 8;
const MOST = 30;

/** To whom a post may be sent: first those the member writes with, then whom they follow, then the newest members. */
export async function sendTargets(): Promise<Target[]> {
  const [inbox, follows] = await Promise.all([communityInbox(), followed(40)]);
  const found = new Map<string, Target>(
    inbox.map(({ partner, name, avatar_path }) => [partner, { id: partner, name, avatar_path }]),
  );
  const add = (more: Target[]) => {
    for (const { id, name, avatar_path } of more) {
      if (id !== meNow() && !found.has(id)) found.set(id, { id, name, avatar_path });
    }
  };
  const others = follows.filter((id) => !found.has(id));
  if (others.length) add(rows(await cards().in('id', others)));
  if (found.size < FEW) {
    add(rows(await cards().order('created_at', { ascending: false }).limit(21)));
  }
  return [...found.values()].slice(0, MOST);
}

/** Members for "@" and the first letters of a name or username. */
export async function mentionable(fragment: string): Promise<MemberCard[]> {
  const text = clip(fragment.trim(), 30);
  const list = cards().limit(8);
  if (!text) return rows(await list);
  return rows(
    await list.or(`${containsFilter(['name'], text)},${containsFilter(['username'], text, 'start')}`),
  );
}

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
    name
      ? cards()
          .or(`${containsFilter(['name'], words)},${containsFilter(['username'], name)}`)
          .limit(MOST)
      : null,
    backend().rpc('post_search', { q: words, lim: 60 }),
    // The lives are an addition: what was searched for is people and posts.
    lives().catch(() => []),
  ]);
  return {
    people: people ? rows(people) : [],
    posts: rows(posts) as FeedPost[],
    lives: running.filter(({ title, host_name, host }) =>
      matches({ name: `${title} ${host_name}`, username: host.username }, name),
    ),
  };
}
