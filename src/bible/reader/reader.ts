import { createContext, useContext } from 'react';
import type { View } from 'react-native';
import { createMarking } from '#/bible/reader/marking';
import { createMoves } from '#/bible/reader/moves';
import { createSharing } from '#/bible/reader/sharing';
import { firstState, type ReaderState } from '#/bible/reader/state';
import { loadBook } from '#/bible/text';
import type { GoTo } from '#/core/navigation';
import { createStore } from '#/core/store';

/**
 * One reader: its state and everything that can be done with it. Both stay the same objects for the life of the
 * screen; views follow the parts of the state that they draw.
 */
export function createReader(goTo: GoTo) {
  const state = createStore<ReaderState>(firstState());
  const chapterText = () => {
    const { version, book, chapter } = state.get();
    return loadBook(version, book)[chapter] ?? [];
  };
  /** The verses that are drawn now, by number. */
  const rows = new Map<number, View>();
  const marking = createMarking(state, chapterText);
  return {
    state,
    rows,
    rowRef: (verse: number) => (view: View | null) => {
      if (view) rows.set(verse, view);
      else rows.delete(verse);
    },
    ...createMoves(state),
    ...marking,
    ...createSharing(state, chapterText, marking.wordsText, goTo),
  };
}

export type Reader = ReturnType<typeof createReader>;

export const ReaderContext = createContext<Reader | null>(null);

export function useReader(): Reader {
  const reader = useContext(ReaderContext);
  if (!reader) throw new Error('Only inside the reader.');
  return reader;
}

/** A part of the state; the component draws again only when that part changes. */
export const useReaderState = <Part>(pick: (state: ReaderState) => Part): Part => useReader().state.use(pick);
