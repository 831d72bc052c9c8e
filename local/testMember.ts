import { randomUUID } from 'node:crypto';
import { createClient, type SupabaseClient } from '@supabase/supabase-js';
import { SignJWT } from 'jose';
import { WebSocket } from 'ws';
import type { RunningHost } from './server.ts';

export interface TestMember {
  id: string;
  client: SupabaseClient;
}

/** Of a session that bears the member's own id; `testMember` makes it. */
export const tokenOf = (host: RunningHost, id: string, lifetime = '1h') =>
  new SignJWT({ role: 'authenticated', sub: id, session_id: id })
    .setProtectedHeader({ alg: 'HS256' })
    .setIssuedAt()
    .setExpirationTime(lifetime)
    .sign(host.keys.secret);

/** A member with an account and a client that is signed in, made without the sign-up's slow password work. */
export async function testMember(host: RunningHost): Promise<TestMember> {
  const id = randomUUID();
  await host.db.as(null, async (tx) => {
    await tx.query('insert into auth.users (id, email, email_confirmed_at) values ($1, $2, now())', [
      id,
      `${id}@example.org`,
    ]);
    await tx.query('insert into auth.sessions (id, user_id) values ($1, $1)', [id]);
  });
  const token = await tokenOf(host, id);
  const client = createClient(host.url, host.keys.publishable, {
    accessToken: async () => token,
    realtime: { transport: WebSocket as never },
  });
  return { id, client };
}
