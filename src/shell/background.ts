import { memo, useEffect } from 'react';
import { followSignIns } from '#/account/signIns';
import { openCallFromPush } from '#/calls/calls';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { citeFrom } from '#/core/citing';
import { kv } from '#/core/kv';
import type { GoTo } from '#/core/navigation';
import { routeFrom } from '#/core/routes';
import { usePush } from '#/notices/phone';
import { useNotices } from '#/notices/useNotices';
import { isForeground, onBackground, onForeground } from '#/platform/appState';
import { firstLink, onLink } from '#/platform/links';
import { keepOffline } from '#/platform/offline';
import { fetchUpdate } from '#/platform/updates';

const KIDS_MODE_KEY = 'kids-mode';
const AWAY = 600_000;

/** Heavy modules that only background work needs load when it is their turn. */
const texts = () => import('#/bible/text').then((module) => module.autoDownloadBibles());
const words = () => import('#/bible/interlinear').then((module) => module.downloadAllInterlinear());
const links = () => import('#/bible/xref').then((module) => module.downloadAllXref());

/** This evening's word about an unread devotion. */
const reminder = () => import('#/home/devotion/streak').then((module) => module.planReminder());

/** Messages of an earlier run go out without their conversation being opened. */
const messages = () => import('#/social/outbox/outbox').then((module) => module.startOutbox());

/** Notes that were written without a network are backed up, and those of another phone come, without the notebook being opened. */
const notes = () => import('#/notes/notebook').then((module) => module.notebook.open());

citeFrom(async () => (await import('#/notes/notebook')).notebook.ready());

function useBibleData() {
  useEffect(() => {
    let last = Date.now();
    const timers = [
      setTimeout(() => [texts, words].forEach(quietly), 8000),
      setTimeout(() => quietly(links), 25_000),
    ];
    const stop = onForeground(() => {
      if (Date.now() - last < AWAY) return;
      last = Date.now();
      [texts, words, links].forEach(quietly);
    });
    return () => {
      timers.forEach(clearTimeout);
      stop();
    };
  }, []);
}

/** Fetches newer scripts; they apply at the next start. */
function useScriptUpdates() {
  useEffect(() => {
    let waiting = false;
    let left = 0;
    const check = () => {
      if (waiting || !isForeground()) return;
      quietly(async () => {
        waiting = (await fetchUpdate()) || waiting;
      });
    };
    const timer = setInterval(check, 90_000);
    const stops = [
      onBackground(() => {
        left = Date.now();
      }),
      onForeground(() => {
        if (left && Date.now() - left > AWAY) check();
      }),
    ];
    return () => {
      clearInterval(timer);
      for (const stop of stops) stop();
    };
  }, []);
}

function useDeepLinks(callTo: GoTo) {
  useEffect(() => {
    const open = (link: string | null) => {
      const route = routeFrom(link);
      if (route) setTimeout(() => callTo(route[0], route[1]), 300);
    };
    firstLink().then(open, () => {});
    return onLink(open);
  }, []);
}

function usePresence() {
  const [account, ready] = useAccount();
  const id = account?.user.id;
  useEffect(() => {
    if (!ready) return;
    quietly(async () => {
      const { GUEST_KEY, startPresence } = await import('#/social/presence');
      startPresence(id ?? GUEST_KEY);
    });
  }, [ready, id]);
}

interface Props {
  /** For links. */
  callTo: GoTo;
  /** For the notices of the phone. */
  callTapped: GoTo;
}

/**
 * What runs for as long as the shell does. Every step may fail without a word. It draws nothing: what it hears of the
 * member and the notices would otherwise draw the shell anew.
 */
export const Background = memo(function Background({ callTo, callTapped }: Props) {
  const [account, ready] = useAccount();
  useEffect(() => void kv.remove(KIDS_MODE_KEY), []);
  useEffect(followSignIns, []);
  useEffect(() => quietly(messages), []);
  // Who has the phone in the evening hears of their own days.
  useEffect(() => quietly(reminder), [account?.user.id]);
  useEffect(() => {
    const timers = [setTimeout(quietly, 4000, keepOffline), setTimeout(quietly, 8000, notes)];
    return () => timers.forEach(clearTimeout);
  }, []);
  useNotices();
  usePresence();
  useBibleData();
  useScriptUpdates();
  usePush(account, ready, callTapped, openCallFromPush);
  useDeepLinks(callTo);
  return null;
});
