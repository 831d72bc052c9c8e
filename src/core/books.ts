export type Version = { code: string; name: string; remote?: true };
export type Book = { name: string; chapters: number };

/** In the order of every list on screen. `remote` marks the licensed versions, which come from the backend. */
export const VERSIONS: readonly Version[] = [
  { code: 'KJV', name: 'King James Version' },
  { code: 'NKJV', name: 'New King James Version', remote: true },
  { code: 'NLT', name: 'New Living Translation', remote: true },
  { code: 'AMP', name: 'Amplified Bible', remote: true },
  { code: 'BSB', name: 'Berean Standard Bible' },
  { code: 'NHEB', name: 'New Heart English Bible' },
  { code: 'ASV', name: 'American Standard Version' },
  { code: 'BBE', name: 'Bible in Basic English' },
  { code: 'YLT', name: "Young's Literal Translation" },
];

const names = (list: string): Book[] =>
  list.split(', ').map((entry) => {
    const at = entry.lastIndexOf(' ');
    return { name: entry.slice(0, at), chapters: Number(entry.slice(at + 1)) };
  });

/** A book's position here is its number everywhere in the app and in stored data: 0-38 Old Testament, 39-65 New. */
export const BOOKS: readonly Book[] = names(
  'Genesis 50, Exodus 40, Leviticus 27, Numbers 36, Deuteronomy 34, Joshua 24, Judges 21, Ruth 4, ' +
    '1 Samuel 31, 2 Samuel 24, 1 Kings 22, 2 Kings 25, 1 Chronicles 29, 2 Chronicles 36, Ezra 10, ' +
    'Nehemiah 13, Esther 10, Job 42, Psalms 150, Proverbs 31, Ecclesiastes 12, Song of Solomon 8, Isaiah 66, ' +
    'Jeremiah 52, Lamentations 5, Ezekiel 48, Daniel 12, Hosea 14, Joel 3, Amos 9, Obadiah 1, Jonah 4, Micah 7, ' +
    'Nahum 3, Habakkuk 3, Zephaniah 3, Haggai 2, Zechariah 14, Malachi 4, ' +
    'Matthew 28, Mark 16, Luke 24, John 21, Acts 28, Romans 16, 1 Corinthians 16, 2 Corinthians 13, Galatians 6, ' +
    'Ephesians 6, Philippians 4, Colossians 4, 1 Thessalonians 5, 2 Thessalonians 3, 1 Timothy 6, 2 Timothy 4, ' +
    'Titus 3, Philemon 1, Hebrews 13, James 5, 1 Peter 5, 2 Peter 3, 1 John 5, 2 John 1, 3 John 1, Jude 1, ' +
    'Revelation 22',
);

/** Books from here on are the New Testament. */
export const FIRST_NEW = 39;
