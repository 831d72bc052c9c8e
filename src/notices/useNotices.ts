import { useEffect, useState } from 'react';
import { accountNow, useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { useChannel } from '#/core/channel';
import type { Tables } from '#/core/database';
import { cardsOf } from '#/core/people';
import { banner, closeBanner, updateBanner } from '#/notices/banner';
import { useCatchUp, watchStatus } from '#/notices/catchUp';
import type { Update } from '#/notices/data';
import {
  hearChurch,
  hearPrivate,
  isOpenTalk,
  recountChurch,
  recountPrivate,
  startUnread,
} from '#/notices/unread';
import { addUpdate, listUpdates, startUpdates } from '#/notices/updates';

const POLL = 8000;
/** The live channel tells of what came, and of what was read on another phone. */
const JOINED_POLL = 60_000;
const GATHER = 500;

let counting: ReturnType<typeof setTimeout> | undefined;
/** Opening a conversation marks all its messages as read: they are counted once. */
function recountSoon() {
  clearTimeout(counting);
  counting = setTimeout(recountPrivate, GATHER);
}

async function tellOfMessage(row: Tables['direct_messages']['Row']) {
  const from = row.sender;
  hearPrivate(from);
  if (isOpenTalk(from)) return;
  const card = (await cardsOf([from])).get(from);
  // Meanwhile the member may have signed out, or opened the conversation.
  if (accountNow()?.user.id !== row.recipient || isOpenTalk(from)) return;
  banner.set({
    key: `d${row.id}`,
    kind: 'dm',
    title: card?.name || 'New message',
    message: row,
    from,
    avatar_path: card?.avatar_path,
  });
}

function tellOfUpdate(update: Update) {
  addUpdate(update);
  const item = update.author === accountNow()?.user.id ? null : updateBanner(update);
  if (item) banner.set(item);
}

const catchUpOnChurch = () => {
  recountChurch();
  quietly(listUpdates);
};
const catchUp = () => {
  recountPrivate();
  catchUpOnChurch();
};

/** Keeps the counts, the announcements and the banner true, for as long as the shell stands. */
export function useNotices(): void {
  const [account] = useAccount();
  const me = account?.user.id;
  const [joined, setJoined] = useState(false);

  useEffect(() => {
    quietly(startUnread);
    quietly(startUpdates);
  }, []);
  useEffect(() => {
    // A private message is nobody else's business.
    closeBanner();
    catchUp();
  }, [me]);
  useCatchUp(recountPrivate, [me], joined ? JOINED_POLL : POLL);
  useCatchUp(catchUpOnChurch, [me], 0);

  const onStatus = watchStatus(catchUp);
  useChannel(
    `notify-${me ?? 'guest'}`,
    [
      { event: 'INSERT', table: 'messages' },
      { event: 'INSERT', table: 'updates' },
      ...(me
        ? (['INSERT', 'UPDATE'] as const).map((event) => ({
            event,
            table: 'direct_messages' as const,
            filter: `recipient=eq.${me}`,
          }))
        : []),
    ],
    (change) => {
      if (change.table === 'messages') hearChurch(change.new.user_id);
      else if (change.table === 'updates') tellOfUpdate(change.new);
      else if (change.eventType === 'UPDATE') recountSoon();
      else quietly(() => tellOfMessage(change.new));
    },
    (status) => {
      setJoined(status === 'SUBSCRIBED');
      onStatus(status);
    },
  );
}
