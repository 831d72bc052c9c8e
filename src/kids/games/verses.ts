const WEEK = 604_800_000;

/** In the wording of the King James Version. The place of a verse is part of its star's key. */
export const VERSES: readonly { text: string; ref: string }[] = [
  { text: 'God is love.', ref: '1 John 4:8' },
  { text: 'The LORD is my shepherd; I shall not want.', ref: 'Psalm 23:1' },
  { text: 'Be ye kind one to another.', ref: 'Ephesians 4:32' },
  { text: 'Thy word is a lamp unto my feet.', ref: 'Psalm 119:105' },
  { text: 'In the beginning God created the heaven and the earth.', ref: 'Genesis 1:1' },
  { text: 'Trust in the LORD with all thine heart.', ref: 'Proverbs 3:5' },
  { text: 'Rejoice in the Lord alway.', ref: 'Philippians 4:4' },
  { text: 'O give thanks unto the LORD, for he is good.', ref: 'Psalm 107:1' },
  { text: 'We love him, because he first loved us.', ref: '1 John 4:19' },
  { text: 'Be strong and of a good courage.', ref: 'Joshua 1:9' },
  { text: 'Children, obey your parents in the Lord.', ref: 'Ephesians 6:1' },
  { text: 'I can do all things through Christ which strengtheneth me.', ref: 'Philippians 4:13' },
];

/** The place of this week's verse: the next one begins on Thursday at 0:00 UTC, everywhere at once. */
export const weekVerse = (now = Date.now()): number => Math.floor(now / WEEK) % VERSES.length;
