import { expect, it, vi } from 'vitest';
import { callFunction } from '#/core/functions';
import { arranged } from '#/notes/arranging';

vi.mock('#/core/functions', () => ({ callFunction: vi.fn() }));

it.each<[what: string, body: string, answer: object, result: string | null]>([
  [
    'takes an answer out of its fence',
    'grace alone',
    { data: { text: '```md\n## Grace\nalone\n```' } },
    '## Grace\nalone',
  ],
  ['refuses other words', '• grace', { data: { text: '## Grace and truth' } }, '- grace'],
  ['goes on without an answer', '• grace', { error: 'No internet' }, '- grace'],
  ['finds nothing to do', 'grace', { data: { text: 'grace' } }, null],
])('%s', async (_, body, answer, result) => {
  vi.mocked(callFunction).mockResolvedValue(answer as never);
  expect(await arranged(body)).toBe(result);
});
