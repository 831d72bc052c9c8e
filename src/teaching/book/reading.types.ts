import type { BookPart, BookProgress, BuiltinBook } from '#/teaching/book/book';
import type { Listen } from '#/teaching/book/listen';
import type { PageLook } from '#/teaching/book/looks';

export interface ReadingProps {
  book: BuiltinBook;
  parts: readonly BookPart[];
  ch: number;
  look: PageLook;
  /** How far down the page opens. */
  startY: number;
  /** Where the voice had come while nobody looked: the page opens there. */
  startBlock?: number;
  listen: Listen;
  onBack(): void;
  onContents(): void;
  onStyle(): void;
  onGo(part: number): void;
  onSave(progress: BookProgress): void;
}
