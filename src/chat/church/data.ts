import { backend } from '#/core/backend';

const sure = async (answer: PromiseLike<{ error: unknown }>): Promise<void> => {
  const { error } = await answer;
  if (error) throw error;
};

const change = (columns: { hidden?: true; pinned_at?: string | null }) =>
  backend().from('messages').update(columns);

export const pinForAll = (id: string, pin: boolean): Promise<void> =>
  sure(change({ pinned_at: pin ? new Date().toISOString() : null }).eq('id', id));

/** A deleted message is only hidden, so that all who show it hear of it. */
export const hideMessage = (id: string): Promise<void> => sure(change({ hidden: true }).eq('id', id));

export const hideAll = (): Promise<void> =>
  sure(change({ hidden: true }).eq('hidden', false).lte('created_at', new Date().toISOString()));

export async function reportMessage(message_id: string): Promise<void> {
  const { error } = await backend().from('reports').insert({ message_id });
  // Reported before: that is all that was asked for.
  if (error && error.code !== '23505') throw error;
}
