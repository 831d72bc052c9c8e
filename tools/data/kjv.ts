import { readFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { type BookText, tidy } from './canon.ts';

const FILE = createRequire(import.meta.url).resolve('kjv/json/verses-1769.json');

/** The one version that comes with the packages: it is there before anything has been downloaded. */
export function kjv(): BookText[] {
  const books = new Map<string, BookText>();
  const verses: Record<string, string> = JSON.parse(readFileSync(FILE, 'utf8'));
  for (const [place, verse] of Object.entries(verses)) {
    const [, name = '', chapter] = /^(.+) (\d+):/.exec(place) ?? [];
    const book = books.get(name) ?? [];
    books.set(name, book);
    const at = Number(chapter) - 1;
    book[at] ??= [];
    // A "#" opens a paragraph, brackets hold words that the translators added.
    book[at].push(tidy(verse.replace(/^# |[[\]]/g, '')));
  }
  return [...books.values()];
}
