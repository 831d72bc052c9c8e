import type { BoardMessage } from '#/church/board/page/protocol';
import { backend, rows } from '#/core/backend';

type Pin = Extract<BoardMessage, { type: 'pin' }>;

/** Answers the id under which the note is stored. */
export async function pinNote({ slot, kind, text, anon, tilt }: Pin): Promise<string> {
  const row = { body: text, anonymous: anon, board_slot: slot, kind, tilt };
  const [note] = rows(await backend().from('prayer_wall').insert(row).select('id'));
  return note!.id;
}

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
