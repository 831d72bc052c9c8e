import { useState } from 'react';
import { ForwardSheet } from '#/chat/actions/ForwardSheet';
import { asForward, type ForwardRow } from '#/chat/actions/forward';
import { MessageEditor } from '#/chat/actions/MessageEditor';
import { ReactPop } from '#/chat/actions/ReactPop';
import { type BarAction, type Maybe, type Offer, SelectBar } from '#/chat/actions/SelectBar';
import { copy } from '#/chat/actions/work';
import { type Ask, Confirm } from '#/core/Confirm';
import { useWide } from '#/core/layout';
import { authorOf } from '#/social/message';
import { chosenRows } from '#/social/talk/choosing';
import { TALK_WIDTH } from '#/social/talk/MessageList';
import type { TalkRow } from '#/social/talk/room';
import { type Stars, useStars } from '#/social/talk/stars';
import { type Talk, useTalk } from '#/social/talk/talk';

/** The chosen messages, and what a conversation may offer for them. */
export interface Choice {
  talk: Talk;
  rows: TalkRow[];
  /** The message, when only one is chosen. */
  one: TalkRow | null;
  /** All chosen messages are the member's own. */
  mine: boolean;
  stars: Stars;
  /** All chosen messages have a star. */
  starred: boolean;
  /** The choice ends, and then this runs. */
  then(run: () => unknown): () => void;
  ask(question: Ask): void;
  edit(row: TalkRow): void;
  /** These three are the same in every conversation. */
  reply: Maybe<BarAction>;
  copy: BarAction;
  forward: BarAction;
}

interface Props {
  nameOf(row: TalkRow): string;
  offer(choice: Choice): Offer;
  /** Fails with an error to show. */
  onEdit?(row: TalkRow, text: string): Promise<void>;
}

/** What can be done with the chosen messages, and the sheets that it opens. */
export function Chosen({ nameOf, offer, onEdit }: Props) {
  const talk = useTalk();
  const { me } = talk.room;
  const now = talk.state.use();
  const rows = chosenRows(now);
  const { content, width } = useWide();
  const stars = useStars(talk.room);
  const [forwarding, setForwarding] = useState<ForwardRow[] | null>(null);
  const [editing, setEditing] = useState<TalkRow | null>(null);
  const [ask, setAsk] = useState<Ask | null>(null);

  const one = rows.length === 1 ? rows[0]! : null;
  const mine = rows.every((row) => authorOf(row) === me);
  const close = talk.unchoose;
  const then = (run: () => unknown) => () => {
    close();
    run();
  };
  const offered = () =>
    offer({
      talk,
      rows,
      one,
      mine,
      stars,
      starred: rows.every((row) => stars.stars.some(({ id }) => id === row.id)),
      then,
      ask: setAsk,
      edit: setEditing,
      reply: one && { icon: 'arrow-undo', label: 'Reply', fn: then(() => talk.reply(one, nameOf(one))) },
      copy: { icon: 'copy-outline', label: 'Copy', fn: then(() => copy(talk, rows, nameOf)) },
      forward: { icon: 'arrow-redo', label: 'Forward', fn: () => setForwarding(rows.map(asForward)) },
    });

  const free = Math.max(0, (content - TALK_WIDTH) / 2);
  const { heldAt } = now.chosen;
  return (
    <>
      {rows.length ? <SelectBar count={rows.length} onClose={close} {...offered()} /> : null}
      {one && heldAt !== null ? (
        <ReactPop
          y={heldAt}
          mine={mine}
          current={me && now.reactions[one.id]?.[me]}
          onPick={(emoji) => {
            close();
            talk.react(one, emoji);
          }}
          onClose={talk.closePop}
          aside={{ left: width - content + free, right: free }}
        />
      ) : null}
      {forwarding && me ? (
        <ForwardSheet
          rows={forwarding}
          onClose={() => setForwarding(null)}
          onDone={() => {
            setForwarding(null);
            close();
          }}
          say={talk.say}
        />
      ) : null}
      {editing && onEdit ? (
        <MessageEditor
          m={editing}
          onClose={() => setEditing(null)}
          onSave={(text) => onEdit(editing, text)}
        />
      ) : null}
      <Confirm ask={ask} onClose={() => setAsk(null)} />
    </>
  );
}
