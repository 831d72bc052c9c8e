import { useEffect, useRef, useState } from 'react';
import { lateFailure } from '#/core/async';
import { kv } from '#/core/kv';
import { askNotifications } from '#/notices/phone';
import { asked, blocking, type Kept, needsPopUps, putOff, startOf } from '#/notices/setup';
import { onForeground } from '#/platform/appState';
import { maker } from '#/platform/device';
import { canAsk, openNotificationSettings, permission } from '#/platform/notifications';
import { showToast } from '#/platform/toast';

const KEY = 'notify_setup_v1';
const HINT = 'Scroll to “Reminder mode” and tick “Floating notifications” ✅ then come back';
const REFUSED =
  'This browser shows no notifications of Halvo Orvane. Its settings for this page may allow them.';
const HINT_AGAIN = 3600;
const UNBLOCK = 4000;
const ALL_SET = 1400;

const needed = needsPopUps(maker);
const isGranted = async () => (await permission()) === 'granted';
/** A browser that refuses for good can't be talked round from a page. */
const isHopeless = async () => maker === null && !(await isGranted()) && !(await canAsk());
const readKept = async (): Promise<Kept> => (await kv.getJson<Kept>(KEY)) ?? {};

/** For the rest of this run. */
let wasPutOff = false;

export interface Guide {
  shown: boolean;
  /** Length of the closing fade, null while none runs. */
  closing: number | null;
  granted: boolean;
  popUps: boolean;
  needed: boolean;
  asking: boolean;
  act(): void;
  notNow(): void;
}

export function useGuide(): Guide {
  const [shown, setShown] = useState(false);
  const [closing, setClosing] = useState<number | null>(null);
  const [granted, setGranted] = useState(false);
  const [popUps, setPopUps] = useState(!needed);
  const [asking, setAsking] = useState(false);
  const inSettings = useRef(false);

  const show = () => {
    setClosing(null);
    setShown(true);
    blocking.set(true);
  };

  useEffect(() => {
    let mounted = true;
    const start = async () => {
      const [kept, given, hopeless] = await Promise.all([readKept(), isGranted(), isHopeless()]);
      if (!mounted) return;
      const first = startOf({ granted: given, needed, kept, now: Date.now() });
      setGranted(given);
      setPopUps(first.popUps);
      if (first.show && !hopeless) show();
      else blocking.set(false);
    };
    const open = async () => {
      const given = await isGranted();
      if (!mounted) return;
      setGranted(given);
      show();
    };
    const comeBack = async () => {
      const fromSettings = inSettings.current;
      inSettings.current = false;
      if (fromSettings) setPopUps(true);
      const [given, hopeless] = await Promise.all([isGranted(), isHopeless()]);
      if (!mounted) return;
      if (fromSettings) setGranted(given);
      else if (!given && !wasPutOff && !hopeless) {
        setGranted(false);
        show();
      }
    };
    start();
    const unblock = setTimeout(() => blocking.set(false), UNBLOCK);
    const stopAsked = asked.subscribe(open);
    const stopForeground = onForeground(comeBack);
    return () => {
      mounted = false;
      clearTimeout(unblock);
      stopAsked();
      stopForeground();
    };
  }, []);

  useEffect(() => {
    if (closing === null) return;
    const hide = setTimeout(() => {
      setClosing(null);
      setShown(false);
      blocking.set(false);
    }, closing);
    return () => clearTimeout(hide);
  }, [closing]);

  const finish = () => {
    kv.setJson(KEY, { done: true });
    setClosing(260);
  };
  const allSet = shown && closing === null && granted && popUps;
  useEffect(() => {
    if (!allSet) return;
    const end = setTimeout(finish, ALL_SET);
    return () => clearTimeout(end);
  }, [allSet]);

  const openSettings = async () => {
    inSettings.current = true;
    if ((await openNotificationSettings()) || maker !== null) return;
    inSettings.current = false;
    setClosing(220);
  };
  const ask = async () => {
    setAsking(true);
    // The guide then closes as after "Block", but nobody was asked.
    if (await isHopeless()) lateFailure.set({ text: REFUSED });
    const answer = await askNotifications();
    setAsking(false);
    if (answer === 'granted') setGranted(true);
    else if (!(await canAsk())) openSettings();
  };

  return {
    shown,
    closing,
    granted,
    popUps,
    needed,
    asking,
    act() {
      if (asking) return;
      if (!granted) ask();
      else if (popUps) finish();
      else {
        showToast(HINT);
        setTimeout(() => showToast(HINT), HINT_AGAIN);
        openSettings();
      }
    },
    notNow() {
      if (closing !== null) return;
      wasPutOff = true;
      setClosing(220);
      readKept().then((kept) => kv.setJson(KEY, putOff(kept, Date.now())));
    },
  };
}
