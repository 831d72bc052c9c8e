import { createStore, type Store } from '#/core/store';
import { markOf, type Note } from '#/notes/note';
import { sameWords } from '#/notes/plainText';

/** Milliseconds without a change before the note is stored. */
const QUIET = 500;
/** Milliseconds after which it is stored without one. */
const LONGEST = 5000;
const MOST_STEPS = 41;

const isBlank = (note: Note): boolean =>
  !note.title.trim() && !note.body.trim() && note.attachments.length === 0;

/** The open note while somebody works on it. Reading it changes nothing; nothing of a change gets lost. */
export interface Draft {
  note: Store<Note>;
  /** Bodies to go back to, the newest last. */
  steps: Store<readonly string[]>;
  update(change: Partial<Note>): void;
  /** Changes the body as a whole, and remembers the one before. */
  replace(body: string): void;
  /**
   * Brings back the body before the last such change; false when there is none. Words that were written since would be
   * lost with it: their body then stands behind all others, so that going on undoing brings it back.
   */
  undo(): boolean;
  /** Stores now what has changed. */
  keep(): void;
  /** Whether something was changed since the note was opened, or since `rest`. */
  touched(): boolean;
  /** Somebody has looked away and may have written on another phone. */
  rest(): void;
  isNews(stored: Note): boolean;
  /** Another phone's copy came in: it takes the place of one that nobody is changing. False when nothing is new. */
  meet(stored: Note): boolean;
  /** For what is ready after the note was closed: goes on with the note as it is stored by now. */
  reopen(stored: Note | undefined): void;
  /** The note goes for good: whatever is still reported of it is late. */
  forget(): void;
}

/**
 * `isNew`: never stored so far, so it is stored even as it is, unless it is blank. `save` hears from which copy the
 * note was written, and gives the note as stored.
 */
export function createDraft(initial: Note, isNew: boolean, save: (note: Note, over: Note) => Note): Draft {
  const note = createStore(initial);
  const steps = createStore<readonly string[]>([]);
  let stored = !isNew;
  let changed = isNew;
  let gone = false;
  let touched = false;
  let over = initial;
  let timer: ReturnType<typeof setTimeout> | undefined;
  /** When the first change was made that wasn't stored yet. */
  let since: number | null = null;

  const draft: Draft = {
    note,
    steps,
    update(change) {
      if (gone) return;
      note.set((now) => ({ ...now, ...change }));
      changed = true;
      touched = true;
      clearTimeout(timer);
      since ??= Date.now();
      timer = setTimeout(draft.keep, Math.min(QUIET, since + LONGEST - Date.now()));
    },
    replace(body) {
      steps.set((all) => [...all, note.get().body].slice(-MOST_STEPS));
      draft.update({ body });
    },
    undo() {
      const body = steps.get().at(-1);
      if (body === undefined) return false;
      const { body: now } = note.get();
      steps.set((all) => [...(sameWords(now, body) ? [] : [now]), ...all.slice(0, -1)]);
      draft.update({ body });
      return true;
    },
    keep() {
      clearTimeout(timer);
      since = null;
      const now = note.get();
      // An emptied note that is stored already is stored as empty.
      if (gone || !changed || (!stored && isBlank(now))) return;
      stored = true;
      changed = false;
      const kept = save(now, over);
      over = kept;
      // It may have lost its place to another phone's copy, and goes on in a note of its own.
      if (kept.id !== now.id) note.set(kept);
      else {
        // Another phone may have locked it meanwhile, another window may have added a picture.
        const { locked, attachments } = kept;
        if (locked !== now.locked || attachments !== now.attachments)
          note.set((open) => ({ ...open, locked, attachments }));
      }
    },
    touched: () => touched,
    rest() {
      touched = false;
    },
    isNews: (copy) => !gone && !changed && copy.id === note.get().id && markOf(copy) !== markOf(over),
    meet(copy) {
      if (!draft.isNews(copy)) return false;
      over = copy;
      note.set(copy);
      return true;
    },
    reopen(copy) {
      if (copy) draft.meet(copy);
      // Removed for good, unless it was never stored.
      else if (stored) draft.forget();
    },
    forget() {
      clearTimeout(timer);
      gone = true;
    },
  };
  return draft;
}
