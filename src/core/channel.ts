import type { RealtimeChannel } from '@supabase/supabase-js';
import { useEffect, useRef } from 'react';
import { supabase } from '#/core/backend';

export interface RowChange {
  eventType: 'INSERT' | 'UPDATE' | 'DELETE';
  new: Record<string, unknown>;
  old: Record<string, unknown>;
}

export interface Binding {
  event: 'INSERT' | 'UPDATE' | 'DELETE' | '*';
  table: string;
  filter?: string;
}

interface Topic {
  channel: RealtimeChannel;
  status: string;
  users: Set<{ row(change: RowChange, binding: number): void; status?(status: string): void }>;
}

const topics = new Map<string, Topic>();

function join(name: string, bindings: Binding[]): Topic {
  const channel = supabase!.channel(name);
  const topic: Topic = { channel, status: '', users: new Set() };
  bindings.forEach((binding, at) => {
    channel.on(
      'postgres_changes' as never,
      { schema: 'public', ...binding } as never,
      (change: RowChange) => {
        for (const user of topic.users) user.row(change, at);
      },
    );
  });
  channel.subscribe((status) => {
    topic.status = status;
    for (const user of topic.users) user.status?.(status);
  });
  topics.set(name, topic);
  return topic;
}

/**
 * Live rows of one topic. The client refuses a second subscriber of a joined topic, so all users of a name share one
 * subscription, which must ask for the same rows; the last one to leave ends it. No name, no subscription.
 */
export function useChannel(
  name: string | null,
  bindings: Binding[],
  onRow: (change: RowChange, binding: number) => void,
  onStatus?: (status: string) => void,
): void {
  const handlers = useRef({ onRow, onStatus });
  handlers.current = { onRow, onStatus };
  useEffect(() => {
    if (!name || !supabase) return;
    const topic = topics.get(name) ?? join(name, bindings);
    const user = {
      row: (change: RowChange, at: number) => handlers.current.onRow(change, at),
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
