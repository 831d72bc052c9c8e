import { useEffect } from 'react';
import { type AccountRecord, accountKnown } from '#/core/account';
import { quietly } from '#/core/async';
import { supabase } from '#/core/backend';
import type { GoTo } from '#/core/navigation';
import { type NotificationData, routeOfNotice } from '#/notices/noticeRoute';
import { onForeground } from '#/platform/appState';
import {
  askPermission,
  type Channel,
  channels,
  lastTap,
  onPushToken,
  onTap,
  permission,
  pushToken,
} from '#/platform/notifications';

const buzz = [0, 250, 150, 250];
const CHANNELS: Channel[] = [
  { id: 'church_alerts', name: 'Church news and meetings', vibration: buzz },
  { id: 'private_msgs', name: 'Private messages', vibration: buzz },
  { id: 'church_chat', name: 'Church chat', vibration: buzz },
  {
    id: 'incoming_calls',
    name: 'Calls',
    description: 'Someone is calling you',
    vibration: [0, 1000, 700, 1000, 700, 1000, 700, 1000],
  },
  // For a notice that may have rung here already.
  { id: 'no_sound', name: 'Notices without a sound' },
];
/** Channels of earlier versions. */
const GONE = ['updates', 'messages', 'chat'];
const AGAIN = 600_000;
const RETRY = 15_000;
/** So long a try that has failed may still arrive, and take the phone from the next member. */
const LATE = 60_000;

let lastGuest = true;
let newest = 0;
let retry: ReturnType<typeof setTimeout> | undefined;
let failed = 0;
let running: Promise<unknown> = Promise.resolve();

/**
 * Tried until it succeeds, and for a while after that: a member who signs in would hear of nothing, and one who signs out
 * without a network would leave a phone that goes on showing their private messages.
 */
async function sendToken(token: string, guest: boolean): Promise<void> {
  const name = guest ? 'register_guest_token' : 'register_push_token';
  const answer = await supabase?.rpc(name, { t: token, p: 'android' });
  // One that was for who had the phone before may have arrived last.
  if (answer?.error || guest !== lastGuest) failed = Date.now();
  clearTimeout(retry);
  // Also below zero: the phone's clock may have been set back.
  if (Math.abs(Date.now() - failed) < LATE)
    retry = setTimeout(() => quietly(() => register(lastGuest, false)), RETRY);
}

/** Makes the channels and answers whether notices are allowed. */
async function allowed(ask: boolean): Promise<string> {
  await channels(CHANNELS, GONE);
  const status = await permission();
  return status !== 'granted' && ask ? askPermission() : status;
}

/**
 * Answers whether notices are allowed, and then hands the phone's token to the backend, for a member or a signed-out
 * phone. Runs follow one another, and only the newest identity sends: a slow guest run must not take the phone from the
 * member.
 */
function register(guest: boolean, ask: boolean): Promise<string> {
  lastGuest = guest;
  const turn = ++newest;
  const status = allowed(ask);
  const before = running;
  const run = async () => {
    const isAllowed = (await status) === 'granted';
    await before;
    const token = isAllowed && (await pushToken());
    if (token && turn === newest) await sendToken(token, guest);
  };
  running = run().catch(() => {});
  return status;
}

/** Asks for permission and registers; answers the final status, or "error". */
export const askNotifications = (): Promise<string> => register(lastGuest, true).catch(() => 'error');

/** Keeps the phone registered, and opens what a tapped notice names; a call rings instead. */
export function usePush(
  account: AccountRecord | null,
  ready: boolean,
  route: GoTo,
  ring: (call: string) => void,
): void {
  const id = account?.user.id;
  useEffect(() => {
    if (!supabase || !ready || !accountKnown()) return;
    const guest = !id;
    let last = Date.now();
    quietly(() => register(guest, false));
    const stopForeground = onForeground(() => {
      if (Date.now() - last <= AGAIN) return;
      last = Date.now();
      quietly(() => register(guest, false));
    });
    const stopToken = onPushToken((token) => quietly(() => sendToken(token, guest)));
    return () => {
      stopForeground();
      stopToken();
    };
  }, [id, ready]);

  useEffect(() => {
    const open = (data: NotificationData | null | undefined) => {
      if (!data) return;
      if (data.type === 'call') {
        if (data.id) ring(data.id);
        return;
      }
      const to = routeOfNotice(data);
      if (to) route(to[0], to[1]);
    };
    lastTap().then(open, () => {});
    return onTap(open);
  }, []);
}
