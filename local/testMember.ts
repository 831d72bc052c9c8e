import { randomUUID } from 'node:crypto';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { SignJWT } from 'jose';
import { WebSocket } from 'ws';
import type { RunningHost } from './server.ts';

export interface TestMember {
  id: string;
  client: SupabaseClient;
}

export const tokenOf = (host: RunningHost, id: string, lifetime = '1h') =>
  new SignJWT({ role: 'authenticated', sub: id })
    .setProtectedHeader({ alg: 'HS256' })
    .setIssuedAt()
    .setExpirationTime(lifetime)
    .sign(host.keys.secret);

/** A member with an account and a client that is signed in, made without the sign-up's slow password work. */
export async function testMember(host: RunningHost): Promise<TestMember> {
  const id = randomUUID();
  await host.db.as(null, (tx) =>
    tx.query('insert into auth.users (id, email) values ($1, $2)', [id, `${id}@example.org`]),
  );
  const token = await tokenOf(host, id);
  const client = createClient(host.url, host.keys.publishable, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
  });
  return { id, client };
}
