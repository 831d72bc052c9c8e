import { useMemo, useRef, useState } from 'react';
import { type DirectMessage, markRead } from '#/chat/data';
import { hear, liveRows, REACTIONS, unreadFrom } from '#/chat/dm/talk';
import { useReactions } from '#/chat/reactions';
import { dmRoom, readMessages } from '#/chat/rooms';
import { dropRow, mergeRows } from '#/chat/rows';
import { useMessageList } from '#/chat/useMessageList';
import { useChannel } from '#/core/channel';
import { uuid } from '#/core/ids';
import { sendRow } from '#/core/outbox';
import { useCatchUp, watchStatus } from '#/notices/catchUp';
import { pushFor } from '#/notices/push';
import { isForeground } from '#/platform/appState';
import type { MessagePayload } from '#/social/message';

const CATCH_UP = 5000;
const NEWEST = 30;

interface World {
  say(text: string): void;
  /** Counts the member's unread messages again. */
  recount(): void;
  /** Cleared on this phone up to this time. */
  since?: string | null;
}

/** The messages between the member and a partner: read, heard live, caught up with, sent, reacted to. */
export function useTalk(me: string, partner: string, { say, recount, since }: World) {
  const room = useMemo(() => dmRoom(me, partner), [me, partner]);
  const reactions = useReactions('dm_reactions', me);
  /** Where the member had stopped reading when the conversation was opened. */
  const [unread, setUnread] = useState<{ id: string; count: number } | null>(null);
  const opened = useRef(false);

  const read = () => {
    // Nobody reads on a phone that lies in a pocket; the catch-up on return tells.
    if (isForeground()) markRead(me, partner).then(recount, () => {});
  };

  const list = useMessageList<DirectMessage>(room, me, {
    say,
    since,
    onRead(rows) {
      if (!opened.current) {
        opened.current = true;
        setUnread(unreadFrom(rows, me));
        read();
      }
      reactions.load(rows.map((row) => row.id));
    },
  });
  const { change, merge, drop, renew } = list;
  const listed = useRef(list.rows);
  listed.current = list.rows;

  const catchUp = async () => {
    const newest = await readMessages<DirectMessage>({ ...room, limit: NEWEST }).catch(() => []);
    if (!newest.length) return;
    const known = new Set(listed.current.map((row) => row.id));
    // After a long absence more is missing than this brings: the rows between would never come.
    if (known.size && newest.length === NEWEST && !newest.some((row) => known.has(row.id))) renew();
    else merge(newest);
    if (newest.some((row) => row.recipient === me && !row.read_at)) read();
  };
  useCatchUp(catchUp, [], CATCH_UP);

  useChannel(
    `dm-${me}-${partner}`,
    liveRows(me),
    (event, binding) => {
      if (binding === REACTIONS) {
        reactions.onEvent(event);
        return;
      }
      if (event.eventType === 'DELETE') drop(String(event.old.id));
      else change((rows) => hear(rows, event, partner));
      if (event.eventType === 'INSERT' && event.new.sender === partner) read();
    },
    watchStatus(() => {
      catchUp();
      // Those given while the channel was away.
      reactions.load(listed.current.slice(0, NEWEST).map((row) => row.id));
    }),
  );

  /** Ends when the message is stored, or waits on the phone; fails when the backend refuses it. */
  const send = async (payload: MessagePayload): Promise<void> => {
    const row = { ...payload, id: uuid(), recipient: partner };
    const created_at = new Date().toISOString();
    const placeholder = { ...row, sender: me, created_at, pending: true, sending: true };
    change((rows) => [placeholder, ...rows]);
    // Who answers has read.
    setUnread(null);
    const put = (stored?: DirectMessage) =>
      change((rows) => {
        const others = dropRow(rows, row.id);
        return stored ? mergeRows(others, [stored]) : others;
      });
    try {
      const { stored } = await sendRow(room.key, 'direct_messages', row, me);
      put(stored as unknown as DirectMessage | undefined);
      if (stored) pushFor({ dm_id: stored.id });
    } catch (error) {
      put();
      throw error;
    }
  };

  return { ...list, reactions, unread, send };
}
