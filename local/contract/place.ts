import { randomUUID } from 'node:crypto';
import type { RealtimeChannel, SupabaseClient } from '@supabase/supabase-js';
import { testClient, testHost } from '../testHost.ts';

/**
 * The backend that is held against the contract: one of its own on this machine, or the hosted project that
 * `./test contract --against` names. On that one real members may be at home: these tests write nothing that others
 * see, and take their accounts away again.
 */
export interface Place {
  url: string;
  key: string;
  /** A client of its own; nobody is signed in. */
  client(): SupabaseClient;
  /** The church's own programs, to which no row rights apply. */
  server: SupabaseClient;
  member(): Promise<Member>;
  close(): Promise<void>;
}

export interface Member {
  id: string;
  email: string;
  password: string;
  client: SupabaseClient;
}

async function backend() {
  const { CONTRACT_URL: url, SUPABASE_ANON_KEY: key, SUPABASE_SERVICE_ROLE_KEY: service } = process.env;
  if (url && key && service) return { url, key, service, stop: async () => {} };
  const host = await testHost({ CONFIRM_EMAIL: 'true' });
  return { url: host.url, key: host.keys.publishable, service: host.keys.service, stop: host.close };
}

export async function openPlace(): Promise<Place> {
  const { url, key, service, stop } = await backend();
  const clients: SupabaseClient[] = [];
  const open = (by: string) => {
    const client = testClient(url, by);
    clients.push(client);
    return client;
  };
  const server = open(service);
  const ids: string[] = [];
  return {
    url,
    key,
    server,
    client: () => open(key),
    async member() {
      const email = `contract-${randomUUID()}@example.org`;
      const password = randomUUID();
      // Without a name nobody is welcomed before the whole church.
      const made = await server.auth.admin.createUser({ email, password, email_confirm: true });
      if (made.error) throw made.error;
      ids.push(made.data.user.id);
      const client = open(key);
      const { error } = await client.auth.signInWithPassword({ email, password });
      if (error) throw error;
      return { id: made.data.user.id, email, password, client };
    },
    async close() {
      await Promise.all(clients.map((client) => client.removeAllChannels()));
      const left: string[] = [];
      for (const id of ids) {
        const { error } = await server.auth.admin.deleteUser(id);
        if (error) left.push(`${id} (${error.message})`);
      }
      await stop();
      // Members delete theirs in the same way.
      if (left.length > 0) throw new Error(`These accounts could not be deleted: ${left.join(', ')}`);
    },
  };
}

/** Waits until a channel is joined and, where it asked for row events, until they have begun. */
export function joined(channel: RealtimeChannel): Promise<RealtimeChannel> {
  const asks = Object.keys(channel.bindings).includes('postgres_changes');
  return new Promise((resolve, reject) => {
    if (asks) {
      channel.on('system', {}, ({ status, message }) =>
        status === 'ok' ? resolve(channel) : reject(new Error(message)),
      );
    }
    channel.subscribe((status, error) => {
      if (status !== 'SUBSCRIBED') reject(error ?? new Error(status));
      else if (!asks) resolve(channel);
    });
  });
}
