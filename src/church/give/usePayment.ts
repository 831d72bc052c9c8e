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
/** A payer may still be typing a PIN, and a network may be away: for two minutes it is asked again. */
const AGAIN = 10_000;
const TIMES = 12;

/** One payment from the button to the provider's word; a started one is asked after until its money has come. */
export function usePayment(onPaid: (amount: string) => void) {
  const [sheet, setSheet] = useState<Started | null>(null);
  const [outcome, setOutcome] = useState<{ is: 'paid' | 'pending'; of: string } | null>(null);
  const pending = useRef<{ reference: string; amount: string; status?: string } | null>(null);
  const paid = useRef(onPaid);
  paid.current = onPaid;
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);

  const verifyIn = (ms: number, times = TIMES) => {
    const payment = pending.current;
    if (!payment) return;
    clearTimeout(timer.current);
    timer.current = setTimeout(async () => {
      const status = await giftStatus(payment.reference);
      // Another answer may have come first, or the member has begun another gift.
      if (pending.current !== payment) return;
      if (status && status !== payment.status) {
        payment.status = status;
        setOutcome({ is: status === 'paid' ? 'paid' : 'pending', of: payment.reference });
        refreshRows(['gifts']);
      }
      if (status === 'paid') {
        pending.current = null;
        paid.current(payment.amount);
      } else if (status !== 'failed' && times > 1) verifyIn(AGAIN, times - 1);
    }, ms);
  };
  useEffect(() => {
    const off = onForeground(() => verifyIn(AFTER_COMING_BACK));
    return () => {
      off();
      pending.current = null;
      clearTimeout(timer.current);
    };
  }, []);

  const start = useAction(async (gift: Gift) => {
    const problem = problemOf(gift);
    if (problem) throw new Spoken(problem);
    const started = await startGift(gift);
    pending.current = { reference: started.tx_ref, amount: gift.amount };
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
