import { backend, done, doneOnce } from '#/core/backend';

const change = (columns: { hidden?: true; pinned_at?: string | null }) =>
  backend().from('messages').update(columns);

export const pinForAll = async (id: string, pin: boolean): Promise<void> =>
  done(await change({ pinned_at: pin ? new Date().toISOString() : null }).eq('id', id));

/** A deleted message is only hidden, so that all who show it hear of it. */
export const hideMessage = async (id: string): Promise<void> =>
  done(await change({ hidden: true }).eq('id', id));

export const hideAll = async (): Promise<void> =>
  done(await change({ hidden: true }).eq('hidden', false).lte('created_at', new Date().toISOString()));

export async function reportMessage(message_id: string): Promise<void> {
  doneOnce(await backend().from('reports').insert({ message_id }));
}
