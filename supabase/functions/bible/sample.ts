import { CANON } from './canon.ts';

const WORDS = [
  'This is sample text, not the {name}. Verse {verse} of the licensed text stands here once the church has added it.',
  'Verse {verse} is a sample too, and a short one.',
  'Sample words in place of verse {verse}, so that reading, marking and sharing can be tried out on this machine.',
  'Still a sample: verse {verse}.',
  'Nobody wrote these words long ago; verse {verse} only holds a place and is as long as many verses are, with a pause or two, so that the page looks like a page.',
];

/** Placeholder verses, as many as the chapter really has, that say what they are. */
export const sampleChapter = (name: string, book: number, chapter: number): string[] =>
  Array.from({ length: CANON[book]!.verses[chapter - 1]! }, (_, at) =>
    WORDS[at % WORDS.length]!.replace('{name}', name).replace('{verse}', String(at + 1)),
  );
