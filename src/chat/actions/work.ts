import { copiedLine, copyText } from '#/chat/actions/copyText';
import { addNoteFromText } from '#/notes/fromText';
import { copyText as toClipboard } from '#/platform/clipboard';
import { wordsOf } from '#/social/message';
import { patchRow } from '#/social/talk/mergeRows';
import type { TalkRow } from '#/social/talk/room';
import type { Talk } from '#/social/talk/talk';

type NameOf = (row: TalkRow) => string;

/** What can be done with messages in any conversation; each step says how it went. */

export function copy({ say }: Talk, rows: TalkRow[], nameOf: NameOf): void {
  toClipboard(copyText(rows, nameOf));
  say(copiedLine(rows.length));
}

/** One after the other; a message that the backend keeps stays in the list. */
export async function remove(talk: Talk, rows: TalkRow[], run: (id: string) => Promise<void>): Promise<void> {
  for (const { id } of rows) {
    try {
      await run(id);
      talk.drop(id);
    } catch (error) {
      talk.fail(error);
    }
  }
}

export async function pin(
  { change, fail, say }: Talk,
  { id, pinned_at = null }: TalkRow,
  run: (id: string, pin: boolean) => Promise<void>,
  told: string,
): Promise<void> {
  const set = (time: string | null) => change((list) => patchRow(list, { id, pinned_at: time }));
  set(pinned_at ? null : new Date().toISOString());
  try {
    await run(id, !pinned_at);
    say(told);
  } catch (error) {
    set(pinned_at);
    fail(error);
  }
}

export async function toNote({ say }: Talk, row: TalkRow, from: string): Promise<void> {
  try {
    await addNoteFromText(`From ${from === 'You' ? 'me' : from}`, wordsOf(row));
    say('Added to your Notes 📝');
  } catch {
    say('It couldn’t be saved. Try again.');
  }
}

/** Runs a step that the backend may refuse, and says how it went. */
export async function attempt({ fail, say }: Talk, run: () => Promise<unknown>, done: string): Promise<void> {
  try {
    await run();
    say(done);
  } catch (error) {
    fail(error);
  }
}
