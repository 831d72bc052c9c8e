import * as v from 'valibot';
import { json, Refused } from '../_shared/answers.ts';
import { limit } from '../_shared/limit.ts';
import { inParallel } from '../_shared/parallel.ts';
import { body, type Context, type Handler } from '../_shared/serve.ts';
import { CANON } from './canon.ts';
import { providerOf } from './provider.ts';
import { sampleChapter } from './sample.ts';

const NAMES = {
  NKJV: 'New King James Version',
  NLT: 'New Living Translation',
  AMP: 'Amplified Bible',
};
type Code = keyof typeof NAMES;

const code = v.picklist(Object.keys(NAMES) as Code[]);
const book = v.pipe(v.number(), v.integer(), v.minValue(0), v.maxValue(65));
const Asked = v.pipe(
  v.variant('action', [
    v.object({
      action: v.literal('chapter'),
      code,
      book,
      chapter: v.pipe(v.number(), v.integer(), v.minValue(1)),
    }),
    v.object({ action: v.literal('book'), code, book }),
  ]),
  // This check also runs when a number above was out of bounds, so the book may be unknown.
  v.check((asked) => asked.action === 'book' || asked.chapter <= (CANON[asked.book]?.verses.length ?? 0)),
);

// Texts of a provider have to be fetched anew after this time; the church's own never grow old.
const MONTH = 30 * 24 * 60 * 60 * 1000;
// A book of many chapters may come in part: the phone asks for the rest one by one.
const BOOK_MS = 18_000;

// Every phone fetches three versions once, chapter by chapter at worst, and a whole church shares one network.
const guard = limit(6000, 600);

/** The chapters that can be had, by number. Each is fetched from the provider once for all phones. */
async function read(asked: { code: Code; book: number }, wanted: number[], context: Context) {
  const { code, book } = asked;
  const [rows, version] = await Promise.all([
    context.db
      .from('bible_chapters')
      .select('chapter, verses, fetched_at')
      .match({ code, book })
      .in('chapter', wanted),
    context.db.from('bible_versions').select('copyright').eq('code', code).maybeSingle(),
  ]);
  if (rows.error) throw rows.error;
  if (version.error) throw version.error;
  let copyright: string = version.data?.copyright ?? '';
  const chapters = new Map<number, string[]>();
  const old = new Set<number>();
  for (const row of rows.data) {
    chapters.set(row.chapter, row.verses);
    if (row.fetched_at && Date.parse(row.fetched_at) < Date.now() - MONTH) old.add(row.chapter);
  }

  const fetchChapter = providerOf(code, context);
  const missing = wanted.filter((chapter) => !chapters.has(chapter) || old.has(chapter));
  if (fetchChapter && missing.length > 0) {
    const until = Date.now() + BOOK_MS;
    const fresh: object[] = [];
    await inParallel(missing, 8, async (chapter) => {
      if (Date.now() > until) return;
      try {
        const found = await fetchChapter(book, chapter);
        chapters.set(chapter, found.verses);
        copyright = found.copyright || copyright;
        fresh.push({ code, book, chapter, verses: found.verses, fetched_at: new Date().toISOString() });
      } catch (error) {
        // After a failure the stored chapters still serve.
        console.error(error);
      }
    });
    if (fresh.length > 0) {
      const kept = await context.db.from('bible_versions').upsert({ code, copyright });
      const stored = kept.error ?? (await context.db.from('bible_chapters').upsert(fresh)).error;
      if (stored) console.error(stored);
    }
  } else if (chapters.size === 0 && context.setting('SAMPLE_BIBLE')) {
    for (const chapter of wanted) chapters.set(chapter, sampleChapter(NAMES[code], book, chapter));
    copyright = `Sample text, not the ${NAMES[code]}.`;
  }
  return { chapters, copyright: copyright || undefined };
}

/** Chapters and whole books of the licensed versions, for every phone, signed in or not. */
export const bible: Handler = async (request, context) => {
  guard(context.address);
  const asked = await body(request, Asked, 1000);
  const wanted =
    asked.action === 'chapter' ? [asked.chapter] : CANON[asked.book]!.verses.map((_, at) => at + 1);
  const { chapters, copyright } = await read(asked, wanted, context);
  if (chapters.size === 0) throw new Refused(`The ${NAMES[asked.code]} can’t be read right now.`, 503);
  if (asked.action === 'chapter') return json({ verses: chapters.get(asked.chapter), copyright });
  return json({
    chapters: [...chapters].sort(([a], [b]) => a - b).map(([c, verses]) => ({ c, verses })),
    copyright,
  });
};
