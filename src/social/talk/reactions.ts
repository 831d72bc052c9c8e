import { type Backend, backend, done, rows } from '#/core/backend';
import type { RowChange } from '#/core/channel';
import { plainError } from '#/core/errors';
import { hundreds } from '#/core/hundreds';
import type { ReactionTable, Room, TalkRow } from '#/social/talk/room';
import { put, type Reactions, type TalkStore } from '#/social/talk/state';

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

const PAGE = 1000;

/** All reactions to these messages; the backend hands out at most a thousand rows at a time. */
export async function readReactions(
  table: ReactionTable,
  ids: string[],
  client: Backend = backend(),
): Promise<Reactions> {
  const found: Record<string, Record<string, string>> = Object.fromEntries(ids.map((id) => [id, {}]));
  for (const group of hundreds(ids)) {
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

interface Needs {
  state: TalkStore;
  say(text: string): void;
}

/** The reactions of a conversation, as they are read, arrive live, and are given here. */
export function createReacting({ reactions: table, me }: Room, { state, say }: Needs) {
  const change = (next: (before: Reactions) => Reactions) =>
    put(state, { reactions: next(state.get().reactions) });
  // One write after the other: two quick taps must not overtake each other.
  let turn: Promise<unknown> = Promise.resolve();

  return {
    async loadReactions(ids: string[]): Promise<void> {
      const asked = state.get().reactions;
      const found = table && ids.length ? await readReactions(table, ids).catch(() => null) : null;
      if (!found) return;
      change((before) => {
        // What was given or heard meanwhile is newer. Those of the others stay the same objects, so that no message is
        // drawn again for nothing.
        const others = Object.entries(found).filter(
          ([id, given]) =>
            before[id] === asked[id] && JSON.stringify(given) !== JSON.stringify(before[id] ?? {}),
        );
        return { ...before, ...Object.fromEntries(others) };
      });
    },

    hearReaction(event: RowChange<ReactionTable>): void {
      const gone = event.eventType === 'DELETE';
      const { message_id, user_id, emoji = null } = gone ? event.old : event.new;
      // Those of other conversations come along.
      if (!message_id || !user_id || !state.get().rows.some(({ id }) => id === message_id)) return;
      change((before) => withReaction(before, message_id, user_id, gone ? null : emoji));
    },

    /** Gives this reaction, or takes it back when it was given. */
    async react({ id }: TalkRow, emoji: string): Promise<void> {
      if (!table || !me) return;
      const before = state.get().reactions[id]?.[me] ?? null;
      const after = before === emoji ? null : emoji;
      change((now) => withReaction(now, id, me, after));
      const write = turn.then(async () => {
        const client = backend();
        done(
          after === null
            ? await client.from(table).delete().eq('message_id', id).eq('user_id', me)
            : await client
                .from(table)
                .upsert({ message_id: id, user_id: me, emoji: after }, { onConflict: 'message_id,user_id' }),
        );
      });
      turn = write.catch(() => {});
      try {
        await write;
      } catch (error) {
        // Taken back, unless a later tap has changed it again.
        change((now) => ((now[id]?.[me] ?? null) === after ? withReaction(now, id, me, before) : now));
        say(plainError(error));
      }
    },
  };
}
