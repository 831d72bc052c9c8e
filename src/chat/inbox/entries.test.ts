import { expect, test } from 'vitest';
import type { ConversationRow } from '#/chat/data';
import type { GroupRecord } from '#/chat/group/data';
import { entriesOf, type Filter, listed } from '#/chat/inbox/entries';

const entries = entriesOf(
  [
    { partner: 'ann', name: 'Ann Lee', unread: 0, last_at: '3' },
    { partner: 'ben', name: 'Ben', unread: 2, last_at: '1' },
  ] as ConversationRow[],
  [{ id: 'choir', name: 'Choir', unread: 1, last_at: '2' }] as GroupRecord[],
);

test.each<[Filter, string, string]>([
  ['all', '', 'pann gchoir pben'],
  ['all', '  ', 'pann gchoir pben'],
  ['all', ' LEE', 'pann'],
  ['unread', '', 'gchoir pben'],
  ['fav', '', 'pben'],
  ['groups', '', 'gchoir'],
  ['groups', 'ann', ''],
])('the inbox shows of %s with "%s": %s', (filter, search, keys) => {
  const shown = listed(entries, { filter, search, favourites: ['ben', 'choir'] });
  expect(shown.map(({ key }) => key).join(' ')).toBe(keys);
});
