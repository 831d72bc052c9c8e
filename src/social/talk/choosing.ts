import { tick } from '#/platform/haptics';
import { isWaiting } from '#/social/message';
import type { TalkRow } from '#/social/talk/room';
import { NOTHING, put, type Selection, type TalkState, type TalkStore } from '#/social/talk/state';

const toggled = (ids: string[], id: string) =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id];

/** Holding the first message offers reactions too; whatever changes the choice afterwards takes them away. */
export const held = ({ ids }: Selection, id: string, y: number): Selection =>
  ids.length ? { ids: toggled(ids, id), heldAt: null } : { ids: [id], heldAt: y };

export const tapped = ({ ids }: Selection, id: string): Selection => ({
  ids: toggled(ids, id),
  heldAt: null,
});

/** The chosen messages that are still there. */
export function chosenRows({ chosen, rows }: Pick<TalkState, 'chosen' | 'rows'>): TalkRow[] {
  if (!chosen.ids.length) return [];
  return chosen.ids
    .map((id) => rows.find((row) => row.id === id))
    .filter((row): row is TalkRow => row !== undefined && !isWaiting(row));
}

/** What the member picks out of a conversation: messages to act on, one to answer, one to find. */
export function createChoosing(state: TalkStore) {
  /** Without what was deleted meanwhile. */
  const now = (): Selection => {
    const { chosen } = state.get();
    const left = chosenRows(state.get());
    return left.length === chosen.ids.length ? chosen : { ...chosen, ids: left.map(({ id }) => id) };
  };
  return {
    hold(row: TalkRow, y: number) {
      tick();
      put(state, { chosen: held(now(), row.id, y) });
    },
    tap: (row: TalkRow) => put(state, { chosen: tapped(now(), row.id) }),
    unchoose: () => put(state, { chosen: NOTHING }),
    closePop: () => put(state, { chosen: { ...state.get().chosen, heldAt: null } }),
    reply: (row: TalkRow, name: string) => put(state, { replyTo: { ...row, name } }),
    cancelReply: () => put(state, { replyTo: null }),
    search: (search: string | null) => put(state, { search }),
  };
}
