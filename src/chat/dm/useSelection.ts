import { useMemo, useState } from 'react';
import { buzz } from '#/chat/actions/emojis';
import type { DirectMessage } from '#/chat/data';
import { isWaiting } from '#/social/message';

/** The chosen messages, in the order in which they were chosen, and where the first one was held. */
export interface Selection {
  ids: string[];
  /** Down the page; null while no reactions are offered. */
  heldAt: number | null;
}

export const NOTHING: Selection = { ids: [], heldAt: null };

const toggled = (ids: string[], id: string) =>
  ids.includes(id) ? ids.filter((each) => each !== id) : [...ids, id];

/** Holding the first message offers reactions too; whatever changes the choice afterwards takes them away. */
export const held = ({ ids }: Selection, id: string, y: number): Selection =>
  ids.length ? { ids: toggled(ids, id), heldAt: null } : { ids: [id], heldAt: y };

export const tapped = ({ ids }: Selection, id: string): Selection => ({
  ids: toggled(ids, id),
  heldAt: null,
});

export function useSelection(shown: DirectMessage[]) {
  const [selection, setSelection] = useState(NOTHING);
  // A message that was deleted meanwhile is no longer chosen.
  const rows = useMemo(
    () =>
      selection.ids
        .map((id) => shown.find((row) => row.id === id))
        .filter((row): row is DirectMessage => row !== undefined && !isWaiting(row)),
    [selection.ids, shown],
  );
  const chosen = { ids: rows.map((row) => row.id), heldAt: selection.heldAt };
  const close = () => setSelection(NOTHING);
  return {
    rows,
    heldAt: rows.length === 1 ? selection.heldAt : null,
    close,
    closePop: () => setSelection((now) => ({ ...now, heldAt: null })),
    hold(row: DirectMessage, y: number) {
      buzz();
      setSelection(held(chosen, row.id, y));
    },
    tap: (row: DirectMessage) => setSelection(tapped(chosen, row.id)),
  };
}
