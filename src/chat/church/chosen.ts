import type { Choice } from '#/chat/actions/Chosen';
import type { Offer } from '#/chat/actions/SelectBar';
import { attempt, pin, remove } from '#/chat/actions/work';
import { hideMessage, pinForAll, reportMessage } from '#/chat/church/data';
import { firstName } from '#/core/format';
import type { Author } from '#/social/bubble/Face';
import type { TalkRow } from '#/social/talk/room';

interface Needs {
  leader: boolean;
  nameOf(row: TalkRow): string;
  authorOf(row: TalkRow): Author;
  onPrivate(author: Author): void;
  onPerson(author: Author): void;
  onStarred(): void;
}

/** What the church chat offers for the chosen messages. */
export const offerChurch =
  ({ leader, nameOf, authorOf, onPrivate, onPerson, onStarred }: Needs) =>
  ({ talk, rows, one, mine, stars, starred, then, ...choice }: Choice): Offer => {
    const member = talk.room.me !== undefined;
    const star = () => {
      const named = rows.map((row) => ({ ...row, name: nameOf(row) }));
      talk.say(stars.toggle(named) ? 'Starred. Find it in the chat menu (⋯).' : 'Star removed.');
    };
    const pinOne = (row: TalkRow) =>
      pin(talk, row, pinForAll, row.pinned_at ? 'Message unpinned.' : 'Message pinned for everyone.');
    const report = ({ id }: TalkRow) =>
      attempt(
        talk,
        () => reportMessage(id),
        'Thank you. The message has been reported to the church leaders.',
      );
    const other = one && !mine ? authorOf(one) : null;
    const first = firstName(other?.name, 'Member');

    return {
      bar: [
        member && choice.reply,
        { icon: starred ? 'star' : 'star-outline', label: 'Star', on: starred, fn: then(star) },
        choice.copy,
        member && choice.forward,
        (mine || leader) && {
          icon: 'trash-outline',
          label: 'Delete',
          fn: then(() => remove(talk, rows, hideMessage)),
        },
      ],
      more: [
        one &&
          leader && {
            icon: one.pinned_at ? 'pin' : 'pin-outline',
            text: one.pinned_at ? 'Unpin' : 'Pin for everyone',
            fn: then(() => pinOne(one)),
          },
        other &&
          member && {
            icon: 'chatbubble-ellipses-outline',
            text: `Reply privately to ${first}`,
            fn: then(() => onPrivate(other)),
          },
        other && {
          icon: 'person-outline',
          text: `View ${first}'s profile`,
          fn: then(() => onPerson(other)),
        },
        { icon: 'star-outline', text: 'Starred messages', fn: then(onStarred) },
        one &&
          !mine &&
          member && { icon: 'flag-outline', text: 'Report', danger: true, fn: then(() => report(one)) },
      ],
    };
  };
