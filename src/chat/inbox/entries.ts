import type { ConversationRow } from '#/chat/data';
import type { GroupRecord } from '#/chat/group/data';
import { findable } from '#/core/format';

/** A line of the inbox: a private conversation, or a group. */
export type Entry = { key: string; name: string; unread: number; last_at: string } & (
  | { row: ConversationRow; group?: undefined }
  | { group: GroupRecord; row?: undefined }
);

export type Filter = 'all' | 'unread' | 'fav' | 'groups';

export interface Wanted {
  filter: Filter;
  search: string;
  /** Partners, by their ids. */
  favourites: string[];
}

export const entriesOf = (rows: ConversationRow[], groups: GroupRecord[]): Entry[] => [
  ...rows.map((row): Entry => ({ ...pick(row), key: `p${row.partner}`, row })),
  ...groups.map((group): Entry => ({ ...pick(group), key: `g${group.id}`, group })),
];
const pick = ({ name, unread, last_at }: { name: string; unread: number; last_at: string }) => ({
  name,
  unread,
  last_at,
});

/** What the inbox lists, the last written in first. */
export function listed(entries: Entry[], { filter, search, favourites }: Wanted): Entry[] {
  const wanted = findable(search.trim());
  return entries
    .filter((entry) => {
      if (filter === 'unread' && !entry.unread) return false;
      if (filter === 'groups' && !entry.group) return false;
      if (filter === 'fav' && !(entry.row && favourites.includes(entry.row.partner))) return false;
      return findable(entry.name ?? '').includes(wanted);
    })
    .sort((a, b) => (a.last_at < b.last_at ? 1 : a.last_at > b.last_at ? -1 : 0));
}
