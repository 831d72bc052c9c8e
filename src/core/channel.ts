import type { RealtimeChannel } from '@supabase/supabase-js';
import { useEffect, useRef } from 'react';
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
  filter?: string;
}

interface Topic {
  channel: RealtimeChannel;
  status: string;
  users: Set<{ row(change: RowChange): void; status?(status: string): void }>;
}

const topics = new Map<string, Topic>();

function join(name: string, bindings: Binding[]): Topic {
  const channel = supabase!.channel(name);
  const topic: Topic = { channel, status: '', users: new Set() };
  for (const binding of bindings) {
    channel.on(
      'postgres_changes' as never,
      { schema: 'public', ...binding } as never,
      (change: RowChange) => {
        for (const user of topic.users) user.row(change);
      },
    );
  }
  const subscribe = () => {
    if (topics.get(name) !== topic) return;
    channel.subscribe((status) => {
      topic.status = status;
      for (const user of topic.users) user.status?.(status);
    });
  };
  topics.set(name, topic);
  // Whoever joins before the live connection knows the member's session stays a guest there, and hears of no private
  // row: the client doesn't make up for a session that it finds while a channel is joining.
  supabase!.realtime.setAuth().then(subscribe, subscribe);
  return topic;
}

/**
 * Live rows of one topic. The client refuses a second subscriber of a joined topic, so all users of a name share one
 * subscription, which must ask for the same rows; the last one to leave ends it. No name, no subscription.
 */
export function useChannel<Name extends TableName>(
  name: string | null,
  bindings: Binding<Name>[],
  onRow: (change: RowChange<Name>) => void,
  onStatus?: (status: string) => void,
): void {
  const handlers = useRef({ onRow, onStatus });
  handlers.current = { onRow, onStatus };
  useEffect(() => {
    if (!name || !supabase) return;
    const topic = topics.get(name) ?? join(name, bindings);
    const user = {
      row: (change: RowChange) => handlers.current.onRow(change as RowChange<Name>),
      status: (status: string) => handlers.current.onStatus?.(status),
    };
    topic.users.add(user);
    if (topic.status) user.status(topic.status);
    return () => {
      topic.users.delete(user);
      if (topic.users.size) return;
      if (topics.get(name) === topic) topics.delete(name);
      supabase!.removeChannel(topic.channel);
    };
  }, [name]);
}
