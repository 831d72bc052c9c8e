import { verseOfDay } from '#/bible/daily';
import {
  changes,
  NOTHING_CHOSEN,
  NOTHING_LOADED,
  type Panel,
  type ReaderMode,
  type ReaderSettings,
  type ReaderState,
} from '#/bible/reader/state';
import { placeOf } from '#/bible/reader/steps';
import { recordChapter } from '#/bible/streak';
import type { ScriptureRef } from '#/core/scripture';
import type { Store } from '#/core/store';
import { success, tick } from '#/platform/haptics';

/** Everything that brings the reader to another place, view or page. */
export function createMoves(state: Store<ReaderState>) {
  const put = changes(state);

  /** A choice of verses or words never outlives the place and view that it was made in. */
  function move(change: Partial<ReaderState>): void {
    state.set((now) => {
      const next = { ...now, ...change };
      const other = next.book !== now.book || next.chapter !== now.chapter;
      if (!other && next.mode === now.mode && next.version === now.version) return next;
      return { ...next, ...NOTHING_CHOSEN, ...(other && NOTHING_LOADED) };
    });
  }

  /** With a verse it is tinted, up to `last`, and brought into view; every other chapter starts at its top. */
  function open(book: number, chapter: number, verse?: number, last = verse): void {
    const { tops, ...now } = state.get();
    const stays = verse && book === now.book && chapter === now.chapter;
    move({
      book,
      chapter,
      ...NOTHING_CHOSEN,
      tint: verse && last ? { from: verse, to: last } : null,
      aim: verse ?? null,
      left: null,
      tops: stays ? tops : tops + 1,
    });
  }

  /** The switch moves at once, so that the finger is answered before the long list is built. */
  function setMode(mode: ReaderMode): void {
    put({ side: mode });
    requestAnimationFrame(() =>
      setTimeout(() => {
        if (state.get().side === mode) move({ mode });
      }, 30),
    );
  }

  return {
    put,
    open,
    setMode,
    move,
    setPanel: (panel: Panel | null) => put({ panel }),
    setSettings: (change: Partial<ReaderSettings>) => put(change),

    /** Follows a link from elsewhere in the app. */
    follow(target: Partial<ScriptureRef> | null | undefined): void {
      const found = placeOf(target);
      if (!found) return;
      const { place, tint } = found;
      open(place.book, place.chapter, tint?.from, tint?.to);
      move({ panel: null, ...(place.version && { version: place.version }) });
    },

    setVersion(version: string): void {
      move({ version, panel: null });
      if (state.get().side !== 'text') setMode('text');
    },

    openVerseOfDay(): void {
      open(...verseOfDay(new Date()));
    },

    /** Shows the original words of the first selected verse. */
    toOriginal(): void {
      const verse = Math.min(...state.get().selection);
      put({ ...NOTHING_CHOSEN, aim: verse });
      setMode('orig');
    },

    toggleVerse(verse: number): void {
      tick();
      state.set((now) => ({
        ...now,
        selection: now.selection.includes(verse)
          ? now.selection.filter((n) => n !== verse)
          : [...now.selection, verse],
      }));
    },

    /** Counts the open chapter as read today. */
    credit(seconds: number): void {
      const { book, chapter } = state.get();
      const credit = recordChapter(book, chapter, seconds);
      if (!credit || !(credit.firstToday || credit.medals.length > 0)) return;
      put({ credit });
      success();
    },
  };
}
