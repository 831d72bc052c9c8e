import { expect, test } from 'vitest';
import { burstOf, compact, linesOf } from '#/community/live/live';

test('counts keep their width', () => {
  expect([0, 999, 1000, 12_345, 1_240_000].map(compact)).toEqual(['0', '999', '1.0K', '12.3K', '1.2M']);
});

test('only short signs of others fly', () => {
  const sent = [{ e: '🙏' }, { e: {} }, { e: 'x'.repeat(17) }, { e: '' }, null, 'e'];
  expect(sent.map(burstOf)).toEqual(['🙏', null, null, null, null, null]);
});

test('words and arrivals are one talk, of which the newest forty show', () => {
  const chat = Array.from({ length: 45 }, (_, i) => ({
    id: String(i),
    at: i * 10,
    text: '',
    isMine: false,
    from: '',
    name: '',
  }));
  const lines = linesOf(chat, [{ id: 'joan', name: 'Joan', at: 435 }]);
  expect(lines).toHaveLength(40);
  expect(lines.slice(-2).map(({ id }) => id)).toEqual(['joan', '44']);
});
