import { bucketUrl, chapterJobs, isByVerse, isRecord } from '#/bible/bucket';
import { kv } from '#/core/kv';
import { shared } from '#/core/shared';
import { createStore } from '#/core/store';
import { type BucketJob, bucketFile, downloadAll } from '#/platform/files';

/** The id's letter tells the language, a small letter behind its number tells words of one spelling apart. */
export type Word = [
  text: string,
  transliteration: string,
  gloss: string,
  strong: string,
  grammar: string,
  lemma?: string,
  meaning?: string,
];
export type LexiconEntry = [lemma: string, transliteration: string, meaning: string, definition: string];
export interface InterlinearChapter {
  /** "he" for Hebrew; anything else is Greek. */
  t: string;
  /** Words in reading order, by verse number. */
  v: Record<string, Word[]>;
}
export interface Progress {
  done: number;
  total: number;
  complete: boolean;
}

const DONE_KEY = 'il_all_v1';
const LAST_HEBREW = 90;
const LAST_GREEK = 60;

const fileJob = (path: string, check: (value: unknown) => boolean): BucketJob => ({
  url: bucketUrl(path),
  path,
  check,
});
const chapterJob = (book: number, chapter: number): BucketJob =>
  fileJob(`il/${book}/${chapter}.json`, (value) => isRecord(value) && isByVerse(value.v));
const lexiconJob = (shard: string): BucketJob => ({
  ...fileJob(`il/lex/${shard}.json`, isRecord),
  optional: true,
});

const loaded = new Map<string, Promise<unknown>>();

/** Kept in memory once read; a failure is passed on and forgotten. */
const load = <Value>({ url, path, check }: BucketJob): Promise<Value> =>
  shared(loaded, path, async () => {
    const value = await bucketFile(url, path, check);
    if (value === null) throw new Error('HTTP 404');
    return value;
  }) as Promise<Value>;

/** The words of a chapter, counted from 0. */
export const loadInterlinear = (book: number, chapter: number): Promise<InterlinearChapter> =>
  load(chapterJob(book, chapter + 1));

const withoutLetter = (id: string): string => id.replace(/[A-Za-z]$/, '');

export async function lookupStrong(id: string): Promise<LexiconEntry | null> {
  const [, language, number] = /^([HG])(\d+)/.exec(id) ?? [];
  if (!language) return null;
  const shard = await load<Record<string, LexiconEntry>>(
    lexiconJob(`${language}${Math.floor(Number(number) / 100)}`),
  );
  return shard[id] ?? shard[withoutLetter(id)] ?? null;
}

/** Numbers from H9001 on stand for prefixes and endings: grammar, which Strong's dictionary doesn't hold. */
const isGrammar = (id: string): boolean => /^H9\d{3}/.test(id);

export const strongLabel = (id: string): string =>
  id && !isGrammar(id) ? (id.startsWith('H') ? 'H' : 'G') + withoutLetter(id.slice(1)) : '';

const progress = createStore<Progress>({ done: 0, total: 0, complete: false });

/** Tells the progress at once and on every change, until the answer is called. */
export function onInterlinearProgress(listener: (progress: Progress) => void): () => void {
  listener({ ...progress.get() });
  return progress.subscribe((now) => listener({ ...now }));
}

const shards = (language: string, last: number): BucketJob[] =>
  Array.from({ length: last + 1 }, (_, i) => lexiconJob(`${language}${i}`));

let running = false;

/** Background work: brings all words and the lexicon onto the device, never fails. */
export async function downloadAllInterlinear(): Promise<void> {
  if (running) return;
  running = true;
  try {
    if ((await kv.getText(DONE_KEY)) === '1') {
      progress.set({ done: 1, total: 1, complete: true });
      return;
    }
    const jobs = [...chapterJobs(chapterJob), ...shards('H', LAST_HEBREW), ...shards('G', LAST_GREEK)];
    const total = jobs.length;
    let told = 0;
    let taken = 0;
    progress.set({ done: 0, total, complete: false });
    const complete = await downloadAll(jobs, {
      retries: 4,
      pauseMs: 1500,
      onProgress(done) {
        taken = done;
        if (done < told + 10) return;
        told = done;
        progress.set({ done, total, complete: false });
      },
    });
    if (complete) await kv.setText(DONE_KEY, '1');
    progress.set({ done: complete ? total : taken, total, complete });
  } catch {
    // What is still missing is fetched by the next run.
  } finally {
    running = false;
  }
}
