import type { ArtName } from '#/kids/kit/pictures';
import { type Chance, shuffle } from '#/kids/kit/shuffle';

const MATCH_CARDS: readonly { art: ArtName; name: string }[] = [
  { art: 'ark', name: 'Noah’s ark' },
  { art: 'dove', name: 'The dove' },
  { art: 'lion', name: 'Daniel’s lion' },
  { art: 'sheep', name: 'The lost sheep' },
  { art: 'fish', name: 'Jonah’s fish' },
  { art: 'star', name: 'The star' },
  { art: 'bread', name: 'Bread and fish' },
  { art: 'rainbow', name: 'God’s rainbow' },
  { art: 'camel', name: 'The camel' },
  { art: 'manger', name: 'Baby Jesus' },
];

export interface Card {
  art: ArtName;
  name: string;
  id: number;
}

export interface Match {
  deck: readonly Card[];
  /** Places of the cards turned up in this turn. */
  open: readonly number[];
  matched: readonly ArtName[];
  turns: number;
}

export function dealMatch(pairs: number, chance?: Chance): Match {
  const cards = shuffle(MATCH_CARDS, chance)
    .slice(0, pairs)
    .flatMap((card, i) => [
      { ...card, id: 2 * i },
      { ...card, id: 2 * i + 1 },
    ]);
  return { deck: shuffle(cards, chance), open: [], matched: [], turns: 0 };
}

/** The game after a tap on the card at `place`; the same game when that does nothing. */
export function turnUp(game: Match, place: number): Match {
  const { deck, open, matched, turns } = game;
  const card = deck[place];
  if (!card || open.length === 2 || open.includes(place) || matched.includes(card.art)) return game;
  return { ...game, open: [...open, place], turns: turns + open.length };
}

export const isPair = ({ deck, open }: Match): boolean =>
  open.length === 2 && deck[open[0]!]!.art === deck[open[1]!]!.art;

/** After the wait over two open cards: a pair stays, others are turned back. */
export const settle = (game: Match): Match => ({
  ...game,
  open: [],
  matched: isPair(game) ? [...game.matched, game.deck[game.open[0]!]!.art] : game.matched,
});

export const allFound = ({ deck, matched }: Match): boolean => matched.length * 2 === deck.length;
