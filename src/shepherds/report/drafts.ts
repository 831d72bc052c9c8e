import { changeKept } from '#/core/kept';
import { member } from '#/core/keys';
import { createStore } from '#/core/store';
import type { Draft } from '#/shepherds/report/draft';

/** Why what is typed can't be kept on this phone; null while it can. */
export const keepingFails = createStore<string | null>(null);

let waiting = new Map<string, Draft | null>();
let writing: Promise<void> | null = null;

async function write(): Promise<void> {
  // One write at a time, and always of the newest: a slow phone falls behind a quick hand, but never far.
  while (waiting.size) {
    const changes = waiting;
    waiting = new Map();
    try {
      await changeKept(member.reportDrafts, (drafts) => [
        ...drafts.filter(({ id }) => !changes.has(id)),
        ...[...changes.values()].filter((draft) => draft !== null),
      ]);
      keepingFails.set(null);
    } catch (error) {
      keepingFails.set((error as Error).message);
    }
  }
  writing = null;
}

const change = (id: string, draft: Draft | null): Promise<void> => {
  waiting.set(id, draft);
  writing ??= write();
  return writing;
};

const typed = new Map<string, Draft>();

/**
 * A save goes on when its form is closed, and the draft may be written on in another by then. Each of them also needs to
 * know how far the other has got.
 */
export function newestOf(draft: Draft): Draft {
  const last = typed.get(draft.id);
  return last && last.at >= draft.at ? last : draft;
}

/** Keeps what is typed, from the first letter on. */
export function keepDraft(draft: Draft): void {
  typed.set(draft.id, draft);
  void change(draft.id, draft);
}
/** All of it is stored, or the member gave it up. */
export const dropDraft = (id: string): Promise<void> => change(id, null);
