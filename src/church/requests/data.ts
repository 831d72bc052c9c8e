import { accountNow } from '#/core/account';
import { backend, done, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { addOnce } from '#/core/once';
import { pushFor } from '#/notices/push';

export type Request = Database['public']['Tables']['private_prayers']['Row'];

export interface NewRequest {
  body: string;
  anon: boolean;
  name: string | null;
  phone: string | null;
}

/** Anybody may ask, signed in or not; what was sent can't be read back. */
export async function sendRequest(request: NewRequest): Promise<void> {
  const user = accountNow()?.user.id ?? null;
  // Sent again without a name it takes the place of the one with it.
  const id = await addOnce('private_prayers', { ...request, user_id: user }, request.body);
  // A guest could ask for any number of notices.
  if (user) pushFor({ private_prayer: id });
}

const MOST = 60;

/** For leaders, newest first. Members' own are read apart: however many strangers write, none of them is pushed out. */
export async function readRequests(): Promise<Request[]> {
  const read = async (members: boolean) =>
    rows(
      await backend()
        .from('private_prayers')
        .select('*')
        .eq('from_member', members)
        .order('created_at', { ascending: false })
        .limit(MOST),
    );
  const all = (await Promise.all([read(true), read(false)])).flat();
  return all.sort((a, b) => b.created_at.localeCompare(a.created_at));
}

export async function markPrayedFor(id: string): Promise<void> {
  const change = { prayed_by: accountNow()?.user.id, prayed_at: new Date().toISOString() };
  done(await backend().from('private_prayers').update(change).eq('id', id));
}
