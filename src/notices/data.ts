import { rows, supabase } from '#/core/backend';

export interface Update {
  id: number;
  kind: string;
  title: string;
  body: string | null;
  created_at: string;
  author: string | null;
  ref: string | null;
}

const NEWEST = 60;

/** Badges say "99+" beyond: whoever was away for a year makes nobody count a year's messages. */
export const COUNTED = 100;

/** The messages of the church chat since a time, without the member's own; null when nobody could say. */
export async function newInChurch(since: string, me?: string): Promise<string[] | null> {
  if (!supabase) return null;
  const all = supabase.from('messages').select('id').eq('hidden', false).gt('created_at', since);
  const others = me ? all.neq('user_id', me) : all;
  const { data } = await others.order('created_at', { ascending: false }).limit(COUNTED);
  return data?.map(({ id }) => id) ?? null;
}

/** Private messages that the member hasn't read. */
export async function countPrivate(me?: string): Promise<number | null> {
  if (!me || !supabase) return 0;
  const all = supabase.from('direct_messages').select('*', { count: 'exact', head: true });
  return (await all.eq('recipient', me).is('read_at', null)).count;
}

export async function readUpdates(): Promise<Update[]> {
  if (!supabase) return [];
  return rows(
    await supabase
      .from('updates')
      .select('id, kind, title, body, created_at, author, ref')
      .order('created_at', { ascending: false })
      .limit(NEWEST),
  );
}
