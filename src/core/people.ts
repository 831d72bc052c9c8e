import { supabase } from '#/core/backend';
import { hundreds } from '#/core/hundreds';

/** The public row of a member; a read may ask for some of its columns only. */
export interface MemberCard {
  id: string;
  name: string;
  username?: string | null;
  avatar_path?: string | null;
  cover_path?: string | null;
  bio?: string | null;
  is_admin?: boolean;
  is_verified?: boolean;
  role_title?: string | null;
  life_verse?: string | null;
  created_at?: string;
  is_private?: boolean;
  show_liked?: boolean;
  allow_comments?: string | null;
  allow_downloads?: boolean | null;
}

/** What a row needs to show a member. */
export interface Person {
  id: string;
  name: string;
  avatar_path: string | null;
  is_verified: boolean;
}

/** The member in any record that carries one: cards, inbox rows, presence, posts and comments. */
export function person(record: Record<string, unknown>): Person {
  const { id, user_id, partner, name, avatar_path, is_verified, verified } = record;
  return {
    id: String(partner ?? user_id ?? id ?? ''),
    name: typeof name === 'string' && name ? name : 'Member',
    avatar_path: typeof avatar_path === 'string' && avatar_path ? avatar_path : null,
    is_verified: (is_verified ?? verified) === true,
  };
}

/** Member cards by id. Cards that can't be read are missing: the lists show what they know themselves. */
export async function cardsOf(
  ids: Iterable<string | null | undefined>,
  columns = 'id, name, username, avatar_path, is_verified',
): Promise<Map<string, MemberCard>> {
  const groups = hundreds([...new Set(ids)].filter((id): id is string => !!id));
  const read = async (group: string[]) => {
    const answer = await supabase?.from('member_cards').select(columns).in('id', group);
    return (answer?.data ?? []) as unknown as MemberCard[];
  };
  const cards = (await Promise.all(groups.map((group) => read(group).catch(() => [])))).flat();
  return new Map(cards.map((card) => [card.id, card]));
}

/** Without capitals, accents and apostrophes, in which people type names. */
const plain = (text: string) =>
  text
    .normalize('NFD')
    .replace(/[\u0300-\u036f'‘’]/g, '')
    .toLowerCase();

/** Whether each word of a search text stands in a member's name or username. */
export function matches(card: { name?: string | null; username?: string | null }, text: string): boolean {
  const names = plain(`${card.name ?? ''} @${card.username ?? ''}`);
  return plain(text)
    .split(/\s+/)
    .every((word) => names.includes(word));
}
