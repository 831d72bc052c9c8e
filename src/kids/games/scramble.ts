import { SCRAMBLE_WORDS, type ScrambleWord } from '#/kids/games/scrambleWords';
import { type Chance, shuffle } from '#/kids/kit/shuffle';

const PLAYED = 5;

export interface Tile {
  letter: string;
  /** Its place in the word. */
  place: number;
}

export interface Scramble {
  words: readonly ScrambleWord[];
  index: number;
  tiles: readonly Tile[];
  /** Places of the tiles put down so far, in order. */
  used: readonly number[];
}

/** The letters in another order, never one that spells the word. */
export function scrambled(word: string, chance?: Chance): Tile[] {
  const tiles = [...word].map((letter, place) => ({ letter, place }));
  let mixed = shuffle(tiles, chance);
  while (word.length > 1 && mixed.map(({ letter }) => letter).join('') === word)
    mixed = shuffle(tiles, chance);
  return mixed;
}

const at = (words: readonly ScrambleWord[], index: number, chance?: Chance): Scramble => ({
  words,
  index,
  tiles: scrambled(words[index]?.word ?? '', chance),
  used: [],
});

export const dealScramble = (chance?: Chance): Scramble =>
  at(shuffle(SCRAMBLE_WORDS, chance).slice(0, PLAYED), 0, chance);

/** The same words once more, each scrambled anew. */
export const again = ({ words }: Scramble, chance?: Chance): Scramble => at(words, 0, chance);

export const nextWord = ({ words, index }: Scramble, chance?: Chance): Scramble =>
  at(words, index + 1, chance);

/** The game with the tile put down, or null when its letter isn't the next one. */
export function putDown(game: Scramble, tile: Tile): Scramble | null {
  if (game.used.includes(tile.place)) return game;
  const word = game.words[game.index]?.word;
  return word?.[game.used.length] === tile.letter ? { ...game, used: [...game.used, tile.place] } : null;
}

export const isSpelt = ({ words, index, used }: Scramble): boolean =>
  used.length === words[index]?.word.length;

export const allSpelt = ({ words, index }: Scramble): boolean => index >= words.length;
