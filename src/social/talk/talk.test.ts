import { expect, test } from 'vitest';
import { canEdit } from '#/chat/dm/room';
import { held, tapped } from '#/social/talk/choosing';
import type { TalkRow } from '#/social/talk/room';
import { shownRows, unreadFrom, withPending } from '#/social/talk/shown';
import { NOTHING } from '#/social/talk/state';

const at = (second: number) => `2026-03-01T10:00:${String(second).padStart(2, '0')}.5+00:00`;
const row = (id: string, more: Partial<TalkRow> = {}): TalkRow => ({
  id,
  sender: 'partner',
  recipient: 'me',
  kind: 'text',
  body: id,
  created_at: at(1),
  ...more,
});

test('what waits stands at the foot, what was refused at its own time', () => {
  const rows = [
    row('sending', { created_at: at(8), sending: true }),
    row('b', { created_at: at(5) }),
    row('a'),
  ];
  const pending = [
    row('waiting', { created_at: at(2), pending: true }),
    row('refused', { created_at: at(3), pending: true, failed: 'Stopped.' }),
  ];
  expect(withPending(rows, pending).map(({ id }) => id)).toEqual(['waiting', 'sending', 'b', 'refused', 'a']);
});

test('the member sees where reading stopped', () => {
  const rows = [
    row('d'),
    row('c', { sender: 'me', recipient: 'partner' }),
    row('b'),
    row('a', { read_at: at(2) }),
  ];
  expect(unreadFrom(rows, 'me')).toEqual({ id: 'b', count: 2 });
  expect(unreadFrom(rows.slice(3), 'me')).toBeNull();
});

test('clearing hides what was there and nothing later; a search finds words in any case, with any apostrophe', () => {
  const rows = [
    row('later', { created_at: at(3), body: 'Amen!' }),
    row('picture', { created_at: at(3), kind: 'image', body: null }),
    row('then', { created_at: at(2), body: 'amen' }),
    row('first', { created_at: at(1), body: 'Don’t wait' }),
  ];
  const shown = (since: string | null, search: string) =>
    shownRows(rows, { since, search }).map(({ id }) => id);
  expect(shown(at(2), '')).toEqual(['later', 'picture']);
  expect(shown(null, ' AMEN ')).toEqual(['later', 'then']);
  expect(shown(at(2), 'amen')).toEqual(['later']);
  expect(shown(null, "don't")).toEqual(['first']);
});

test.each([
  ['typed text', {}, true],
  ["the partner's text", { sender: 'partner' }, false],
  ['a picture', { kind: 'image', body: null }, false],
  ['a sticker', { body: '[[sticker:amen]]' }, false],
  ['a place', { body: '📍 Church\nhttps://maps.google.com/?q=0.33,32.57' }, false],
  ['a call', { body: '📞 Voice call · 1:05' }, false],
  ['text that only begins like a call', { body: '📞me' }, true],
  ['text on its way', { pending: true }, false],
] as const)('%s can be edited: %o %s', (_, more, can) => {
  expect(canEdit(row('a', { sender: 'me', ...more }), 'me')).toBe(can);
});

test('holding one message offers reactions; every further choice takes them away', () => {
  const first = held(NOTHING, 'a', 300);
  expect(first).toEqual({ ids: ['a'], heldAt: 300 });
  expect(held(first, 'b', 400)).toEqual({ ids: ['a', 'b'], heldAt: null });
  expect(tapped(first, 'a')).toEqual(NOTHING);
});
