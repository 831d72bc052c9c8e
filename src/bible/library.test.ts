import { expect, test, vi } from 'vitest';
import { createLibrary, formatRef, type Sources } from '#/bible/library';
import { BOOKS } from '#/core/books';

const DAY = 86_400_000;
const JUDE = 64;
const TITUS = 55;

function setUp(
  given: { files?: Record<string, string>; stored?: Record<string, unknown>; browser?: boolean } = {},
) {
  const disk = new Map(Object.entries(given.files ?? {}));
  const stored = new Map(Object.entries(given.stored ?? {}));
  const seen = new Set<string>();
  const asked: string[] = [];
  const world = {
    disk,
    stored,
    asked,
    clock: 100 * DAY,
    offline: false,
    /** Chapters (from 1) that "book" answers leave out. */
    gaps: [] as number[],
    shipped: vi.fn(async (code: string, book: number) => {
      if (code !== 'KJV' || book !== JUDE) throw new Error('not there');
      return JSON.stringify([['one', 'two', '', 'four']]);
    }),
  };
  const sources: Sources = {
    shipped: (code, book) => world.shipped(code, book),
    files: {
      exists: (path) => disk.has(path),
      readText: async (path) => disk.get(path) ?? null,
      readTextSync: (path) => (given.browser && !seen.has(path) ? null : (disk.get(path) ?? null)),
      writeText: async (path, text) => {
        disk.set(path, text);
        seen.add(path);
      },
      remove: async (path) => {
        disk.delete(path);
      },
    },
    kv: {
      getJson: async (key) => stored.get(key) ?? null,
      setJson: async (key, value) => {
        stored.set(key, value);
      },
    },
    async ask(body) {
      asked.push(`${body.action} ${body.code} ${body.book} ${body.chapter ?? ''}`.trim());
      await Promise.resolve();
      if (world.offline) return { error: 'No connection.' };
      const verses = (chapter: unknown) => [`${body.code} ${body.book} ${chapter}`, 'next'];
      if (body.action === 'chapter')
        return { data: { verses: verses(body.chapter), copyright: '(c) server' } };
      const chapters = Array.from({ length: BOOKS[body.book as number]!.chapters }, (_, i) => i + 1)
        .filter((c) => !world.gaps.includes(c))
        .map((c) => ({ c, verses: verses(c) }));
      return { data: { chapters } };
    },
    now: () => world.clock,
  };
  return { library: createLibrary(sources), world };
}

const book = (chapters: unknown) => JSON.stringify({ chapters, copyright: '(c) file' });

test('a shipped book is read once, and again after a failure', async () => {
  const { library, world } = setUp();
  const arrivals = vi.fn();
  library.arrivals.subscribe(arrivals);

  world.shipped.mockRejectedValueOnce(new Error('disk'));
  await expect(library.loadBookAsync('KJV', JUDE)).rejects.toThrow('disk');
  expect(library.loadBook('KJV', JUDE)).toEqual([]);
  expect(library.isReady('KJV', JUDE, 0)).toBe(false);
  const [first, second] = await Promise.all([
    library.loadBookAsync('KJV', JUDE),
    library.loadBookAsync('KJV', JUDE),
  ]);
  expect(first).toBe(second);
  expect(library.loadBook('KJV', JUDE)).toBe(first);
  expect(library.isReady('KJV', JUDE, 0)).toBe(true);
  expect(world.shipped).toHaveBeenCalledTimes(2);
  expect(arrivals).toHaveBeenCalledTimes(1);
  await expect(library.getVersesAsync('BBE', { book: 'Jude', chapter: 1 })).rejects.toThrow('not there');
});

test.each([
  [{ verse: 2 }, 'two'],
  [{ verse: 1, verseEnd: 2 }, 'one two'],
  [{ verse: 2, verseEnd: 9 }, 'two four'],
  [{ verse: 5 }, ''],
  [{}, 'one two four'],
  [{ chapter: 2 }, ''],
  [{ book: 'jude' }, ''],
])('verses of %o', async (part, text) => {
  const { library } = setUp();
  const ref = { book: 'Jude', chapter: 1, ...part };
  expect(await library.getVersesAsync('KJV', ref)).toBe(text);
  await library.loadBookAsync('KJV', JUDE);
  expect(library.getVerses('KJV', ref)).toBe(text);
});

test('a printed reference', () => {
  expect(formatRef({ book: 'John', chapter: 3, verse: 16 })).toBe('John 3:16');
  expect(formatRef({ book: 'John', chapter: 3, verse: 16, verseEnd: 18 })).toBe('John 3:16-18');
});

const entry = (days: number) => ({ verses: ['kept'], copyright: '(c) kept', at: (100 - days) * DAY });
const KEY = `bible-NLT-${JUDE}-0`;
const FILE = `bibles/NLT-${JUDE}.json`;

test.each<[string, Parameters<typeof setUp>[0], boolean, string, string, number]>([
  [
    'the downloaded file first',
    { files: { [FILE]: book([['file']]) }, stored: { [KEY]: entry(1) } },
    false,
    'file',
    '(c) file',
    0,
  ],
  [
    'the file in a browser too',
    { files: { [FILE]: book([['file']]) }, browser: true },
    false,
    'file',
    '(c) file',
    0,
  ],
  ['a kept chapter for 29 days', { stored: { [KEY]: entry(29) } }, false, 'kept', '(c) kept', 0],
  ['then the server', { stored: { [KEY]: entry(31) } }, false, 'NLT 64 1', '(c) server', 1],
  ['an old copy when the server fails', { stored: { [KEY]: entry(31) } }, true, 'kept', '(c) kept', 1],
  ['not a broken file', { files: { [FILE]: '{"chapters":[["fi' } }, false, 'NLT 64 1', '(c) server', 1],
  [
    'not an empty chapter',
    { files: { [FILE]: book([[]]) }, stored: { [KEY]: 'junk' } },
    false,
    'NLT 64 1',
    '(c) server',
    1,
  ],
])('a licensed chapter comes from %s', async (_, given, offline, text, copyright, requests) => {
  const { library, world } = setUp(given);
  world.offline = offline;
  const [verses] = await Promise.all([
    library.ensureChapter('NLT', JUDE, 0),
    library.ensureChapter('NLT', JUDE, 0),
  ]);
  expect(verses[0]).toBe(text);
  expect(library.COPYRIGHT.NLT).toBe(copyright);
  expect(library.isReady('NLT', JUDE, 0)).toBe(true);
  expect(library.getVerses('NLT', { book: 'Jude', chapter: 1, verse: 1 })).toBe(text);
  expect(world.asked).toHaveLength(requests);
});

test('a licensed chapter that nobody has fails, and is asked for again', async () => {
  const { library, world } = setUp();
  world.offline = true;
  await expect(library.ensureChapter('NLT', JUDE, 0)).rejects.toThrow('No connection.');
  expect(await library.getVersesAsync('NLT', { book: 'Jude', chapter: 1 })).toBe('');
  world.offline = false;
  expect(await library.getVersesAsync('NLT', { book: 'Jude', chapter: 1 })).toBe('NLT 64 1 next');
  expect(await library.getVersesAsync('NLT', { book: 'Jude', chapter: 2 })).toBe('');
  expect(world.asked).toHaveLength(3);
});

test('a whole version is downloaded, taken up again after a failure, and removed', async () => {
  const { library, world } = setUp();
  world.gaps = [2];
  const shares: number[] = [];
  const cut = library.downloadVersion('AMP', (share) => {
    shares.push(share);
    if (shares.length === 60) world.offline = true;
  });
  await expect(cut).rejects.toThrow('No connection.');
  expect(library.isDownloaded('AMP')).toBe(false);
  expect(world.disk.size).toBe(60);

  world.offline = false;
  world.asked.length = 0;
  await library.downloadVersion('AMP');
  expect(world.asked.filter((line) => line.startsWith('book'))).toHaveLength(6);
  expect(library.isDownloaded('AMP')).toBe(true);
  const titus = JSON.parse(world.disk.get(`bibles/AMP-${TITUS}.json`)!);
  expect(titus.chapters.map((verses: string[]) => verses[0])).toEqual(['AMP 55 1', 'AMP 55 2', 'AMP 55 3']);
  expect(titus.copyright).toBe('(c) server');

  await library.removeDownload('AMP');
  expect(world.disk.size).toBe(0);
});

test('the automatic download runs once at a time and stops at a failure', async () => {
  const { library, world } = setUp();
  await Promise.all([library.autoDownloadBibles(), library.autoDownloadBibles()]);
  expect(world.disk.size).toBe(3 * 66);
  expect(world.asked).toHaveLength(3 * 66);

  world.disk.delete(`bibles/NKJV-${JUDE}.json`);
  world.disk.delete(FILE);
  world.asked.length = 0;
  world.offline = true;
  await library.autoDownloadBibles();
  expect(world.asked).toEqual([`book NKJV ${JUDE}`]);
});
