import type { Choice } from '#/chat/actions/Chosen';
import type { Offer } from '#/chat/actions/SelectBar';
import { attempt, pin, remove, toNote } from '#/chat/actions/work';
import { deleteMessage, pinMessage, report } from '#/chat/data';
import { canEdit } from '#/chat/dm/room';
import type { Quick } from '#/chat/quickReplies';
import type { TalkRow } from '#/social/talk/room';

export const THANKS = 'Thank you. The church leaders will look into it.';

export const pinOne = (talk: Choice['talk'], row: TalkRow): Promise<void> =>
  pin(talk, row, pinMessage, row.pinned_at ? 'Unpinned.' : 'Pinned. You both see it at the top.');

interface Needs {
  /** The partner's first name. */
  first: string;
  nameOf(row: TalkRow): string;
  quick: Quick;
}

/** What a private conversation offers for the chosen messages. */
export const offerDm =
  ({ first, nameOf, quick }: Needs) =>
  (choice: Choice): Offer => {
    const { talk, rows, one, mine, starred, then, ask } = choice;
    const { say } = talk;
    const askDelete = () =>
      ask({
        title: rows.length === 1 ? 'Delete this message?' : `Delete ${rows.length} messages?`,
        text: `It is deleted for you and ${first}.`,
        yes: 'Delete',
        danger: true,
        fn: then(() => remove(talk, rows, deleteMessage)),
      });
    const star = () => {
      const named = rows.map((row) => ({ ...row, name: nameOf(row) }));
      say(choice.stars.toggle(named) ? 'Starred.' : 'Star removed.');
    };
    const keepReply = (text: string) => {
      quick.add(text);
      say('Saved as a quick reply ⚡ Find it in ⋮ › Quick replies.');
    };
    const reportOne = ({ id, sender, kind, body = null, created_at }: TalkRow) =>
      attempt(talk, () => report(sender!, [{ id, kind, body, at: created_at }], 'message'), THANKS);

    return {
      bar: [
        choice.reply,
        mine && { icon: 'trash-outline', label: 'Delete', fn: askDelete },
        choice.copy,
        choice.forward,
      ],
      more: [
        one &&
          canEdit(one, talk.room.me!) && {
            icon: 'create-outline',
            text: 'Edit',
            fn: then(() => choice.edit(one)),
          },
        {
          icon: starred ? 'star' : 'star-outline',
          text: starred ? 'Unstar' : 'Star',
          fn: then(star),
        },
        one && {
          icon: one.pinned_at ? 'pin' : 'pin-outline',
          text: one.pinned_at ? 'Unpin' : 'Pin',
          fn: then(() => pinOne(talk, one)),
        },
        one &&
          Boolean(one.body || one.kind !== 'text') && {
            icon: 'document-text-outline',
            text: 'Add text to note',
            fn: then(() => toNote(talk, one, nameOf(one))),
          },
        one?.kind === 'text' &&
          Boolean(one.body) && {
            icon: 'flash-outline',
            text: 'Add quick reply',
            fn: then(() => keepReply(one.body!)),
          },
        one &&
          !mine && {
            icon: 'flag-outline',
            text: 'Report',
            danger: true,
            fn: then(() => reportOne(one)),
          },
      ],
    };
  };
