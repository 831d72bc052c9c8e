import { live, restoreMarks, snapshotMarks, updateMarks } from '#/bible/marks';
import { type LiveMark, type Marks, markKey } from '#/bible/markTypes';
import { verseName } from '#/bible/reader/references';
import { paintSpan } from '#/bible/reader/spans';
import { changes, type Editor, NOTHING_CHOSEN, type ReaderState } from '#/bible/reader/state';
import { wordsOf } from '#/bible/reader/versePieces';
import { giveBack } from '#/core/format';
import type { Store } from '#/core/store';
import { success, tick } from '#/platform/haptics';

const UNDO_STEPS = 30;
const SNACK = 6000;
const UNDONE = 1500;

type Mark = Partial<LiveMark>;

/** What members put on verses. Every change can be undone. */
export function createMarking(state: Store<ReaderState>, chapterText: () => readonly string[]) {
  const put = changes(state);
  const keyOf = (verse: number) => markKey(state.get().book, state.get().chapter, verse);
  const markOf = (key: string): Mark => live((snapshotMarks([key]) as Marks)[key]) ?? {};
  const selected = () => state.get().selection.map(keyOf);
  const firstSelected = () => Math.min(...state.get().selection);

  function show(snack: ReaderState['snack'], ms: number): void {
    put({ snack });
    setTimeout(() => {
      if (state.get().snack === snack) put({ snack: null });
    }, ms);
  }

  function record(keys: string[], msg: string, change: (mark: Mark) => Mark): void {
    const marks = snapshotMarks(keys);
    updateMarks(keys, change);
    put({ undo: [...state.get().undo, { marks, msg }].slice(-UNDO_STEPS) });
    show({ msg }, SNACK);
  }

  /** The chosen words as characters of their verse; null when there are none. */
  function chosen(): { text: string; s: number; e: number } | null {
    const { words } = state.get();
    if (!words) return null;
    const text = chapterText()[words.n - 1] ?? '';
    const all = wordsOf(text);
    const first = all[words.start];
    const last = all[words.end];
    return first && last ? { text, s: first.s, e: last.e } : null;
  }

  return {
    /** Colours the selected verses; without a colour theirs goes. */
    paint(color?: string): void {
      tick();
      const style = state.get().underline ? 'line' : 'fill';
      const msg = !color ? 'Colour removed' : style === 'line' ? 'Underlined' : 'Highlighted';
      record(selected(), msg, (mark) => ({ ...mark, color, style: color ? style : undefined }));
      put(NOTHING_CHOSEN);
    },

    paintWords(color?: string): void {
      const range = chosen();
      const { words, underline } = state.get();
      if (!words || !range) return;
      const msg = !color ? 'Colour removed' : underline ? 'Words underlined' : 'Words highlighted';
      record([keyOf(words.n)], msg, (mark) => {
        const spans = paintSpan(range.text, mark.spans ?? [], range, color, underline ? 'line' : 'fill');
        return { ...mark, spans: spans.length > 0 ? spans : undefined };
      });
      tick();
      put(NOTHING_CHOSEN);
    },

    wordsText(): string {
      const range = chosen();
      return range ? range.text.slice(range.s, range.e) : '';
    },

    setFire(): void {
      const fire = !selected().every((key) => markOf(key).fire);
      const first = keyOf(firstSelected());
      record(selected(), fire ? 'Verse set on fire' : 'Fire put out', (mark) => ({ ...mark, fire }));
      if (fire) {
        put({ burst: first });
        success();
      }
      put(NOTHING_CHOSEN);
    },

    bookmark(): void {
      const saved = !selected().every((key) => markOf(key).mark);
      const msg = saved ? 'Saved to My verses' : 'Bookmark removed';
      record(selected(), msg, (mark) => ({ ...mark, mark: saved }));
      put(NOTHING_CHOSEN);
    },

    /** Opens the editor for one verse, or for the selected ones. */
    startEdit(kind: Editor['kind'], verse?: number): void {
      const { book, chapter, selection } = state.get();
      const verses = verse === undefined ? selection : [verse];
      const key = keyOf(Math.min(...verses));
      const editor: Editor = {
        kind,
        key,
        to: Math.max(...verses),
        ref: verseName(book, chapter, ...verses),
        text: markOf(key)[kind] ?? '',
      };
      put({ editor, ...NOTHING_CHOSEN });
    },

    saveEdit(typed: string): void {
      const { editor } = state.get();
      if (!editor) return;
      const { kind, key, to } = editor;
      const there = markOf(key).note ?? '';
      // Written elsewhere while the sheet stood open, which doesn't show it.
      const isNews = kind === 'note' && there !== '' && there !== editor.text;
      const text = isNews ? giveBack(there)(typed === editor.text ? '' : typed.trim()) : typed.trim();
      const verse = Number(key.split(':')[2]);
      record([key], `${kind === 'title' ? 'Tag' : 'Note'} ${text ? 'saved' : 'removed'}`, (mark) => ({
        ...mark,
        [kind]: text || undefined,
        to: to > verse ? to : mark.to,
      }));
      put({ editor: null });
    },

    removeNote(key: string): void {
      record([key], 'Note removed', (mark) => ({ ...mark, note: undefined }));
      put({ openNote: null });
    },

    doUndo(): void {
      const { undo } = state.get();
      const last = undo.at(-1);
      if (!last) return;
      restoreMarks(last.marks);
      tick();
      put({ undo: undo.slice(0, -1) });
      show({ msg: 'Undone', done: true }, UNDONE);
    },
  };
}
