import { describe, expect, test } from 'vitest';
import { dealRound, pickNumber } from '#/kids/games/count';
import { allFound, dealMatch, isPair, settle, turnUp } from '#/kids/games/match';
import { cellAt, isDone, PAINT_PICTURES, type Painted, paint } from '#/kids/games/paint';
import { answer, dealQuiz, nextQuestion, praise } from '#/kids/games/quiz';
import {
  allSpelt,
  dealScramble,
  isSpelt,
  nextWord,
  putDown,
  type Scramble,
  scrambled,
} from '#/kids/games/scramble';
import { begin, learn, nextVerse, putWord, shownText, wordsOf } from '#/kids/games/verse';
import { VERSES, weekVerse } from '#/kids/games/verses';

describe('memory match', () => {
  test('a perfect game of six pairs takes six turns', () => {
    let game = dealMatch(6);
    for (const art of new Set(game.deck.map((card) => card.art))) {
      expect(allFound(game)).toBe(false);
      for (const [place, card] of game.deck.entries()) if (card.art === art) game = turnUp(game, place);
      expect(isPair(game)).toBe(true);
      game = settle(game);
    }
    expect(game.turns).toBe(6);
    expect(allFound(game)).toBe(true);
  });

  test('a third card, an open one and a found one do nothing', () => {
    const dealt = dealMatch(8);
    const first = dealt.deck[0]!;
    const twin = dealt.deck.findIndex((card) => card.art === first.art && card.id !== first.id);
    const other = dealt.deck.findIndex((card) => card.art !== first.art);
    const one = turnUp(dealt, 0);
    expect(turnUp(one, 0)).toBe(one);
    const wrong = turnUp(one, other);
    expect(turnUp(wrong, twin)).toBe(wrong);
    expect(settle(wrong)).toMatchObject({ open: [], matched: [], turns: 1 });
    const found = settle(turnUp(one, twin));
    expect(turnUp(found, 0)).toBe(found);
  });
});

describe('Bible quiz', () => {
  test.each([
    [4, 'Good try! Read the stories and play again.'],
    [5, 'Great job! A star for your ark.'],
    [7, 'Wow, Bible champion! 🏆'],
  ])('%i right answers of eight', (right, line) => {
    let quiz = dealQuiz();
    expect(quiz.deck).toHaveLength(8);
    for (const [i, { answer: good, options }] of quiz.deck.entries()) {
      const chosen = i < right ? good : options.find((option) => option !== good)!;
      quiz = answer(quiz, chosen);
      expect(answer(quiz, good)).toBe(quiz);
      quiz = nextQuestion(quiz);
    }
    expect(quiz.score).toBe(right);
    expect(praise(quiz)).toBe(line);
  });
});

describe('word scramble', () => {
  test('letters that come out in their order are mixed again', () => {
    // The first shuffle leaves every letter where it is.
    const chances = [0.99, 0.99, 0.99, 0, 0, 0];
    expect(
      scrambled('DOVE', () => chances.shift()!)
        .map(({ letter }) => letter)
        .join(''),
    ).toBe('OVED');
  });

  test('equal letters stand for each other, wrong and used ones change nothing', () => {
    const game: Scramble = { ...dealScramble(), words: [{ word: 'SHEEP', clue: '', art: 'sheep' }] };
    const tile = (place: number) => ({ letter: 'SHEEP'[place]!, place });
    expect(putDown(game, tile(1))).toBeNull();
    let now = game;
    for (const place of [0, 1, 3, 2, 4]) now = putDown(now, tile(place))!;
    expect(putDown(now, tile(0))).toBe(now);
    expect(isSpelt(now)).toBe(true);
    expect(allSpelt(nextWord(now))).toBe(true);
  });
});

test('counting offers the number and its neighbours, and takes one answer a round', () => {
  for (const [chance, n] of [
    [0, 2],
    [0.999, 9],
  ] as const) {
    const game = dealRound(0, 0, () => chance);
    expect(game.n).toBe(n);
    expect([...game.options].sort((a, b) => a - b)).toEqual([n - 1, n, n + 1]);
    const right = pickNumber(game, n);
    expect(right.score).toBe(1);
    expect(pickNumber(right, n)).toBe(right);
  }
});

describe('memory verse', () => {
  test('any tile of a repeated word fits its next place', () => {
    const index = VERSES.findIndex(({ text }) => new Set(text.split(' ')).size < text.split(' ').length);
    const words = wordsOf(index);
    const [first, second] = words.flatMap((word, i) =>
      words.indexOf(word) !== words.lastIndexOf(word) ? [i] : [],
    );
    let game = begin(learn(index));
    const order = [...words.keys()].map((i) => (i === first ? second! : i === second ? first! : i));
    for (const word of order) {
      expect(game.mode).toBe('play');
      game = putWord(game, word)!;
    }
    expect(game.mode).toBe('done');
    expect(shownText(game)).toBe(VERSES[index]!.text);
  });

  test('words to come are gaps, and the last verse leads to the first', () => {
    const game = begin(learn(VERSES.findIndex(({ text }) => text === 'God is love.')));
    expect(shownText(game)).toBe('＿＿ ＿＿ ＿＿＿');
    expect(putWord(game, 2)).toBeNull();
    expect(shownText(putWord(game, 0)!)).toBe('God ＿＿ ＿＿＿');
    expect(nextVerse(learn(11)).index).toBe(0);
  });

  test('the week turns on Thursday at 0:00 UTC', () => {
    const thursday = Date.UTC(2026, 11, 24);
    expect(weekVerse(thursday)).toBe((weekVerse(thursday - 1) + 1) % 12);
    expect(weekVerse(thursday + 6 * 86_400_000)).toBe(weekVerse(thursday));
  });
});

describe('painting', () => {
  const first = (count: number, cells: Iterable<number>): Painted =>
    [...cells].slice(0, count).reduce((done, cell) => paint(done, cell, '#FFFFFF'), {});

  test.each([
    ['Heart', 55, 39],
    ['Cross', 32, 23],
    ['Star', 50, 35],
    ['Fish', 46, 33],
    ['Church', 62, 44],
    ['Flower', 54, 38],
    ['Free', 0, 20],
  ])('%s has %i cells and is done with %i', (label, cells, needed) => {
    const picture = PAINT_PICTURES.find((each) => each.label === label)!;
    expect(picture.cells.size).toBe(cells);
    const any = cells ? picture.cells : Array(144).keys();
    expect(isDone(picture, first(needed - 1, any))).toBe(false);
    expect(isDone(picture, first(needed, cells ? picture.cells : Array(144).keys()))).toBe(true);
  });

  test('painting beside the picture never completes it, and a finger beside the grid paints nothing', () => {
    expect([cellAt(29, 61, 30), cellAt(-1, 5, 30), cellAt(5, 360, 30)]).toEqual([24, null, null]);
    const heart = PAINT_PICTURES[0]!;
    const beside = [...Array(144).keys()].filter((cell) => !heart.cells.has(cell));
    expect(isDone(heart, first(144, beside))).toBe(false);
  });
});
