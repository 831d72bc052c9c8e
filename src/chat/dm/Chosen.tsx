import { useState } from 'react';
import { ForwardSheet } from '#/chat/actions/ForwardSheet';
import { asForward, type ForwardRow } from '#/chat/actions/forward';
import { ReactPop } from '#/chat/actions/ReactPop';
import { SelectBar } from '#/chat/actions/SelectBar';
import type { Starrable, useStars } from '#/chat/actions/useStars';
import type { DirectMessage } from '#/chat/data';
import { EditSheet } from '#/chat/dm/EditSheet';
import type { MessageActions } from '#/chat/dm/messageActions';
import { canEdit } from '#/chat/dm/talk';
import type { useSelection } from '#/chat/dm/useSelection';
import type { Quick } from '#/chat/quickReplies';
import { type Ask, Confirm } from '#/core/Confirm';

interface Props {
  me: string;
  /** The partner's first name. */
  first: string;
  selection: ReturnType<typeof useSelection>;
  actions: MessageActions;
  stars: ReturnType<typeof useStars>;
  quick: Quick;
  /** The member's own reaction to a message. */
  reactionTo(row: DirectMessage): string | undefined;
  nameOf(row: DirectMessage): string;
  onReact(row: DirectMessage, emoji: string): void;
  onReply(row: DirectMessage): void;
  tell(text: string): void;
  aside?: { left: number; right: number };
}

/** What can be done with the chosen messages, and the sheets that it opens. */
export function Chosen(props: Props) {
  const { me, first, selection, actions, stars, quick, nameOf, tell } = props;
  const { rows, heldAt, close } = selection;
  const [forwarding, setForwarding] = useState<ForwardRow[] | null>(null);
  const [editing, setEditing] = useState<DirectMessage | null>(null);
  const [ask, setAsk] = useState<Ask | null>(null);

  const one = rows.length === 1 ? rows[0]! : null;
  const mine = rows.every((row) => row.sender === me);
  const allStarred = rows.every((row) => stars.isStarred(row.id));
  /** The choice ends with every action. */
  const then = (run: () => unknown) => () => {
    close();
    run();
  };

  const askDelete = () =>
    setAsk({
      title: rows.length === 1 ? 'Delete this message?' : `Delete ${rows.length} messages?`,
      text: `It is deleted for you and ${first}.`,
      yes: 'Delete',
      danger: true,
      fn: then(() => actions.remove(rows)),
    });
  const star = () => {
    const named: Starrable[] = rows.map((row) => ({ ...row, name: nameOf(row) }));
    tell(stars.toggle(named) ? 'Starred.' : 'Star removed.');
  };
  const keepReply = (text: string) => {
    quick.add(text);
    tell('Saved as a quick reply ⚡ Find it in ⋮ › Quick replies.');
  };

  return (
    <>
      {rows.length ? (
        <SelectBar
          count={rows.length}
          onClose={close}
          actions={[
            one && { icon: 'arrow-undo', label: 'Reply', fn: then(() => props.onReply(one)) },
            mine && { icon: 'trash-outline', label: 'Delete', fn: askDelete },
            { icon: 'copy-outline', label: 'Copy', fn: then(() => actions.copy(rows)) },
            { icon: 'arrow-redo', label: 'Forward', fn: () => setForwarding(rows.map(asForward)) },
          ]}
          more={[
            one &&
              canEdit(one, me) && { icon: 'create-outline', text: 'Edit', fn: then(() => setEditing(one)) },
            {
              icon: allStarred ? 'star' : 'star-outline',
              text: allStarred ? 'Unstar' : 'Star',
              fn: then(star),
            },
            one && {
              icon: one.pinned_at ? 'pin' : 'pin-outline',
              text: one.pinned_at ? 'Unpin' : 'Pin',
              fn: then(() => actions.pin(one)),
            },
            one &&
              Boolean(one.body || one.kind !== 'text') && {
                icon: 'document-text-outline',
                text: 'Add text to note',
                fn: then(() => actions.toNote(one)),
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
                fn: then(() => actions.reportOne(one)),
              },
          ]}
        />
      ) : null}
      {one && heldAt !== null ? (
        <ReactPop
          y={heldAt}
          mine={mine}
          current={props.reactionTo(one)}
          onPick={(emoji) => props.onReact(one, emoji)}
          onClose={selection.closePop}
          aside={props.aside}
        />
      ) : null}
      {forwarding ? (
        <ForwardSheet
          rows={forwarding}
          me={me}
          onClose={() => setForwarding(null)}
          onDone={(text) => {
            setForwarding(null);
            close();
            tell(text);
          }}
        />
      ) : null}
      {editing ? (
        <EditSheet
          m={editing}
          onClose={() => setEditing(null)}
          onSave={(text) => actions.edit(editing, text)}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </>
  );
}
