import { useEffect, useRef } from 'react';
import type { CallRow } from '#/calls/call';
import { callState, happen, ring, useCallState } from '#/calls/calls';
import { readCall, ringingFor } from '#/calls/data';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { useChannel } from '#/core/channel';
import { hasBackend } from '#/core/settings';
import { isForeground, onForeground } from '#/platform/appState';

const EVERY = 4000;
/** While the live channel stands it tells of a new call: a look now and then still comes before its caller gives up. */
const JOINED = 30_000;

const take = (row: CallRow) => happen({ type: 'row', row, now: Date.now() });

/** Makes up for a live row that never came. */
async function check(me: string): Promise<void> {
  const state = callState();
  if (!state) {
    const id = await ringingFor(me);
    if (id) await ring(id);
    return;
  }
  if (!state.call || state.ended) return;
  const row = await readCall(state.call.id);
  if (row) take(row);
}

/** Rings for calls, and follows those of this phone, as long as somebody is signed in. */
export function useCallWatch(): void {
  const [account] = useAccount();
  const me = hasBackend ? account?.user.id : undefined;
  const joined = useRef(false);
  const looked = useRef(0);
  const owner = useRef(me);
  const isFree = !useCallState();
  const look = () => {
    looked.current = Date.now();
    if (me) quietly(() => check(me));
  };

  useChannel(
    me ? `calls-${me}` : null,
    [
      { event: 'INSERT', table: 'calls', filter: `callee=eq.${me}` },
      { event: 'UPDATE', table: 'calls', filter: `callee=eq.${me}` },
      { event: 'UPDATE', table: 'calls', filter: `caller=eq.${me}` },
    ],
    ({ new: call }) => {
      take(call);
      // Also one that this phone had answered by calling back, and then hung up.
      if (call.callee === me && call.status === 'ringing') quietly(() => ring(call.id));
    },
    (status) => {
      joined.current = status === 'SUBSCRIBED';
      if (joined.current) look();
    },
  );

  // Another window may have signed them out in the middle of a call. Whose sign-in has ended by itself goes on talking.
  useEffect(() => {
    if (!me) return;
    if (owner.current && owner.current !== me) happen({ type: 'handed on' });
    owner.current = me;
  }, [me]);
  // Somebody may have rung while another call, or its last screen, was on.
  useEffect(() => {
    if (isFree) look();
  }, [isFree, me]);
  useEffect(() => {
    if (!me) return;
    const stop = onForeground(look);
    const timer = setInterval(() => {
      const told = joined.current && !callState();
      if (isForeground() && (!told || Date.now() - looked.current >= JOINED)) look();
    }, EVERY);
    return () => {
      stop();
      clearInterval(timer);
      joined.current = false;
    };
  }, [me]);
}
