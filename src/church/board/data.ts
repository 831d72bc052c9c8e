import type { BoardMessage } from '#/church/board/page/protocol';
import { backend, rows } from '#/core/backend';
import { addOnce } from '#/core/once';

type Pin = Extract<BoardMessage, { type: 'pin' }>;

/** Answers the id under which the note is stored. */
export const pinNote = ({ slot, kind, text, anon, tilt }: Pin): Promise<string> =>
  addOnce('prayer_wall', { body: text, anonymous: anon, board_slot: slot, kind, tilt }, text);

export async function stampNote(note: string): Promise<void> {
  const now = new Date().toISOString();
  rows(
    await backend()
      .from('prayer_wall')
      .update({ answered: true, answered_at: now })
      .eq('id', note)
      .select('id'),
  );
}
