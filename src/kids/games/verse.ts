import { VERSES } from '#/kids/games/verses';
import { type Chance, shuffle } from '#/kids/kit/shuffle';

export interface Verse {
  /** The verse's place in the table of verses. */
  index: number;
  mode: 'learn' | 'play' | 'done';
  /** Places of the words in the order of their tiles. */
  order: readonly number[];
  placed: readonly number[];
}

export const wordsOf = (index: number): string[] => VERSES[index]!.text.split(' ');

export const learn = (index: number): Verse => ({ index, mode: 'learn', order: [], placed: [] });

export const begin = ({ index }: Verse, chance?: Chance): Verse => ({
  index,
  mode: 'play',
  order: shuffle([...wordsOf(index).keys()], chance),
  placed: [],
});

export const nextVerse = ({ index }: Verse): Verse => learn((index + 1) % VERSES.length);

/** The game with the word put in its place, or null when another one comes next. Equal words stand for each other. */
export function putWord(game: Verse, word: number): Verse | null {
  const words = wordsOf(game.index);
  if (game.mode !== 'play' || game.placed.includes(word)) return game;
  if (words[word] !== words[game.placed.length]) return null;
  const placed = [...game.placed, word];
  return { ...game, placed, mode: placed.length === words.length ? 'done' : 'play' };
}

const gap = (word: string) => '＿'.repeat(Math.min(4, Math.max(2, Math.ceil(word.length / 2))));

/** The verse as far as it is put together, with room for the words to come. */
export const shownText = ({ index, mode, placed }: Verse): string =>
  mode === 'play'
    ? wordsOf(index)
        .map((word, i) => (i < placed.length ? word : gap(word)))
        .join(' ')
    : VERSES[index]!.text;
