import { useEffect, useState } from 'react';
import { useFailing } from '#/core/async';
import { useChannel } from '#/core/channel';
import { useCatchUp, watchStatus } from '#/notices/catchUp';
import type { Room } from '#/social/talk/room';
import { createTalk, type Talk } from '#/social/talk/talk';

const EVERY = 5000;

const wakes = watchStatus(() => {});

/** Opens a conversation for as long as its screen is there. Another one needs a screen of its own (a `key`). */
export function useRoom(make: () => Room): Talk {
  const [talk] = useState(() => createTalk(make()));
  const { key, table, live = [{ event: '*', table }], reactions } = talk.room;
  talk.view.fail = useFailing(talk.say);
  useEffect(() => talk.start(), []);
  useChannel(
    key,
    reactions ? [...live, { event: '*', table: reactions }] : live,
    (change) => {
      if (change.table === 'message_reactions' || change.table === 'dm_reactions') talk.hearReaction(change);
      else talk.hear(change);
    },
    (status) => {
      wakes(status);
      talk.connected(status === 'SUBSCRIBED').catch(() => {});
    },
  );
  useCatchUp(talk.returned, [], 0);
  useCatchUp(talk.check, [], EVERY);
  return talk;
}
