import { memo, useMemo } from 'react';
import type { DirectMessage } from '#/chat/data';
import { chips } from '#/chat/reactions';
import { Bubble } from '#/social/Bubble';
import type { Author } from '#/social/bubble/Face';

const HEART = '\u2764\uFE0F';

/** What a message asks of its conversation. The record stays the same for as long as the screen is open. */
export interface Touches {
  hold(row: DirectMessage, y: number): void;
  select(row: DirectMessage): void;
  react(row: DirectMessage, emoji: string): void;
  reply(row: DirectMessage): void;
  jump(id: string): void;
  open(row: DirectMessage): void;
  person(): void;
}

interface Props {
  m: DirectMessage;
  me: string;
  /** The partner. */
  who: Author;
  /** Member to emoji. */
  reactions?: Readonly<Record<string, string>>;
  /** Written right after another of the same author. */
  follows: boolean;
  selected: boolean;
  selecting: boolean;
  touches: Touches;
}

/** One message; drawn again only when something about it has changed. */
export const MessageItem = memo(({ m, me, who, reactions, follows, selected, selecting, touches }: Props) => {
  const mine = m.sender === me;
  const given = useMemo(
    () => (reactions ? chips({ [m.id]: reactions }, m.id, me) : []),
    [reactions, m.id, me],
  );
  return (
    <Bubble
      m={m}
      mine={mine}
      who={mine ? null : who}
      read={mine ? Boolean(m.read_at) : undefined}
      reactions={given}
      follows={follows}
      selected={selected}
      selecting={selecting}
      onReact={(emoji) => touches.react(m, emoji)}
      onDoubleTap={() => touches.react(m, HEART)}
      onOpenMedia={touches.open}
      onPressPerson={touches.person}
      onPressReply={() => m.reply_to && touches.jump(m.reply_to)}
      onSwipeReply={() => touches.reply(m)}
      onLongPress={(event) => touches.hold(m, event.nativeEvent.pageY)}
      onSelect={() => touches.select(m)}
    />
  );
});
