import type { ArtName } from '#/kids/kit/pictures';

export interface ScrambleWord {
  word: string;
  clue: string;
  art: ArtName;
}

export const SCRAMBLE_WORDS: readonly ScrambleWord[] = [
  { word: 'NOAH', clue: 'He built a very big boat.', art: 'noah' },
  { word: 'MOSES', clue: 'He slept in a basket on the river.', art: 'basket2' },
  { word: 'DAVID', clue: 'He looked after sheep and met a giant.', art: 'david' },
  { word: 'RUTH', clue: 'She stayed with Naomi.', art: 'ruth' },
  { word: 'JONAH', clue: 'He sat inside a big fish.', art: 'jonah_oh' },
  { word: 'LION', clue: 'It roars. But it did not bite Daniel!', art: 'lion' },
  { word: 'DOVE', clue: 'It brought Noah a green leaf.', art: 'dove' },
  { word: 'SHEEP', clue: 'It says baa and needs a shepherd.', art: 'sheep' },
  { word: 'ANGEL', clue: 'God sends this one with good news.', art: 'angel' },
  { word: 'STAR', clue: 'It twinkles in the night sky.', art: 'star' },
  { word: 'BREAD', clue: 'A boy gave Jesus five loaves of it.', art: 'bread' },
  { word: 'JESUS', clue: 'He loves you very, very much.', art: 'jesus_cheer' },
];
