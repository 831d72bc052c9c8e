import { useEffect } from 'react';
import { shipped } from '#/bible/data';
import { createLibrary, isRemote } from '#/bible/library';
import { callFunction } from '#/core/functions';
import { kv } from '#/core/kv';
import { files } from '#/platform/files';
import { readShipped } from '#/platform/shipped';

export { formatRef } from '#/bible/library';

/** False for a version whose text this build was made without. */
export const isInBuild = (code: string): boolean => isRemote(code) || shipped[code] !== undefined;
export const notInBuild = (code: string): string =>
  `${code} is not available in this build. Choose another version.`;

const library = createLibrary({
  async shipped(code, book) {
    const asset = shipped[code]?.()[book];
    if (asset === undefined) throw new Error(`${code} is not available in this build`);
    return readShipped(asset);
  },
  files,
  kv,
  ask: (body, timeout) => callFunction('bible', body, timeout),
  now: Date.now,
});

export const {
  COPYRIGHT,
  loadBook,
  loadBookAsync,
  ensureChapter,
  getVerses,
  getVersesAsync,
  downloadVersion,
  isDownloaded,
  removeDownload,
  autoDownloadBibles,
} = library;

const AGAIN = 10_000;

/**
 * Loads what a screen shows, and says whether its text is there. The screen is drawn again when that changes; without
 * a book, whenever any text arrives.
 */
export function useBible(code: string, book?: number, chapter?: number): boolean {
  // A search brings 66 books into memory: the reader behind it must not be drawn for each.
  const followed = library.arrivals.use((count) =>
    book === undefined ? count : library.isReady(code, book, chapter),
  );
  const ready = book === undefined || Boolean(followed);
  useEffect(() => {
    if (ready) return;
    const ask = () => library.prepare(code, book, chapter);
    ask();
    // A licensed chapter has its "Try again". In a browser the file of any other version may fail to come, too.
    if (isRemote(code)) return;
    const timer = setInterval(ask, AGAIN);
    return () => clearInterval(timer);
  }, [code, book, chapter, ready]);
  return ready;
}
