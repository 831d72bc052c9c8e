import { createContext, useContext } from 'react';
import type { Marks } from '#/bible/markTypes';
import type { GoTo } from '#/core/navigation';
import type { ThemeName } from '#/core/theme';

export type ReaderMode = 'text' | 'orig';
export type Panel = 'versions' | 'about' | 'book' | 'search' | 'saved' | 'notes' | 'size' | 'streak';

/** Where the reader stands; book and chapter count from 0. */
export interface ReaderPlace {
  version: string;
  book: number;
  chapter: number;
}

export interface ReaderSettings {
  size: number;
  font: 'serif' | 'sans';
  refs: boolean;
}

/** The first and last chosen word of verse `n`, counted from 0. */
export interface WordChoice {
  n: number;
  start: number;
  end: number;
}

export interface CitingNote {
  id: string;
  title: string;
  folder?: string;
  updatedAt?: number;
  locked?: boolean;
}

/**
 * What the reader shares with its views, bars and sheets. The screen builds it anew whenever a value changes; the
 * operations stay the same functions, so that rows can be memoised on them.
 */
export interface Reader extends ReaderPlace, ReaderSettings {
  goTo: GoTo;
  theme: ThemeName;
  /** Gold in the dark theme, amber in the light one. */
  accent: string;
  mode: ReaderMode;
  panel: Panel | null;
  /** Texts of the chapter; verse n stands at n - 1. */
  verses: string[];
  marks: Marks;
  /** Selected verses in the order tapped. */
  selection: number[];
  words: WordChoice | null;
  underline: boolean;
  /** Notes that cite this chapter, by verse; 0 is the whole chapter. */
  notes: Record<string, CitingNote[]>;
  /** Those that cite a selected verse or the whole chapter, each once. */
  selectionNotes: CitingNote[];

  setPanel(panel: Panel | null): void;
  setVersion(version: string): void;
  setMode(mode: ReaderMode): void;
  setSettings(change: Partial<ReaderSettings>): void;
  setSelection(verses: number[]): void;
  setWords(words: WordChoice | null): void;
  setUnderline(on: boolean): void;
  /** Opens a place; with a verse it is tinted and brought into view. */
  open(book: number, chapter: number, verse?: number): void;
  bringIntoView(verse: number): void;
  rereadNotes(): void;

  /** Marking: each change can be undone. A missing colour removes. */
  paint(colour?: string): void;
  paintWords(colour?: string): void;
  setFire(): void;
  bookmark(): void;
  startEdit(kind: 'title' | 'note', verse?: number): void;
  openWheel(): void;
  /** Text, reference and sorted numbers of the selected verses. */
  selText(): { body: string; ref: string; nums: number[] };
  wordsText(): string;

  /** Hand-offs to the rest of the phone and the app. */
  copy(): void;
  share(): void;
  copyWords(): void;
  shareWords(): void;
  toNotebook(): void;
  offerChapter(): void;
  askAI(): void;
}

export const ReaderContext = createContext<Reader | null>(null);

export function useReader(): Reader {
  const reader = useContext(ReaderContext);
  if (!reader) throw new Error('Only inside the reader.');
  return reader;
}
