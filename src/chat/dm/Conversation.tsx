import { useEffect, useMemo, useRef, useState } from 'react';
import { ActivityIndicator, Pressable, StyleSheet, Text, View } from 'react-native';
import { useStars } from '#/chat/actions/useStars';
import type { DirectMessage } from '#/chat/data';
import { BlockedBar, FindBar, Hello, PinnedBar, UnreadLine } from '#/chat/dm/bars';
import { Chosen } from '#/chat/dm/Chosen';
import { Head } from '#/chat/dm/Head';
import { MediaGrid } from '#/chat/dm/MediaGrid';
import { MessageItem, type Touches } from '#/chat/dm/MessageItem';
import { messageActions } from '#/chat/dm/messageActions';
import { TalkMenu } from '#/chat/dm/TalkMenu';
import { pinnedRows, shownRows } from '#/chat/dm/talk';
import { useCleared } from '#/chat/dm/useCleared';
import { useNotice } from '#/chat/dm/useNotice';
import { usePartner } from '#/chat/dm/usePartner';
import { useSelection } from '#/chat/dm/useSelection';
import { useTalk } from '#/chat/dm/useTalk';
import { MessageList, type MessageListHandle, TALK_WIDTH } from '#/chat/MessageList';
import { useQuickReplies } from '#/chat/quickReplies';
import { useAccount } from '#/core/account';
import { plainError } from '#/core/errors';
import { useWide } from '#/core/layout';
import type { Person } from '#/core/people';
import { useTheme } from '#/core/theme';
import { openTalk, recountPrivate } from '#/notices/unread';
import { ChatBackdrop } from '#/social/ChatBackdrop';
import { Composer, type ReplyTarget } from '#/social/Composer';
import { useKit } from '#/social/kitStyles';
import { follows } from '#/social/message';
import { Viewer } from '#/social/players/Viewer';
import { useSeen } from '#/social/presence';
import { pairRoom, useTyping } from '#/social/typing';

/** How long a message that was looked up stays marked. */
const FOUND_MS = 1400;

interface Props {
  me: string;
  partner: Person;
  onBack(): void;
  onOpenProfile(partner: Person): void;
  onNewGroup?(partner: Person): void;
}

/** The private conversation with one other member. Another partner needs a screen of its own (a `key`). */
export function Conversation({ me, partner, onBack, onOpenProfile, onNewGroup }: Props) {
  const kit = useKit();
  const { colors } = useTheme();
  const [account] = useAccount();
  const { content, width } = useWide();
  const { notice, say, tell } = useNotice();
  const { since, clear } = useCleared(me, partner.id);
  const talk = useTalk(me, partner.id, { say, recount: recountPrivate, since });
  const { rows, change, pending, loading, reactions, unread, send } = talk;
  const person = usePartner(me, partner, { say, tell });
  const { first, blocked } = person;
  const stars = useStars(`dm-${partner.id}`);
  const quick = useQuickReplies();
  const seen = useSeen(partner.id);
  const typing = useTyping(blocked ? null : `dm-${pairRoom(me, partner.id)}`, me, account?.profile.name);
  const [search, setSearch] = useState<string | null>(null);
  const [replyTo, setReplyTo] = useState<ReplyTarget | null>(null);
  const [open, setOpen] = useState<'menu' | 'media' | null>(null);
  const [found, setFound] = useState<string | null>(null);
  const [viewed, setViewed] = useState<DirectMessage | null>(null);
  const list = useRef<MessageListHandle>(null);

  useEffect(() => openTalk(partner.id), []);

  const nameOf = (row: DirectMessage) => (row.sender === me ? 'You' : partner.name);
  const shown = useMemo(
    () => shownRows([...(pending as unknown as DirectMessage[]), ...rows], { since, search: search ?? '' }),
    [pending, rows, since, search],
  );
  const pinned = useMemo(() => pinnedRows(rows), [rows]);
  const selection = useSelection(shown);
  const actions = messageActions({ change, drop: talk.drop, nameOf, say, tell });
  const who = useMemo(
    () => ({ ...partner, verified: partner.is_verified, online: seen.online }),
    [partner, seen.online],
  );

  const jump = (id: string) => {
    list.current?.jump(id);
    setFound(id);
  };
  useEffect(() => {
    const timer = found ? setTimeout(() => setFound(null), FOUND_MS) : undefined;
    return () => clearTimeout(timer);
  }, [found]);
  const reply = (row: DirectMessage) => setReplyTo({ ...row, name: nameOf(row) });
  const react = async (row: DirectMessage, emoji: string) => {
    selection.close();
    const problem = await reactions.react(row.id, emoji);
    if (problem) say(problem);
  };
  const touches = useRef({} as Touches).current;
  Object.assign(touches, {
    hold: selection.hold,
    select: selection.tap,
    react,
    reply,
    jump,
    open: setViewed,
    person: () => onOpenProfile(partner),
  } satisfies Touches);

  const free = Math.max(0, (content - TALK_WIDTH) / 2);
  const selecting = selection.rows.length > 0;
  const extra = useMemo(
    () => [reactions.map, selection.rows, who, unread, found],
    [reactions.map, selection.rows, who, unread, found],
  );
  return (
    <View style={styles.screen}>
      <ChatBackdrop />
      {/* Before the messages: a keyboard gets to its buttons without going through them all. */}
      <Chosen
        me={me}
        first={first}
        selection={selection}
        actions={actions}
        stars={stars}
        quick={quick}
        reactionTo={(row) => reactions.map[row.id]?.[me]}
        nameOf={nameOf}
        onReact={react}
        onReply={reply}
        tell={tell}
        aside={{ left: width - content + free, right: free }}
      />
      <Head
        partner={partner}
        seen={seen}
        typing={typing.names.length > 0}
        onBack={onBack}
        onProfile={() => onOpenProfile(partner)}
        onCall={person.call}
        onMenu={() => setOpen('menu')}
      />
      {search === null ? (
        <PinnedBar pinned={pinned} onJump={({ id }) => jump(id)} onUnpin={actions.pin} />
      ) : (
        <FindBar search={search} found={shown.length} onSearch={setSearch} onClose={() => setSearch(null)} />
      )}
      {loading || since === undefined ? (
        <View style={styles.wait}>
          <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
        </View>
      ) : shown.length ? (
        <MessageList
          ref={list}
          rows={shown}
          extra={extra}
          onOlder={talk.older}
          onNewest={talk.newest}
          draw={(m, older) => (
            <>
              {unread?.id === m.id ? <UnreadLine count={unread.count} /> : null}
              <MessageItem
                m={m}
                me={me}
                who={who}
                reactions={reactions.map[m.id]}
                follows={unread?.id !== m.id && follows(m, older)}
                selected={found === m.id || selection.rows.includes(m)}
                selecting={selecting}
                touches={touches}
              />
            </>
          )}
        />
      ) : (
        <Hello partner={partner} first={first} searching={Boolean(search?.trim())} />
      )}
      {notice ? (
        <Pressable role="alert" onPress={() => say('')}>
          <Text style={kit.notice}>{notice}</Text>
        </Pressable>
      ) : null}
      {blocked ? (
        <BlockedBar first={first} onUnblock={person.toggleBlock} />
      ) : (
        <View style={styles.field}>
          <Composer
            userId={me}
            room={`dm:${partner.id}`}
            onSend={send}
            placeholder={`Message ${first}`}
            onNotice={say}
            replyTo={replyTo}
            onCancelReply={() => setReplyTo(null)}
            onTyping={typing.signal}
          />
        </View>
      )}
      <TalkMenu
        open={open === 'menu'}
        onClose={() => setOpen(null)}
        first={first}
        muted={person.muted}
        blocked={blocked}
        stars={stars}
        quick={quick}
        onProfile={() => onOpenProfile(partner)}
        onSearch={() => setSearch('')}
        onMedia={() => setOpen('media')}
        onJump={jump}
        onSend={(body) => send({ kind: 'text', body }).catch((error) => say(plainError(error)))}
        onMute={person.toggleMute}
        onNewGroup={onNewGroup && (() => onNewGroup(partner))}
        onClear={() => {
          clear(rows.find((row) => !row.pending)?.created_at ?? new Date().toISOString());
          tell('Chat cleared on this phone.');
        }}
        onBlock={person.toggleBlock}
        onReport={() => person.reportAndBlock(rows)}
      />
      {open === 'media' ? <MediaGrid rows={rows} onClose={() => setOpen(null)} /> : null}
      {viewed ? <Viewer m={viewed} onClose={() => setViewed(null)} /> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  screen: { flex: 1 },
  field: { width: '100%', maxWidth: TALK_WIDTH, alignSelf: 'center' },
  wait: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
