import { copiedLine, copyText } from '#/chat/actions/copyText';
import { type DirectMessage, deleteMessage, editMessage, pinMessage, report } from '#/chat/data';
import { patchRow } from '#/chat/rows';
import { plainError } from '#/core/errors';
import { addNoteFromText } from '#/notes/fromText';
import { copyText as toClipboard } from '#/platform/clipboard';
import { wordsOf } from '#/social/message';

export const THANKS = 'Thank you. The church leaders will look into it.';

interface World {
  change(next: (rows: DirectMessage[]) => DirectMessage[]): void;
  drop(id: string): void;
  /** "You", or the partner's full name. */
  nameOf(row: DirectMessage): string;
  /** Says what went wrong, or what went well. */
  say(text: string): void;
  tell(text: string): void;
}

/** What can be done with messages of a private conversation; each says how it went. */
export const messageActions = ({ change, drop, nameOf, say, tell }: World) => ({
  copy(rows: DirectMessage[]) {
    toClipboard(copyText(rows, nameOf));
    tell(copiedLine(rows.length));
  },

  /** One after the other; a message that the backend keeps stays in the list. */
  async remove(rows: DirectMessage[]) {
    for (const { id } of rows) {
      try {
        await deleteMessage(id);
        drop(id);
      } catch (error) {
        say(plainError(error));
      }
    }
  },

  async pin({ id, pinned_at = null }: DirectMessage) {
    const set = (time: string | null) => change((list) => patchRow(list, { id, pinned_at: time }));
    set(pinned_at ? null : new Date().toISOString());
    try {
      await pinMessage(id, !pinned_at);
      tell(pinned_at ? 'Unpinned.' : 'Pinned. You both see it at the top.');
    } catch (error) {
      set(pinned_at);
      say(plainError(error));
    }
  },

  /** Fails with the backend's error, for the sheet to show. */
  async edit({ id }: DirectMessage, text: string) {
    const stored = await editMessage(id, text);
    change((list) => patchRow(list, stored));
    tell('Edited.');
  },

  async toNote(row: DirectMessage) {
    const from = nameOf(row);
    try {
      await addNoteFromText(`From ${from === 'You' ? 'me' : from}`, wordsOf(row));
      tell('Added to your Notes 📝');
    } catch {
      say('It couldn’t be saved. Try again.');
    }
  },

  async reportOne({ id, sender, kind, body = null, created_at }: DirectMessage) {
    try {
      await report(sender, [{ id, kind, body, at: created_at }], 'message');
      tell(THANKS);
    } catch (error) {
      say(plainError(error));
    }
  },
});

export type MessageActions = ReturnType<typeof messageActions>;
