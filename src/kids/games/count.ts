import type { ArtName } from '#/kids/kit/pictures';
import { type Chance, shuffle } from '#/kids/kit/shuffle';

const COUNT_ANIMALS: readonly ArtName[] = ['lion', 'sheep', 'elephant', 'giraffe', 'camel', 'dove'];
export const ROUNDS = 6;

export interface Count {
  animal: ArtName;
  n: number;
  options: readonly number[];
  round: number;
  picked: number | null;
  score: number;
}

export function dealRound(round = 0, score = 0, chance: Chance = Math.random): Count {
  const animal = COUNT_ANIMALS[Math.floor(chance() * COUNT_ANIMALS.length)]!;
  const n = 2 + Math.floor(chance() * 8);
  return { animal, n, options: shuffle([n - 1, n, n + 1], chance), round, picked: null, score };
}

export function pickNumber(game: Count, number: number): Count {
  if (game.picked !== null || game.round >= ROUNDS) return game;
  return { ...game, picked: number, score: game.score + (number === game.n ? 1 : 0) };
}
