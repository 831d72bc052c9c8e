import type { CallRow } from '#/calls/call';
import { backend, backendNow, rowOrNull, rows } from '#/core/backend';
import { addOnce } from '#/core/once';
import { cardsOf, type Person, person } from '#/core/people';

const COLUMNS = 'id, caller, callee, status, video, created_at, ringing_at';

export async function readCall(id: string): Promise<CallRow | null> {
  return rowOrNull(await backend().from('calls').select(COLUMNS).eq('id', id).maybeSingle());
}

/** The newest call that rings for this member; a minute later its caller has given up. */
export async function ringingFor(me: string): Promise<string | null> {
  const found = rows(
    await backend()
      .from('calls')
      .select('id')
      .eq('callee', me)
      .eq('status', 'ringing')
      .gt('created_at', new Date(backendNow() - 60_000).toISOString())
      .order('created_at', { ascending: false })
      .limit(1),
  );
  return found[0]?.id ?? null;
}

export async function readPartner(id: string): Promise<Person> {
  return person({ id, ...(await cardsOf([id])).get(id) });
}

/** Words to the other member of a call. */
export async function writeTo(recipient: string, body: string): Promise<void> {
  await addOnce('direct_messages', { recipient, kind: 'text', body });
}

/** The line that a call leaves in its conversation, once: it bears the call's id. */
export const logCall = (id: string, recipient: string, body: string) =>
  backend().from('direct_messages').insert({ id, recipient, kind: 'text', body });
