import { useCallback, useRef, useState } from 'react';
import { type Backend, backend, rows, supabase } from '#/core/backend';
import type { RowChange } from '#/core/channel';
import { plainError } from '#/core/errors';

/** Message to member to emoji: each member has one reaction for a message. */
export type Reactions = Readonly<Record<string, Readonly<Record<string, string>>>>;

export interface Chip {
  emoji: string;
  count: number;
  mine: boolean;
}

/** The chips under a message, in the order in which the emojis came, or the most frequent first. */
export function chips(map: Reactions, id: string, me: string | undefined, byCount = false): Chip[] {
  const found = new Map<string, Chip>();
  for (const [member, emoji] of Object.entries(map[id] ?? {})) {
    const chip = found.get(emoji) ?? { emoji, count: 0, mine: false };
    chip.count += 1;
    chip.mine ||= member === me;
    found.set(emoji, chip);
  }
  const list = [...found.values()];
  return byCount ? list.sort((a, b) => b.count - a.count) : list;
}

/** A member's reaction to a message set, changed, or taken away with null. */
export function withReaction(map: Reactions, id: string, member: string, emoji: string | null): Reactions {
  const { [member]: before, ...others } = map[id] ?? {};
  if ((before ?? null) === emoji) return map;
  // A changed emoji keeps the member's place in the order.
  return { ...map, [id]: emoji === null ? others : { ...map[id], [member]: emoji } };
}

export type ReactionTable = 'message_reactions' | 'dm_reactions';

const GROUP = 100;
const PAGE = 1000;

/** All reactions to these messages; the backend hands out at most a thousand rows at a time. */
export async function readReactions(
  table: ReactionTable,
  ids: string[],
  client: Backend = backend(),
): Promise<Reactions> {
  const found: Record<string, Record<string, string>> = Object.fromEntries(ids.map((id) => [id, {}]));
  for (let from = 0; from < ids.length; from += GROUP) {
    const group = ids.slice(from, from + GROUP);
    for (let at = 0, got = PAGE; got === PAGE; at += PAGE) {
      const query = client.from(table).select('message_id, user_id, emoji').in('message_id', group);
      const page = rows(
        await query
          .order('message_id')
          .order('user_id')
          .range(at, at + PAGE - 1),
      );
      for (const { message_id, user_id, emoji } of page) found[message_id]![user_id] = emoji;
      got = page.length;
    }
  }
  return found;
}

/** The reactions of a conversation, as they are read, arrive live, and are given here. */
export function useReactions(table: ReactionTable, me: string | undefined) {
  const [map, setMap] = useState<Reactions>({});
  const newest = useRef(map);
  const change = useCallback((next: (before: Reactions) => Reactions) => {
    newest.current = next(newest.current);
    setMap(newest.current);
  }, []);
  // One write after the other: two quick taps must not overtake each other.
  const turn = useRef(Promise.resolve());

  const load = useCallback(
    async (ids: string[]) => {
      const found = ids.length ? await readReactions(table, ids).catch(() => null) : null;
      if (found) change((before) => ({ ...before, ...found }));
    },
    [table],
  );

  const onEvent = useCallback((event: RowChange) => {
    const gone = event.eventType === 'DELETE';
    const { message_id, user_id, emoji } = gone ? event.old : event.new;
    change((before) =>
      withReaction(before, String(message_id), String(user_id), gone ? null : String(emoji)),
    );
  }, []);

  /** Gives this reaction, or takes it back when it was given. Answers a sentence when the backend refused. */
  const react = useCallback(
    async (id: string, emoji: string): Promise<string | null> => {
      if (!supabase || !me) return null;
      const client = supabase;
      const before = newest.current[id]?.[me] ?? null;
      const after = before === emoji ? null : emoji;
      change((now) => withReaction(now, id, me, after));
      const write = turn.current.then(async () => {
        const { error } =
          after === null
            ? await client.from(table).delete().eq('message_id', id).eq('user_id', me)
            : await client
                .from(table)
                .upsert({ message_id: id, user_id: me, emoji: after }, { onConflict: 'message_id,user_id' });
        if (error) throw error;
      });
      turn.current = write.catch(() => {});
      try {
        await write;
        return null;
      } catch (error) {
        // Taken back, unless a later tap has changed it again.
        change((now) => ((now[id]?.[me] ?? null) === after ? withReaction(now, id, me, before) : now));
        return plainError(error);
      }
    },
    [table, me],
  );

  return { map, load, onEvent, react };
}
