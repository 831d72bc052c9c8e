import type { ChapterNotes } from '#/bible/citing';
import { SIZE } from '#/bible/constants';
import type { InterlinearChapter, Word } from '#/bible/interlinear';
import type { snapshotMarks } from '#/bible/marks';
import { type ReaderPlace, readerPlace } from '#/bible/places';
import type { ChapterCredit } from '#/bible/streak';
import type { ChapterRefs, CrossRef } from '#/bible/xref';
import type { Store } from '#/core/store';

/** English text, or the original words with their meaning. */
export type ReaderMode = 'text' | 'orig';
export type Panel = 'versions' | 'about' | 'book' | 'search' | 'saved' | 'notes' | 'size' | 'streak';

export interface ReaderSettings {
  size: number;
  font: 'serif' | 'sans';
  /** Cross-references stand at the end of each verse. */
  refs: boolean;
}

/** The first and last chosen word of verse `n`, counted from 0. */
export interface WordChoice {
  n: number;
  start: number;
  end: number;
}

/** A tag or note that is being written: on the verse of `key`, for the verses up to `to`. */
export interface Editor {
  kind: 'title' | 'note';
  key: string;
  to: number;
  ref: string;
  text: string;
}

/** Verses on their way into the notebook. */
export interface NoteOffer {
  verse: string;
  title: string;
}

export interface Snack {
  msg: string;
  /** This notice tells of an undo, so it offers none itself. */
  done?: boolean;
}

export interface UndoStep {
  marks: ReturnType<typeof snapshotMarks>;
  msg: string;
}

export interface ReaderState extends ReaderPlace, ReaderSettings {
  mode: ReaderMode;
  /** Where the switch between the views stands; it moves before the list is built anew. */
  side: ReaderMode;
  /** The stored place and settings have been read, so they may be written. */
  placeRead: boolean;
  panel: Panel | null;

  /** Verses shown on the theme's mark colour. */
  tint: { from: number; to: number } | null;
  /** The verse to bring into view, also again when a panel has closed over it or the view changes. */
  aim: number | null;
  /** Without one, the verse at which the other view was left: it comes into view once. */
  left: number | null;
  /** Grows whenever the list has to start at its top. */
  tops: number;

  links: ChapterRefs;
  original: InterlinearChapter | null;
  originalError: string;
  /** Grows to load the original words again. */
  tries: number;
  notes: ChapterNotes;

  /** The selected verses, in the order in which they were tapped. */
  selection: number[];
  words: WordChoice | null;
  /** A finger is choosing words: the list stands still. */
  dragging: boolean;
  /** Colours go under the text in place of behind it. */
  underline: boolean;
  /** The verse whose flame has just been lit. */
  burst: string | null;
  undo: UndoStep[];
  snack: Snack | null;
  toast: string;

  linked: { from: number; list: CrossRef[]; i: number } | null;
  word: { w: Word; hebrew: boolean; ref: string } | null;
  editor: Editor | null;
  /** The mark whose note is open. */
  openNote: string | null;
  offer: NoteOffer | null;
  finding: boolean;
  /** What the colour wheel is open for. */
  wheel: 'verses' | 'words' | null;
  credit: ChapterCredit | null;
}

export const NOTHING_CHOSEN = { selection: [], words: null, dragging: false };

/** What belongs to one chapter and is loaded with it. */
export const NOTHING_LOADED = { links: {}, original: null, originalError: '', notes: {} };

export const firstState = (): ReaderState => ({
  version: readerPlace.version,
  book: readerPlace.book,
  chapter: readerPlace.chapter,
  size: SIZE.usual,
  font: 'serif',
  refs: true,
  mode: 'text',
  side: 'text',
  placeRead: false,
  panel: null,
  tint: null,
  aim: null,
  left: null,
  tops: 0,
  ...NOTHING_LOADED,
  tries: 0,
  ...NOTHING_CHOSEN,
  underline: false,
  burst: null,
  undo: [],
  snack: null,
  toast: '',
  linked: null,
  word: null,
  editor: null,
  openNote: null,
  offer: null,
  finding: false,
  wheel: null,
  credit: null,
});

export const changes =
  (state: Store<ReaderState>) =>
  (change: Partial<ReaderState>): void =>
    state.set((now) => ({ ...now, ...change }));
