import { chaptersIn, readByBook, readIn, type StreakRecord, TOTAL_CHAPTERS } from '#/bible/streak/record';
import { BOOKS } from '#/core/books';
import type { IconName } from '#/core/Icon';

export type Tier = 'bronze' | 'silver' | 'gold' | 'royal';

interface Medal {
  id: string;
  title: string;
  tier: Tier;
  icon: IconName;
  /** Shown when it is earned. */
  verse: string;
}

type Test = (record: StreakRecord) => boolean;

export type MedalDef =
  | (Medal & { kind: 'streak'; days: number })
  | (Medal & { kind: 'word'; test: Test; prog?(record: StreakRecord): [done: number, needed: number] })
  | (Medal & { kind: 'way'; test: Test; hint: string });

const streak = (days: number, title: string, tier: Tier, icon: IconName, verse: string): MedalDef => ({
  id: `s${days}`,
  kind: 'streak',
  days,
  title,
  tier,
  icon,
  verse,
});

type Progress = (record: StreakRecord) => [done: number, needed: number];

const word = (
  id: string,
  title: string,
  tier: Tier,
  icon: IconName,
  verse: string,
  prog: Progress,
): MedalDef => ({
  id,
  kind: 'word',
  title,
  tier,
  icon,
  verse,
  prog,
  test: (record) => {
    const [done, needed] = prog(record);
    return done >= needed;
  },
});

const way = (
  id: string,
  title: string,
  tier: Tier,
  icon: IconName,
  verse: string,
  hint: string,
  test: Test,
): MedalDef => ({ id, kind: 'way', title, tier, icon, verse, hint, test });

const chapters =
  (needed: number): Progress =>
  ({ read }) => [Object.keys(read).length, needed];
const books =
  (first: number, last = first): Progress =>
  (record) => [readIn(record, first, last), chaptersIn(first, last)];

const anyBookDone: Test = (record) => readByBook(record).some((done, book) => done === BOOKS[book]!.chapters);

/** In the order in which they are earned and shown. */
export const MEDALS: readonly MedalDef[] = [
  streak(3, 'Three-fold cord', 'bronze', 'flame', 'Ecclesiastes 4:12'),
  streak(7, 'A full week', 'bronze', 'flame', 'Genesis 2:2'),
  streak(14, 'Two weeks rooted', 'silver', 'leaf', 'Psalm 1:3'),
  streak(21, 'Habit formed', 'silver', 'leaf', 'Joshua 1:8'),
  streak(40, 'Forty days', 'gold', 'trail-sign', 'Matthew 4:2'),
  streak(50, 'Pentecost', 'gold', 'bonfire', 'Acts 2:1'),
  streak(100, 'Hundredfold', 'gold', 'sunny', 'Matthew 13:8'),
  streak(180, 'Half a year in the Word', 'royal', 'diamond', 'Psalm 119:105'),
  streak(365, 'A year of His Word', 'royal', 'trophy', 'Lamentations 3:23'),
  word('first', 'First chapter', 'bronze', 'book', 'John 1:1', chapters(1)),
  {
    id: 'book1',
    kind: 'word',
    title: 'Finished a book',
    tier: 'bronze',
    icon: 'bookmark',
    verse: '2 Timothy 4:7',
    test: anyBookDone,
  },
  word('c50', '50 chapters', 'silver', 'albums', 'Psalm 119:11', chapters(50)),
  word('gospels', 'The four Gospels', 'gold', 'heart', 'John 20:31', books(39, 42)),
  word('psalms', 'All 150 Psalms', 'gold', 'musical-notes', 'Psalm 150:6', books(18)),
  word('proverbs', 'Book of wisdom', 'silver', 'bulb', 'Proverbs 9:10', books(19)),
  word('nt', 'New Testament', 'royal', 'ribbon', 'Hebrews 4:12', books(39, 65)),
  word('ot', 'Old Testament', 'royal', 'ribbon', 'Isaiah 40:8', books(0, 38)),
  word('bible', 'The whole Bible', 'royal', 'trophy', 'Revelation 22:21', chapters(TOTAL_CHAPTERS)),
  way('dawn', 'Early riser', 'silver', 'partly-sunny', 'Mark 1:35', 'Read before 6 a.m.', ({ flags }) =>
    Boolean(flags.dawn),
  ),
  way('night', 'Night watch', 'silver', 'moon', 'Psalm 63:6', 'Read after 10 p.m.', ({ flags }) =>
    Boolean(flags.night),
  ),
  way('deep', 'Deep dive', 'silver', 'water', 'Acts 17:11', '10 chapters in one day', ({ days }) =>
    Object.values(days).some(({ ch }) => ch >= 10),
  ),
  way(
    'comeback',
    'New mercies',
    'bronze',
    'refresh',
    'Lamentations 3:22-23',
    'Come back after a break',
    ({ flags }) => Boolean(flags.comeback),
  ),
];
