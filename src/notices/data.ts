import { backend, done, rows, supabase } from '#/core/backend';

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

/** The messages of the church chat that are counted at most: badges say "99+" for more. */
export const COUNTED = 100;

/** The others' messages in the church chat since it was last read, here or on another phone of the member. */
export const newInChurch = async (since: string): Promise<string[]> =>
  supabase ? rows(await supabase.rpc('new_in_church', { since })) : [];

/** Tells the member's other phones that the church chat is read. */
export const markChurchRead = async (): Promise<void> => done(await backend().rpc('mark_church_read'));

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
