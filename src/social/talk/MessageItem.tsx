import { memo, useCallback, useMemo } from 'react';
import type { GestureResponderEvent } from 'react-native';
import { Bubble } from '#/social/Bubble';
import type { Author } from '#/social/bubble/Face';
import { authorOf } from '#/social/message';
import { chips } from '#/social/talk/reactions';
import type { TalkRow } from '#/social/talk/room';

/** What a message asks of its conversation. The record stays the same for as long as the screen is open. */
export interface MessageHandlers {
  hold(row: TalkRow, y: number): void;
  select(row: TalkRow): void;
  react(row: TalkRow, emoji: string): void;
  reply?(row: TalkRow): void;
  jump(id: string): void;
  open(row: TalkRow): void;
  person(author: Author): void;
}

interface Props {
  m: TalkRow;
  me: string | undefined;
  /** Its author. */
  who: Author;
  /** The name of the quoted message's author. */
  quoted?: string;
  named?: boolean;
  ticks?: boolean;
  emoji?: string;
  byCount?: boolean;
  /** Member to emoji. */
  reactions?: Readonly<Record<string, string>>;
  selected: boolean;
  selecting: boolean;
  touches: MessageHandlers;
}

/** One message; drawn again only when something about it has changed. */
export const MessageItem = memo((props: Props) => {
  const { m, me, who, emoji, byCount, reactions, touches } = props;
  const mine = authorOf(m) === me;
  const given = useMemo(
    () => (reactions ? chips({ [m.id]: reactions }, m.id, me, byCount) : []),
    [reactions, m.id, me],
  );
  // The same for as long as the message is: what stands in it need not be drawn again.
  const hold = useCallback(
    ({ nativeEvent }: GestureResponderEvent) => touches.hold(m, nativeEvent.pageY),
    [m, touches],
  );
  return (
    <Bubble
      m={m}
      mine={mine}
      who={mine ? null : who}
      quoted={props.quoted}
      showName={props.named}
      read={mine && props.ticks ? Boolean(m.read_at) : undefined}
      reactions={given}
      selected={props.selected}
      selecting={props.selecting}
      onReact={(each) => touches.react(m, each)}
      onDoubleTap={emoji ? () => touches.react(m, emoji) : undefined}
      onOpenMedia={touches.open}
      onPressPerson={() => touches.person(who)}
      onPressReply={() => m.reply_to && touches.jump(m.reply_to)}
      onSwipeReply={touches.reply && (() => touches.reply?.(m))}
      onLongPress={hold}
      onSelect={() => touches.select(m)}
    />
  );
});
