import { useEffect, useRef, useState } from 'react';
import { type GroupRecord, loadGroups, loadMembers } from '#/chat/group/data';
import { hundreds } from '#/core/hundreds';
import { changeRows, type Live, type Rows, refreshRows, useRows } from '#/core/rows';

const GROUPS = ['chatGroups'] as const;

/** What tells a member of their groups: a message in one of them, being taken in, or reading it on another phone. */
const changesOf = (me: string, groups: string[]): Live[] => [
  { table: 'chat_group_members', filter: `user_id=eq.${me}` },
  ...hundreds(groups).map(
    (some): Live => ({ event: 'INSERT', table: 'chat_group_messages', filter: `group_id=in.(${some})` }),
  ),
];

/** The private groups; for `me` they are read again whenever one is written in, read, or takes them in. */
export function useGroups(me?: string): Rows<GroupRecord[]> {
  const [known, setKnown] = useState<string[]>([]);
  const groups = useRows(GROUPS, loadGroups, { live: me ? changesOf(me, known) : undefined, keep: true });
  const ids = (groups.data ?? []).map(({ id }) => id).sort();
  // The order of the list changes with every message, the groups themselves seldom.
  useEffect(() => setKnown(ids), [ids.join()]);
  return groups;
}

export const refreshGroups = (): void => refreshRows(GROUPS);

/** Shows a change of one group, or a new group, before the list is read again. */
export const patchGroup = (id: string, columns: Partial<GroupRecord>): (() => void) =>
  changeRows<GroupRecord[]>(GROUPS, (all) =>
    all.some((group) => group.id === id)
      ? all.map((group) => (group.id === id ? { ...group, ...columns } : group))
      : [{ ...columns, id } as GroupRecord, ...all],
  );

export const useMembers = (group: string) =>
  useRows(['chatGroupMembers', group], () => loadMembers(group), { keep: true });
export const refreshMembers = (group: string): void => refreshRows(['chatGroupMembers', group]);

/** One of the member's groups. It stays while it is shown, also when the member was taken out. */
export function useGroup(id: string) {
  const groups = useGroups();
  const { data, loading, error } = groups;
  const last = useRef<GroupRecord | null>(null);
  last.current = data?.find((group) => group.id === id) ?? last.current;
  return {
    group: last.current,
    missing: data !== null && !last.current && !loading && !error,
    state: groups,
  };
}
