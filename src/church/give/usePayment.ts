import { useEffect, useRef, useState } from 'react';
import { giftStatus, type Started, startGift } from '#/church/give/data';
import { type Gift, problemOf } from '#/church/give/options';
import { useAction } from '#/core/async';
import { refreshRows } from '#/core/rows';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';

/** How long the provider gets to learn of a payment before it is asked. */
const AFTER_RETURN = 400;
const AFTER_CLOSING = 1200;
const AFTER_COMING_BACK = 1500;

/** One payment from the button to the provider's word; a started one is asked after until its money has come. */
export function usePayment(onPaid: () => void) {
  const [sheet, setSheet] = useState<Started | null>(null);
  const [outcome, setOutcome] = useState<'paid' | 'pending' | null>(null);
  const pending = useRef<string | null>(null);
  const paid = useRef(onPaid);
  paid.current = onPaid;
  const timers = useRef(new Set<ReturnType<typeof setTimeout>>());

  const verify = async (reference: string) => {
    const status = await giftStatus(reference);
    // Another answer may have come first, or the member has begun another gift.
    if (!status || pending.current !== reference) return;
    if (status !== 'paid') return setOutcome('pending');
    pending.current = null;
    setOutcome('paid');
    paid.current();
    refreshRows(['gifts']);
  };
  const verifyIn = (ms: number) => {
    const reference = pending.current;
    if (!reference) return;
    const timer = setTimeout(() => {
      timers.current.delete(timer);
      void verify(reference);
    }, ms);
    timers.current.add(timer);
  };
  useEffect(() => {
    const off = onForeground(() => verifyIn(AFTER_COMING_BACK));
    return () => {
      off();
      for (const timer of timers.current) clearTimeout(timer);
    };
  }, []);

  const start = useAction(async (gift: Gift) => {
    const problem = problemOf(gift);
    if (problem) throw new Spoken(problem);
    const started = await startGift(gift);
    pending.current = started.tx_ref;
    setSheet(started);
  });
  return {
    sheet,
    outcome,
    busy: start.busy,
    error: start.error,
    give: (gift: Gift) => void start.go(gift),
    close(returned: boolean) {
      setSheet(null);
      verifyIn(returned ? AFTER_RETURN : AFTER_CLOSING);
    },
  };
}
