import { useEffect, useState } from 'react';
import { accountNow, useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { useChannel } from '#/core/channel';
import type { Tables } from '#/core/database';
import { cardsOf } from '#/core/people';
import { banner, closeBanner, updateBanner } from '#/notices/banner';
import { useCatchUp, watchStatus } from '#/notices/catchUp';
import { COUNTED, type Update } from '#/notices/data';
import {
  hearChurch,
  hearPrivate,
  isOpenTalk,
  recountChurch,
  recountPrivate,
  recountSoon,
  startUnread,
  unread,
} from '#/notices/unread';
import { addUpdate, listUpdates, removeUpdate, startUpdates } from '#/notices/updates';

const POLL = 8000;
/** The live channel tells of what came, and of what was read on another phone. */
const JOINED_POLL = 60_000;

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

const catchUp = () => {
  recountPrivate();
  quietly(listUpdates);
};

/** Keeps the counts, the announcements and the banner true, for as long as the shell stands. */
export function useNotices(): void {
  const [account] = useAccount();
  const me = account?.user.id;
  const [joined, setJoined] = useState(false);

  useEffect(() => {
    // A private message is nobody else's business.
    closeBanner();
    quietly(startUnread);
    quietly(startUpdates);
    catchUp();
  }, [me]);
  useCatchUp(recountPrivate, [me], joined ? JOINED_POLL : POLL);
  useCatchUp(recountChurch, [me], 0);
  useCatchUp(listUpdates, [me], 0);

  const onStatus = watchStatus(catchUp);
  useChannel(
    'notices',
    [
      { event: '*', table: 'updates' },
      ...(me
        ? ([
            { event: '*', table: 'direct_messages', filter: `recipient=eq.${me}` },
            { event: '*', table: 'church_reads' },
          ] as const)
        : []),
    ],
    (change) => {
      if (change.table === 'updates') {
        if (change.eventType === 'INSERT') tellOfUpdate(change.new);
        else if (change.eventType === 'DELETE') removeUpdate(change.old.id!);
      } else if (change.table === 'church_reads') recountChurch();
      else if (change.eventType === 'INSERT') quietly(() => tellOfMessage(change.new));
      else recountSoon();
    },
    (status) => {
      setJoined(status === 'SUBSCRIBED');
      onStatus(status);
    },
  );
  // All that the church says goes to every phone that listens: one whose badge can't show more stays away.
  const full = unread.use(({ church }) => church >= COUNTED);
  useChannel(
    full ? null : 'unread',
    [{ event: '*', table: 'messages' }],
    hearChurch,
    watchStatus(recountChurch),
  );
}
