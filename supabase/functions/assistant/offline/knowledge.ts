import * as v from 'valibot';
import type { Context } from '../../_shared/serve.ts';
import { stem, wordsOf } from './words.ts';

const Knowledge = v.object({
  /** The code of the Bible version. */
  version: v.string(),
  /** Book names, and the verses of each chapter. */
  books: v.array(v.tuple([v.string(), v.array(v.array(v.string()))])),
  help: v.array(v.tuple([v.string(), v.string()])),
  devotions: v.array(v.object({ title: v.string(), scripture: v.string(), text: v.string() })),
});
export type Knowledge = v.InferOutput<typeof Knowledge>;

export interface Verse {
  book: number;
  chapter: number;
  verse: number;
  text: string;
  words: string[];
}

export interface Library extends Knowledge {
  verses: Verse[];
  /** In which verses a word stands, by their places in `verses`. */
  index: Map<string, number[]>;
}

export function libraryOf(knowledge: Knowledge): Library {
  const verses: Verse[] = [];
  const index = new Map<string, number[]>();
  knowledge.books.forEach(([, chapters], book) => {
    chapters.forEach((chapter, c) => {
      chapter.forEach((text, i) => {
        if (!text) return;
        const words = [...new Set(wordsOf(text).map(stem))];
        for (const word of words) {
          const places = index.get(word);
          if (places) places.push(verses.length);
          else index.set(word, [verses.length]);
        }
        verses.push({ book, chapter: c + 1, verse: i + 1, text, words });
      });
    });
  });
  return { ...knowledge, verses, index };
}

let loading: Promise<Library> | undefined;

/** What the offline assistant looks things up in: a file that the church's tools lay into the public bucket. */
export function library(context: Context): Promise<Library> {
  loading ??= (async () => {
    const base = context.setting('SUPABASE_URL');
    const response = await context.fetch(`${base}/storage/v1/object/public/bibles/offline/knowledge.json`);
    if (!response.ok) throw new Error(`The offline assistant has nothing to read (${response.status})`);
    return libraryOf(v.parse(Knowledge, await response.json()));
  })();
  loading.catch(() => {
    loading = undefined;
  });
  return loading;
}
