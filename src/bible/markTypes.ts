/** A colour on chosen words: UTF-16 offsets into the verse's text, the end excluded. */
export interface MarkSpan {
  s: number;
  e: number;
  color: string;
  style: MarkStyle;
}

/** The form of earlier builds: indexes of the first and last word. */
export interface OldSpan {
  a: number;
  b: number;
  color: string;
  style: MarkStyle;
}

export type MarkStyle = 'fill' | 'line';

/** When the tag and the note were last written or removed: later changes of the verse may know nothing of them. */
interface WordTimes {
  titleAt?: number;
  noteAt?: number;
}

export interface LiveMark extends WordTimes {
  color?: string;
  style?: MarkStyle;
  /** The verse is bookmarked. */
  mark?: boolean;
  fire?: boolean;
  title?: string;
  note?: string;
  /** Last verse of the range that the tag or note was written for. */
  to?: number;
  spans?: (MarkSpan | OldSpan)[];
  at: number;
}

/** All marks of the verse were removed; kept so that the removal reaches other phones. */
export interface Tombstone extends WordTimes {
  del: true;
  at: number;
}

export type VerseMark = LiveMark | Tombstone;

/** From "book:chapter:verse" (book and chapter from 0, verse from 1) to what stands on that verse. */
export type Marks = Record<string, VerseMark>;

export interface MarkColour {
  key: string;
  name: string;
  ink: string;
  light: string;
  dark: string;
}

export const markKey = (book: number, chapter: number, verse: number): string =>
  `${book}:${chapter}:${verse}`;
