import { expect, test } from 'vitest';
import type { DirectMessage } from '#/chat/data';
import { canEdit, hear, shownRows, unreadFrom } from '#/chat/dm/talk';
import { held, NOTHING, tapped } from '#/chat/dm/useSelection';
import type { RowChange } from '#/core/channel';

const at = (second: number) => `2026-03-01T10:00:${String(second).padStart(2, '0')}.5+00:00`;
const row = (id: string, more: Partial<DirectMessage> = {}): DirectMessage => ({
  id,
  sender: 'partner',
  recipient: 'me',
  kind: 'text',
  body: id,
  created_at: at(1),
  ...more,
});
const change = (eventType: RowChange['eventType'], columns: object): RowChange => ({
  eventType,
  new: { ...columns },
  old: {},
});

test('a live change reaches the list once, and only from this conversation', () => {
  const list = [row('b', { created_at: at(2) }), row('a')];
  const fresh = row('c', { created_at: at(3) });
  const ids = (event: RowChange) => hear(list, event, 'partner').map(({ id }) => id);
  expect(ids(change('INSERT', fresh))).toEqual(['c', 'b', 'a']);
  expect(ids(change('INSERT', list[0]!))).toEqual(['b', 'a']);
  expect(ids(change('INSERT', { ...fresh, sender: 'stranger' }))).toEqual(['b', 'a']);

  const read = hear(list, change('UPDATE', { id: 'a', read_at: at(9), pinned_at: null }), 'partner');
  expect(read[1]).toMatchObject({ body: 'a', read_at: at(9) });
  const edited = hear(list, change('UPDATE', { id: 'a', body: 'new', edited_at: at(9) }), 'partner');
  expect(edited[1]).toMatchObject({ body: 'new', edited_at: at(9) });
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

test('clearing hides what was there and nothing later; a search finds words in any case', () => {
  const rows = [
    row('later', { created_at: at(3), body: 'Amen!' }),
    row('picture', { created_at: at(3), kind: 'image', body: null }),
    row('then', { created_at: at(2), body: 'amen' }),
  ];
  const shown = (since: string | null, search: string) =>
    shownRows(rows, { since, search }).map(({ id }) => id);
  expect(shown(at(2), '')).toEqual(['later', 'picture']);
  expect(shown(null, ' AMEN ')).toEqual(['later', 'then']);
  expect(shown(at(2), 'amen')).toEqual(['later']);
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
