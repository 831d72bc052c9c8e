import { countLine } from '#/church/board/page/notes';
import { BOARD, type Point } from '#/church/board/page/places';
import type { BoardMessage, BoardNote } from '#/church/board/page/protocol';

declare global {
  interface Window {
    ReactNativeWebView?: { postMessage(text: string): void };
  }
}

export const byId = <Element extends HTMLElement = HTMLElement>(id: string): Element =>
  document.getElementById(id) as Element;

export function tell(message: BoardMessage): void {
  try {
    window.ReactNativeWebView?.postMessage(JSON.stringify(message));
  } catch {
    // Without the app around the page there is nobody to tell.
  }
}

export const say = (text: string): void => {
  byId('hint').textContent = text;
};

/** A sheet is open: what helps to walk goes away. */
export const busy = (on: boolean): void => void document.body.classList.toggle('busy', on);

const onItsSide = matchMedia('(max-height: 480px) and (min-width: 640px)');
/** Where to look so that a note stands clear of the open sheet, which lies `under` it or beside it. */
export const clearOf = ({ x, y }: { x: number; y: number }, under: number): Point =>
  onItsSide.matches ? { x: x + 0.6, y, z: BOARD.z } : { x, y: y - under, z: BOARD.z };

/** Longer than a double tap, and than a sheet is on its way. */
const RISES = 500;

export function slide(sheet: HTMLElement, open: boolean): void {
  sheet.classList.toggle('open', open);
  sheet.inert = !open;
  if (!open) return;
  // The tap on a paper, and the second half of a double one, would press what has come under the finger.
  sheet.style.pointerEvents = 'none';
  setTimeout(() => sheet.style.removeProperty('pointer-events'), RISES);
}

export const count = (notes: BoardNote[]): void => {
  byId('count').textContent = countLine(notes);
};

const STEPS = ['Take a paper', 'Choose a space', 'Write', 'Pin it'];

/** Steps before the marked one are done; after the last the list goes. 0 marks none. */
export function mark(step: number): void {
  const list = byId('steps');
  list.classList.toggle('done', step > STEPS.length);
  list.replaceChildren(
    ...STEPS.map((words, i) => {
      const item = document.createElement('li');
      const number = document.createElement('b');
      const past = i + 1 < step;
      number.textContent = past ? '✓' : String(i + 1);
      item.className = past ? 'past' : i + 1 === step ? 'now' : '';
      item.append(number, words);
      return item;
    }),
  );
}
