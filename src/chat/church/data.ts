import { backend, backendNow, done, doneOnce, rows } from '#/core/backend';

const change = (columns: { hidden?: true; pinned_at?: string | null }) =>
  backend().from('messages').update(columns);

export const pinForAll = async (id: string, pin: boolean): Promise<void> =>
  done(await change({ pinned_at: pin ? new Date(backendNow()).toISOString() : null }).eq('id', id));

/** A deleted message is only hidden, so that all who show it hear of it. */
export const hideMessage = async (id: string): Promise<void> =>
  done(await change({ hidden: true }).eq('id', id));

/** At most about so many at a time, the oldest first: the hosted database gives up after eight seconds. */
export async function hideAll(most = 20_000): Promise<void> {
  const shown = () => backend().from('messages').select('created_at').eq('hidden', false);
  // Up to the newest message, whatever the phone's clock says.
  const [newest] = rows(await shown().order('created_at', { ascending: false }).limit(1));
  if (!newest) return;
  const now = newest.created_at;
  for (let all = false; !all; ) {
    const [last] = rows(await shown().lte('created_at', now).order('created_at').range(most, most));
    const part = change({ hidden: true }).eq('hidden', false);
    done(await part.lte('created_at', last?.created_at ?? now));
    all = !last;
  }
}

export async function reportMessage(message_id: string): Promise<void> {
  doneOnce(await backend().from('reports').insert({ message_id }));
}
