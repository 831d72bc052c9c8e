import { bucketUrl, chapterJobs, isByVerse } from '#/bible/bucket';
import { BOOKS } from '#/core/books';
import { kv } from '#/core/kv';
import { shared } from '#/core/shared';
import { type BucketJob, bucketFile, downloadAll } from '#/platform/files';

/** Book from 0, chapter and verse from 1, and the last verse of a range. */
export type CrossRef = [book: number, chapter: number, verse: number, verseEnd?: number | null];
/** By verse number; verses without links are left out. */
export type ChapterRefs = Record<string, CrossRef[]>;

const DONE_KEY = 'xref_all_v2';

const SHORT = (
  'Gen,Exod,Lev,Num,Deut,Josh,Judg,Ruth,1 Sam,2 Sam,1 Kgs,2 Kgs,1 Chr,2 Chr,Ezra,Neh,Esth,Job,Ps,Prov,Eccl,Song,' +
  'Isa,Jer,Lam,Ezek,Dan,Hos,Joel,Amos,Obad,Jonah,Mic,Nah,Hab,Zeph,Hag,Zech,Mal,' +
  'Matt,Mark,Luke,John,Acts,Rom,1 Cor,2 Cor,Gal,Eph,Phil,Col,1 Thess,2 Thess,1 Tim,2 Tim,Titus,Phlm,Heb,Jas,' +
  '1 Pet,2 Pet,1 John,2 John,3 John,Jude,Rev'
).split(',');

const placeOf = ([, chapter, verse, verseEnd]: CrossRef): string =>
  `${chapter}:${verse}${verseEnd ? `–${verseEnd}` : ''}`;

export const shortName = (book: number): string => SHORT[book]!;
export const shortRef = (ref: CrossRef): string => `${SHORT[ref[0]]} ${placeOf(ref)}`;
export const longRef = (ref: CrossRef): string => `${BOOKS[ref[0]]?.name} ${placeOf(ref)}`;

const jobOf = (book: number, chapter: number): BucketJob => ({
  url: bucketUrl(`xref2/${book}/${chapter}.json`),
  path: `xr2/${book}/${chapter}.json`,
  check: isByVerse,
  mayBeAbsent: true,
});

const loaded = new Map<string, Promise<ChapterRefs>>();

/** The links of a chapter (counted from 0). Never fails: what can't be had is empty, and asked for again next time. */
export function loadXref(book: number, chapter: number): Promise<ChapterRefs> {
  const { url, path, check } = jobOf(book, chapter + 1);
  return shared(loaded, path, async () => ((await bucketFile(url, path, check)) ?? {}) as ChapterRefs).catch(
    () => ({}),
  );
}

let running = false;

/** Background work: brings all links onto the device, never fails. */
export async function downloadAllXref(): Promise<void> {
  if (running) return;
  running = true;
  try {
    if ((await kv.getText(DONE_KEY)) === '1') return;
    if (await downloadAll(chapterJobs(jobOf))) await kv.setText(DONE_KEY, '1');
  } catch {
    // What is still missing is fetched by the next run.
  } finally {
    running = false;
  }
}
