import { BOOKS, VERSIONS } from '#/core/books';
import type { Answer } from '#/core/functions';
import type { ScriptureRef } from '#/core/scripture';
import { shared } from '#/core/shared';
import { createStore } from '#/core/store';
import { Spoken } from '#/platform/errors';

/** Verse n stands at n - 1; a verse that the version leaves out is an empty text. */
export type ChapterText = string[];
/** Chapter n stands at n - 1; a chapter of a licensed version that hasn't arrived yet is missing. */
export type BookText = (ChapterText | undefined)[];

/** Where texts come from. Books are numbered from 0; so are chapters, except in requests. */
export interface Sources {
  /** The JSON text of a shipped book; rejects when this build doesn't hold it. */
  shipped(code: string, book: number): Promise<string>;
  files: {
    exists(path: string): boolean;
    readText(path: string): Promise<string | null>;
    readTextSync(path: string): string | null;
    writeText(path: string, text: string): Promise<void>;
    remove(path: string): Promise<void>;
  };
  kv: { getJson(key: string): Promise<unknown>; setJson(key: string, value: unknown): Promise<void> };
  ask(body: Record<string, unknown>, timeout: number): Promise<Answer<unknown>>;
  now(): number;
}

const FRESH = 30 * 86_400_000;
const NOT_LOADED = 'Could not load this chapter.';
const LICENSED = VERSIONS.filter((version) => version.remote).map((version) => version.code);

export const isRemote = (code: string): boolean => LICENSED.includes(code);

export const formatRef = (ref: ScriptureRef): string =>
  `${ref.book} ${ref.chapter}:${ref.verse}${ref.verseEnd ? `-${ref.verseEnd}` : ''}`;

/** The verses of a reference joined by blanks; the whole chapter when it names none. */
export function verseText(
  chapter: ChapterText | undefined,
  ref: Pick<ScriptureRef, 'verse' | 'verseEnd'>,
): string {
  const last = ref.verseEnd ?? ref.verse;
  const verses = chapter?.slice(Math.max(0, (ref.verse ?? 1) - 1), last) ?? [];
  return verses.filter(Boolean).join(' ');
}

const bookOf = (ref: ScriptureRef): number => BOOKS.findIndex((book) => book.name === ref.book);
const fileOf = (code: string, book: number): string => `bibles/${code}-${book}.json`;

type Fields = Record<string, unknown>;
const fields = (value: unknown): Fields => (value && typeof value === 'object' ? (value as Fields) : {});

function versesOf(value: unknown): ChapterText | undefined {
  if (!Array.isArray(value) || value.length === 0) return undefined;
  return value.map((verse) => (typeof verse === 'string' ? verse : ''));
}

export function createLibrary(from: Sources) {
  const memory = new Map<string, BookText>();
  const bookLoads = new Map<string, Promise<BookText>>();
  const chapterLoads = new Map<string, Promise<ChapterText>>();
  /** How often text has arrived: screens that follow it are drawn again. */
  const arrivals = createStore(0);
  const arrived = () => arrivals.set((count) => count + 1);
  /** The copyright line of each licensed version, from whatever last gave text of it. */
  const COPYRIGHT: Record<string, string> = {};
  let downloading = false;

  const keyOf = (code: string, book: number) => `${code}:${book}`;

  function keepCopyright(code: string, line: unknown): void {
    if (typeof line === 'string' && line) COPYRIGHT[code] = line;
  }

  const loadShipped = (code: string, book: number): Promise<BookText> =>
    shared(bookLoads, keyOf(code, book), async () => {
      const text: BookText = JSON.parse(await from.shipped(code, book));
      memory.set(keyOf(code, book), text);
      arrived();
      return text;
    });

  /** Takes a downloaded book into memory, or an empty book to be filled by and by. */
  function shelve(code: string, book: number, text: string | null): BookText {
    const chapters: BookText = new Array(BOOKS[book]?.chapters ?? 0).fill(undefined);
    if (text !== null) {
      try {
        const file = fields(JSON.parse(text));
        const stored = Array.isArray(file.chapters) ? file.chapters : [];
        for (const i of chapters.keys()) chapters[i] = versesOf(stored[i]);
        keepCopyright(code, file.copyright);
      } catch {
        // A damaged file would count as a downloaded book for ever.
        from.files.remove(fileOf(code, book));
      }
    }
    memory.set(keyOf(code, book), chapters);
    return chapters;
  }

  /** A licensed book as the device holds it. Null while its file can only be read with a wait, as in a browser. */
  function licensedNow(code: string, book: number): BookText | null {
    const held = memory.get(keyOf(code, book));
    if (held) return held;
    const path = fileOf(code, book);
    if (!from.files.exists(path)) return shelve(code, book, null);
    const text = from.files.readTextSync(path);
    return text === null ? null : shelve(code, book, text);
  }

  async function loadLicensed(code: string, book: number): Promise<BookText> {
    const now = licensedNow(code, book);
    if (now) return now;
    return shared(bookLoads, keyOf(code, book), async () => {
      const text = await from.files.readText(fileOf(code, book));
      const held = memory.get(keyOf(code, book)) ?? shelve(code, book, text);
      arrived();
      return held;
    });
  }

  async function loadBookAsync(code: string, book: number): Promise<BookText> {
    if (isRemote(code)) return loadLicensed(code, book);
    return memory.get(keyOf(code, book)) ?? loadShipped(code, book);
  }

  /** What is in memory now; starts loading what isn't. */
  function loadBook(code: string, book: number): BookText {
    const held = isRemote(code) ? licensedNow(code, book) : memory.get(keyOf(code, book));
    if (held) return held;
    loadBookAsync(code, book).catch(() => {});
    return [];
  }

  /** Asks the phone's own copy first, then the server; an old copy is better than none. */
  async function fetchChapter(code: string, book: number, chapter: number): Promise<ChapterText> {
    const key = `bible-${code}-${book}-${chapter}`;
    const stored = fields(await from.kv.getJson(key));
    const old = versesOf(stored.verses);
    const takeOld = (verses: ChapterText) => {
      keepCopyright(code, stored.copyright);
      return verses;
    };
    if (old && from.now() - (Number(stored.at) || 0) < FRESH) return takeOld(old);

    const answer = await from.ask({ action: 'chapter', code, book, chapter: chapter + 1 }, 20_000);
    const { verses, copyright } = fields(answer.data);
    const fresh = versesOf(verses);
    if (fresh) {
      keepCopyright(code, copyright);
      from.kv.setJson(key, { verses: fresh, copyright, at: from.now() }).catch(() => {});
      return fresh;
    }
    if (old) return takeOld(old);
    throw new Spoken(answer.error || NOT_LOADED);
  }

  /** Fails when the chapter can't be brought. */
  async function ensureChapter(code: string, book: number, chapter: number): Promise<ChapterText> {
    const held = memory.get(keyOf(code, book))?.[chapter];
    if (held) return held;
    if (!(chapter >= 0 && chapter < (BOOKS[book]?.chapters ?? 0))) throw new Spoken(NOT_LOADED);
    if (!isRemote(code)) return (await loadShipped(code, book))[chapter]!;
    return shared(chapterLoads, `${keyOf(code, book)}:${chapter}`, async () => {
      const verses = (await loadLicensed(code, book))[chapter] ?? (await fetchChapter(code, book, chapter));
      // Looked up again: a download may have put another book there meanwhile.
      memory.get(keyOf(code, book))![chapter] = verses;
      arrived();
      return verses;
    });
  }

  /** For screens: starts loading what they are about to show. */
  function prepare(code: string, book?: number, chapter?: number): void {
    if (book === undefined) return;
    if (!isRemote(code)) loadBookAsync(code, book).catch(() => {});
    else if (chapter !== undefined) ensureChapter(code, book, chapter).catch(() => {});
  }

  function isReady(code: string, book?: number, chapter?: number): boolean {
    if (book === undefined) return true;
    if (isRemote(code) && chapter !== undefined) return Boolean(licensedNow(code, book)?.[chapter]);
    return memory.has(keyOf(code, book));
  }

  function getVerses(code: string, ref: ScriptureRef): string {
    const book = bookOf(ref);
    return book < 0 ? '' : verseText(loadBook(code, book)[ref.chapter - 1], ref);
  }

  /** Never fails for a licensed version; fails when a shipped book can't be read. */
  async function getVersesAsync(code: string, ref: ScriptureRef): Promise<string> {
    const book = bookOf(ref);
    if (book < 0) return '';
    const chapter = isRemote(code)
      ? await ensureChapter(code, book, ref.chapter - 1).catch(() => undefined)
      : (await loadBookAsync(code, book))[ref.chapter - 1];
    return verseText(chapter, ref);
  }

  async function downloadBook(code: string, book: number): Promise<void> {
    const answer = await from.ask({ action: 'book', code, book }, 30_000);
    if (answer.error !== undefined) throw new Spoken(answer.error);
    const { chapters, copyright } = fields(answer.data);
    const text: BookText = new Array(BOOKS[book]!.chapters).fill(undefined);
    for (const entry of Array.isArray(chapters) ? chapters : []) {
      const { c, verses } = fields(entry);
      if (Number(c) - 1 in text) text[Number(c) - 1] = versesOf(verses);
    }
    for (const i of text.keys()) text[i] ??= await ensureChapter(code, book, i);
    keepCopyright(code, copyright);
    await from.files.writeText(
      fileOf(code, book),
      JSON.stringify({ chapters: text, copyright: COPYRIGHT[code] ?? '' }),
    );
    memory.set(keyOf(code, book), text);
  }

  /** Brings a licensed version onto the device, book by book; what is there stays when it fails. */
  async function downloadVersion(code: string, onProgress?: (share: number) => void): Promise<void> {
    for (const book of BOOKS.keys()) {
      if (!from.files.exists(fileOf(code, book))) await downloadBook(code, book);
      onProgress?.((book + 1) / BOOKS.length);
    }
    arrived();
  }

  const isDownloaded = (code: string): boolean =>
    BOOKS.every((_, book) => from.files.exists(fileOf(code, book)));

  async function removeDownload(code: string): Promise<void> {
    await Promise.all(BOOKS.map((_, book) => from.files.remove(fileOf(code, book))));
  }

  /** Background work: never fails; what a failure left out waits for the next run. */
  async function autoDownloadBibles(): Promise<void> {
    if (downloading) return;
    downloading = true;
    try {
      for (const code of LICENSED.filter((version) => !isDownloaded(version))) await downloadVersion(code);
    } catch {
      // What a lost network has left out waits for the next run.
    } finally {
      downloading = false;
    }
  }

  return {
    COPYRIGHT,
    arrivals,
    prepare,
    isReady,
    loadBook,
    loadBookAsync,
    ensureChapter,
    getVerses,
    getVersesAsync,
    downloadVersion,
    isDownloaded,
    removeDownload,
    autoDownloadBibles,
  };
}
