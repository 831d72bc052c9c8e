import type { Held } from '../src/notes/book.ts';
import { markOf, type Note } from '../src/notes/note.ts';
import type { Backup } from '../src/notes/sync.ts';

/** The table of one member's notes: a change holds only over a copy that its phone knew. */
export function noteTable() {
  const rows = new Map<string, Note>();
  const removed = new Map<string, Held>();
  return {
    rows,
    list: (): Held[] => [
      ...removed.values(),
      ...[...rows.values()].map(({ id, updatedAt, copy }) => ({ id, updatedAt, copy })),
    ],
    fetch: (ids: readonly string[]) => ids.flatMap((id) => structuredClone(rows.get(id)) ?? []),
    keep(changes: Parameters<Backup['keep']>[0]): string[] {
      return changes
        .filter(({ id, note, over }) => {
          const held = rows.get(id);
          if (held && !over.includes(markOf(held))) return true;
          rows.delete(id);
          if (note) {
            const { synced: _, sent: __, ...data } = note;
            rows.set(id, structuredClone(data));
            removed.delete(id);
          } else if (held) removed.set(id, { id, updatedAt: held.updatedAt, copy: held.copy, removed: true });
          return false;
        })
        .map((change) => change.id);
    },
  };
}
