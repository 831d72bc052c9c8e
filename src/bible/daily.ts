/** Book and chapter counted from 0, the verse from 1. */
export type DailyVerse = readonly [book: number, chapter: number, verse: number];

export const DAILY_VERSES: readonly DailyVerse[] = [
  [5, 0, 9], // Joshua 1:9
  [18, 22, 1], // Psalm 23:1
  [44, 7, 28], // Romans 8:28
  [42, 2, 16], // John 3:16
  [18, 45, 10], // Psalm 46:10
  [49, 3, 13], // Philippians 4:13
  [39, 10, 28], // Matthew 11:28
  [19, 2, 5], // Proverbs 3:5
  [46, 4, 17], // 2 Corinthians 5:17
  [47, 4, 22], // Galatians 5:22
  [22, 39, 31], // Isaiah 40:31
  [48, 1, 8], // Ephesians 2:8
  [42, 13, 6], // John 14:6
  [23, 28, 11], // Jeremiah 29:11
  [59, 4, 7], // 1 Peter 5:7
  [57, 10, 1], // Hebrews 11:1
  [18, 118, 105], // Psalm 119:105
  [39, 5, 33], // Matthew 6:33
  [61, 3, 19], // 1 John 4:19
  [32, 5, 8], // Micah 6:8
  [44, 11, 2], // Romans 12:2
  [54, 0, 7], // 2 Timothy 1:7
  [24, 2, 22], // Lamentations 3:22
  [58, 0, 5], // James 1:5
  [45, 12, 13], // 1 Corinthians 13:13
  [42, 7, 12], // John 8:12
  [22, 40, 10], // Isaiah 41:10
  [50, 2, 23], // Colossians 3:23
  [51, 4, 18], // 1 Thessalonians 5:18
  [65, 20, 4], // Revelation 21:4
];

/** 1 on 1 January, whatever the clocks did since. */
const dayOfYear = (day: Date): number =>
  (Date.UTC(day.getFullYear(), day.getMonth(), day.getDate()) - Date.UTC(day.getFullYear(), 0, 0)) /
  86_400_000;

export const verseOfDay = (now: Date): DailyVerse => DAILY_VERSES[dayOfYear(now) % DAILY_VERSES.length]!;
