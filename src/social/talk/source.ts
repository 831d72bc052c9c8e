import { backend, rows } from '#/core/backend';
import { hundreds } from '#/core/hundreds';
import type { Room, TalkRow } from '#/social/talk/room';

// Ids come from links and notices too: quoted, none of them can end its part of the filter.
export const quoted = (id: string) => `"${id.replace(/[\\"]/g, '\\$&')}"`;

/** The rows that two members have written to each other. */
export function between(me: string, partner: string): string {
  const way = (from: string, to: string) => `and(sender.eq.${quoted(from)},recipient.eq.${quoted(to)})`;
  return `${way(me, partner)},${way(partner, me)}`;
}

/** As much of a message as tells whether the phone's own is still right. */
export type Mark = Pick<TalkRow, 'id' | 'created_at'> & Partial<TalkRow>;

/** What a conversation reads from the backend, newest first. */
export function sourceOf({ table, where, limit, marks }: Room, client = backend) {
  const newest = (columns: string) =>
    client()
      .from(table)
      .select(columns)
      .or(where)
      .order('created_at', { ascending: false })
      .order('id')
      // The list itself tries again; the client's own attempts would only keep it from saying that there is no network.
      .retry(false);
  return {
    /** The newest messages, or those up to the time `before`. */
    async page(before?: string): Promise<TalkRow[]> {
      const all = newest('*').limit(limit);
      // Several messages can bear the time at which a page ends, so that time is part of the next page too.
      return rows(await (before ? all.lte('created_at', before) : all)) as unknown as TalkRow[];
    },
    /** The newest `count` messages, but none from before `since`. */
    async marks(count: number, since?: string): Promise<Mark[]> {
      const all = newest(['id', 'created_at', ...marks].join(',')).limit(count);
      return rows(await (since ? all.gte('created_at', since) : all)) as unknown as Mark[];
    },
    async some(ids: string[]): Promise<TalkRow[]> {
      const found: TalkRow[] = [];
      for (const group of hundreds(ids)) {
        found.push(...(rows(await newest('*').in('id', group)) as unknown as TalkRow[]));
      }
      return found;
    },
  };
}
export type Source = ReturnType<typeof sourceOf>;
