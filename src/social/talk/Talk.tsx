import { type ReactElement, type ReactNode, useDeferredValue, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { Told } from '#/core/Heard';
import { useTheme } from '#/core/theme';
import type { Author } from '#/social/bubble/Face';
import { ChatBackdrop } from '#/social/ChatBackdrop';
import { Composer } from '#/social/Composer';
import { authorOf, follows, preview } from '#/social/message';
import { usePending } from '#/social/outbox/outbox';
import { Viewer } from '#/social/players/Viewer';
import { chosenRows } from '#/social/talk/choosing';
import { Hello } from '#/social/talk/Hello';
import { type MessageHandlers, MessageItem } from '#/social/talk/MessageItem';
import { MessageList, TALK_WIDTH } from '#/social/talk/MessageList';
import type { TalkRow } from '#/social/talk/room';
import { olderThan, shownRows, withPending } from '#/social/talk/shown';
import { TalkContext, type Talk as TalkObject } from '#/social/talk/talk';
import { UnreadLine } from '#/social/talk/UnreadLine';
import { useTalkStyles } from '#/social/talkStyles';

/** How a conversation looks and answers touches, apart from its messages. */
export interface TalkFace {
  /** The members who write here, by id. */
  authors: ReadonlyMap<string, Author>;
  /** They are still being read: no message shows under a name that isn't its author's. */
  unknown?: boolean;
  /** Where more than two write, others' messages bear their names: each, or the first of those in a row. */
  named?: 'each' | 'first';
  /** Own messages show whether they were read. */
  ticks?: boolean;
  /** What a double tap gives. */
  emoji?: string;
  /** Reactions stand by their number. */
  byCount?: boolean;
  /** In the empty field. */
  placeholder: string;
  onPerson(author: Author): void;
  /** A guest wants to take part. */
  onJoin?(): void;
  /** In place of choosing a held message. */
  onHold?(row: TalkRow): void;
  onTyping?(on: boolean): void;
}

interface Props extends TalkFace {
  talk: TalkObject;
  /** Who or what this is, and what has to stand above the messages. */
  head?: ReactNode;
  /** In place of the messages while there are none to show. */
  empty(searching: boolean): ReactNode;
  /** Above the first message of all. */
  beginning?: ReactElement;
  /** Right above the field. */
  above?: ReactNode;
  /** In place of the field, for those who can't write; null shows the field. */
  foot?: ReactNode;
  /** What a choice of messages offers. Comes first: a keyboard gets there without going through them all. */
  chosen?: ReactNode;
  /** Menus and sheets. */
  children?: ReactNode;
}

const NOBODY: Author = { id: '', name: 'Member' };

/** One conversation on the screen, whatever its kind. */
export function Talk(props: Props) {
  const { talk, head, empty, foot = null } = props;
  const kit = useTalkStyles();
  const { colors } = useTheme();
  const { room, state, say } = talk;
  const { me } = room;
  const now = state.use();
  const { rows, since, search, unread, found, reactions } = now;
  // Who is here just now changes most messages of a screen, and is in no hurry.
  const authors = useDeferredValue(props.authors);
  const writer = (row: TalkRow) => authors.get(authorOf(row)) ?? props.authors.get(authorOf(row)) ?? NOBODY;
  const [viewed, setViewed] = useState<TalkRow | null>(null);

  const queued = usePending(room.key, me, (row) => talk.stored(row as unknown as TalkRow));
  const shown = useMemo(() => {
    // Stored, though the answer was lost: it is here already, and the outbox will find out.
    const listed = new Set(queued.length ? rows.map((row) => row.id) : []);
    const pending = queued.filter((row) => !listed.has(row.stored_id)) as unknown as TalkRow[];
    return shownRows(withPending(rows, pending), { since, search });
  }, [queued, rows, since, search]);
  // What the member just sent is there before the first messages and their authors are, and stays.
  const reading = now.phase === 'loading' && !shown.length;
  const stands = useRef(false);
  const nameless = props.unknown && !stands.current && shown.some((row) => authorOf(row) !== me);
  const waiting = reading || since === undefined || nameless;
  stands.current ||= !waiting && shown.length > 0;
  const looking = Boolean(search?.trim());
  const searched = looking && olderThan(now) ? rows.length : null;
  const chosen = useMemo(() => chosenRows(now), [now.chosen, rows]);

  const nameOf = (row: TalkRow) => (authorOf(row) === me ? 'You' : writer(row).name);
  const quotedBy = ({ reply_to }: TalkRow) => {
    const quoted = reply_to && rows.find(({ id }) => id === reply_to);
    return quoted ? authors.get(authorOf(quoted))?.name : undefined;
  };
  const reply = (row: TalkRow) => talk.reply(row, nameOf(row));
  const came = rows.find((row) => authorOf(row) !== me);
  const touches = useRef({} as MessageHandlers).current;
  Object.assign(touches, {
    hold: props.onHold ?? talk.hold,
    select: talk.tap,
    react(row, emoji) {
      talk.unchoose();
      talk.react(row, emoji);
    },
    reply: me ? reply : undefined,
    jump: talk.jump,
    open: setViewed,
    person: props.onPerson,
  } satisfies MessageHandlers);

  talk.view.join = props.onJoin;

  const selecting = chosen.length > 0;
  const extra = useMemo(
    () => [reactions, chosen, authors, unread, found],
    [reactions, chosen, authors, unread, found],
  );
  return (
    <TalkContext.Provider value={talk}>
      <View style={styles.screen}>
        <ChatBackdrop />
        {props.chosen}
        {head}
        {waiting ? (
          <View style={styles.wait}>
            <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
          </View>
        ) : shown.length || searched !== null ? (
          <MessageList
            view={talk.view}
            rows={shown}
            extra={extra}
            onOlder={talk.older}
            searched={searched}
            empty={searched === null ? null : empty(true)}
            beginning={now.whole && !looking ? props.beginning : undefined}
            onNewest={talk.newest}
            draw={(m, older) => (
              <>
                {unread?.id === m.id ? <UnreadLine count={unread.count} /> : null}
                <MessageItem
                  m={m}
                  me={me}
                  who={writer(m)}
                  quoted={quotedBy(m)}
                  named={props.named === 'each' || (props.named === 'first' && !follows(m, older))}
                  ticks={props.ticks}
                  emoji={props.emoji}
                  byCount={props.byCount}
                  reactions={reactions[m.id]}
                  selected={found === m.id || chosen.includes(m)}
                  selecting={selecting}
                  touches={touches}
                />
              </>
            )}
          />
        ) : now.phase === 'failed' && !rows.length ? (
          <Hello
            title="The messages aren’t here yet"
            text="They show as soon as this phone can fetch them."
            searching={false}
          />
        ) : (
          empty(looking)
        )}
        {now.phase === 'read' && (
          <Told
            at={came && Date.parse(came.created_at)}
            words={came && `${nameOf(came)}: ${preview(came)}`}
          />
        )}
        {now.notice ? (
          <Pressable role="alert" aria-live="assertive" onPress={() => say('')}>
            <Text style={kit.notice}>{now.notice}</Text>
          </Pressable>
        ) : null}
        {foot ?? (
          <View style={styles.field}>
            {props.above}
            <Composer
              userId={me ?? ''}
              room={room.key}
              onSend={talk.send}
              onFiles={() => talk.search(null)}
              placeholder={props.placeholder}
              onNotice={say}
              replyTo={now.replyTo}
              onCancelReply={talk.cancelReply}
              onTyping={props.onTyping}
            />
          </View>
        )}
        {props.children}
        {viewed ? <Viewer m={viewed} onClose={() => setViewed(null)} /> : null}
      </View>
    </TalkContext.Provider>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  field: { width: '100%', maxWidth: TALK_WIDTH, alignSelf: 'center' },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
