import { expect, test } from 'vitest';
import { everyRow } from '#/core/backend';

const ask = (length: number) => {
  const asked: number[] = [];
  const answer = everyRow(async (from, to) => {
    asked.push(from);
    // The backend cuts every answer, whatever is asked for.
    const until = Math.min(length, to + 1, from + 1000);
    return { data: Array.from({ length: until - from }, (_, at) => from + at), error: null };
  });
  return answer.then((rows) => ({ rows, asked }));
};

test.each([
  [0, [0]],
  [999, [0]],
  [2500, [0, 1000, 2000]],
])('a list of %d rows comes whole', async (length, wanted) => {
  const { rows, asked } = await ask(length);
  expect([new Set(rows).size, asked]).toEqual([length, wanted]);
});

test('a list that fails half-way is no list', async () => {
  const answers = [
    { data: Array(1000).fill(0), error: null },
    { data: null, error: new Error('gone') },
  ];
  await expect(everyRow(async () => answers.shift()!)).rejects.toThrow('gone');
});
