import type { RealtimeChannel } from '@supabase/supabase-js';
import { useEffect, useRef } from 'react';
import { useAccount } from '#/core/account';
import { supabase } from '#/core/backend';
import type { Tables } from '#/core/database';

export type TableName = keyof Tables;

/** What happened to a row. After a deletion `new` is empty, and `old` holds only what names the row. */
export type RowChange<Name extends TableName = TableName> = {
  [Table in Name]: {
    table: Table;
    eventType: 'INSERT' | 'UPDATE' | 'DELETE';
    new: Tables[Table]['Row'];
    old: Partial<Tables[Table]['Row']>;
  };
}[Name];

export interface Binding<Name extends TableName = TableName> {
  event: 'INSERT' | 'UPDATE' | 'DELETE' | '*';
  table: Name;
  /** "column=eq.value"; other forms only for tables that aren't told. */
  filter?: string;
}

/**
 * The channel on which the backend tells of a table's changes, once for all who listen: that of the whole church, or
 * the member's own. Null for the other tables: there it looks for each changed row who may hear of it, which is right
 * for what few phones show at a time. The migration of the live channels has the other end of this list.
 */
export function toldOn(table: TableName, me: string | undefined): string | null {
  switch (table) {
    case 'messages':
      return 'church-chat';
    case 'message_reactions':
      return 'church-reactions';
    case 'events':
    case 'updates':
      return me ? 'members' : 'guests';
    case 'direct_messages':
    case 'dm_reactions':
    case 'community_messages':
    case 'calls':
    case 'blocks':
    case 'chat_group_members':
    case 'church_reads':
      return `member-${me}`;
    default:
      return null;
  }
}

interface Told {
  table: TableName;
  type: RowChange['eventType'];
  /** Null when there were too many to name them. */
  rows: object[] | null;
}

interface Listener {
  bindings: Binding[];
  row(change: RowChange): void;
  status(status: string): void;
}

interface Topic {
  /** Null until it joins. */
  channel: RealtimeChannel | null;
  status: string;
  listeners: Set<Listener>;
}

const topics = new Map<string, Topic>();
/** Channels on their way out, by name: the client would hand out the old one again. */
const leaving = new Map<string, Promise<unknown>>();

function wants({ event, table, filter }: Binding, change: RowChange): boolean {
  if (table !== change.table || (event !== '*' && event !== change.eventType)) return false;
  if (!filter || change.eventType === 'DELETE') return true;
  const [column, value] = filter.split('=eq.');
  return String(change.new[column as keyof typeof change.new]) === value;
}

function tell({ listeners }: Topic, { table, type, rows }: Told): void {
  for (const listener of listeners) {
    // As after a break: whoever hears that the channel stands reads what they may have missed.
    if (!rows && listener.bindings.some((binding) => binding.table === table)) listener.status('SUBSCRIBED');
    for (const row of rows ?? []) {
      const [now, old] = type === 'DELETE' ? [{}, row] : [row, {}];
      const change = { table, eventType: type, new: now, old } as RowChange;
      if (listener.bindings.some((binding) => wants(binding, change))) listener.row(change);
    }
  }
}

/** What the backend has closed is joined again after so long, and not by all phones at once. */
const againAfter = () => 5000 + Math.random() * 10_000;

async function open(name: string, told: boolean, bindings: Binding[], topic: Topic): Promise<void> {
  // Whoever joins before the live connection knows the member's session stays a guest there, and hears of no private
  // row: the client doesn't make up for a session that it finds while a channel is joining.
  await Promise.allSettled([supabase!.realtime.setAuth(), leaving.get(name)]);
  if (topics.get(name) !== topic) return;
  // Nobody but the backend can speak on a channel that is told.
  const channel = supabase!.channel(name, { config: { private: told } });
  topic.channel = channel;
  if (told) channel.on('broadcast', { event: 'changed' }, ({ payload }) => tell(topic, payload as Told));
  else {
    for (const binding of bindings) {
      channel.on(
        'postgres_changes' as never,
        { schema: 'public', ...binding } as never,
        (change: RowChange) => {
          for (const listener of topic.listeners) listener.row(change);
        },
      );
    }
  }
  channel.subscribe((status) => {
    topic.status = status;
    for (const listener of topic.listeners) listener.status(status);
    // The client joins again after a lost connection, but takes it as final when the backend closes a channel: because
    // a session ran out, or because there were too many messages for a moment.
    if (status === 'CLOSED' && topics.get(name) === topic)
      setTimeout(() => open(name, told, bindings, topic), againAfter());
  });
}

function listen(name: string, told: boolean, listener: Listener): () => void {
  const topic = topics.get(name) ?? { channel: null, status: '', listeners: new Set() };
  topic.listeners.add(listener);
  if (!topics.has(name)) {
    topics.set(name, topic);
    open(name, told, listener.bindings, topic);
  }
  if (topic.status) listener.status(topic.status);
  return () => {
    topic.listeners.delete(listener);
    if (topic.listeners.size) return;
    topics.delete(name);
    if (topic.channel) leaving.set(name, supabase!.removeChannel(topic.channel));
  };
}

/**
 * Live rows. The client refuses a second subscriber of a joined topic, so all who listen on a channel share one
 * subscription, and the last one to leave ends it. Where tables aren't told, that channel has the name given here, and
 * all users of the name must ask for the same rows. No name, no subscription.
 */
export function useChannel<Name extends TableName>(
  name: string | null,
  bindings: Binding<Name>[],
  onRow: (change: RowChange<Name>) => void,
  onStatus?: (status: string) => void,
): void {
  const [account, known] = useAccount();
  const me = account?.user.id;
  const handlers = useRef({ onRow, onStatus });
  handlers.current = { onRow, onStatus };
  useEffect(() => {
    // A member would join as a guest first, at every start.
    if (!name || !supabase || !known) return;
    const channels = new Set(bindings.map(({ table }) => toldOn(table, me)));
    const joined = new Set<string | null>();
    const leave = [...channels].map((told) =>
      listen(told ?? name, told !== null, {
        bindings: bindings.filter(({ table }) => toldOn(table, me) === told),
        row: (change) => handlers.current.onRow(change as RowChange<Name>),
        status(status) {
          if (status === 'SUBSCRIBED') joined.add(told);
          else joined.delete(told);
          // With several channels, "SUBSCRIBED" is passed on once all of them stand.
          if (status !== 'SUBSCRIBED' || joined.size === channels.size) handlers.current.onStatus?.(status);
        },
      }),
    );
    return () => {
      for (const each of leave) each();
    };
  }, [name, me, known]);
}
