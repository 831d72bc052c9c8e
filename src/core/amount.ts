import { useLayoutEffect, useRef, useState } from 'react';
import type { TextInputChangeEvent } from 'react-native';
import { cursorOf, isComposing } from '#/platform/cursor';

export const grouped = (digits: string): string => digits.replace(/\B(?=(\d{3})+$)/g, ',');

/** What an amount was typed as, and what the field shows of it: a phone does so a moment later. */
interface Typed {
  digits: string;
  typed: string;
  shown: string;
  /** What doesn't count of both, from the last point or comma on. */
  cents: string;
}
const asShown = (digits: string): Typed => ({ digits, typed: '', shown: grouped(digits), cents: '' });

const isLess = (text: string, before: string): boolean =>
  text.length < before.length &&
  [...before].some((_, at) => before.slice(0, at) + before.slice(at + before.length - text.length) === text);

/**
 * Reads a whole amount. What stands behind its last point or comma are cents, unless a third figure makes thousands of
 * them, or figures were only deleted: "1,000" becomes 100. Then its zeros stay, too: "0,000" may become 20,000.
 */
export function typedAmount(text: string, before: Typed = asShown('')): Typed {
  const less = !before.cents && [before.shown, before.typed].some((one) => isLess(text, one));
  const cents = less ? '' : (/[.,]\d{0,2}\D*$/.exec(text)?.[0] ?? '');
  const figures = text.slice(0, text.length - cents.length).replace(/\D/g, '');
  const digits = figures.replace(/^0+(?=\d)/, '');
  return { digits, typed: text, shown: grouped(less ? figures : digits) + cents, cents };
}

/** Where the cursor belongs in what is shown: behind the same figure, not behind the comma that follows it. */
export function cursorIn({ typed, shown, cents }: Typed, cursor: number): number {
  const at = Math.max(0, shown.length - typed.length + cursor);
  return shown[at - 1] === ',' && at <= shown.length - cents.length ? at - 1 : at;
}

/** For a text field with an amount, which is given and told as digits only. */
export function useAmount(amount: string, onAmount: (digits: string) => void) {
  const [now, setNow] = useState(() => asShown(amount));
  const [given, setGiven] = useState(amount);
  // What is typed stands here before it is given back: a form in a sheet is drawn with it a moment later.
  if (given !== amount) {
    setGiven(amount);
    if (now.digits !== amount) setNow(asShown(amount));
  }
  const typedAt = useRef(0);
  const composing = useRef(false);
  const [cursor, setCursor] = useState<number | null>(null);
  // Told for longer, it would hold the cursor there.
  useLayoutEffect(() => setCursor(null), [cursor]);
  return {
    value: now.shown,
    selection: cursor === null ? undefined : { start: cursor, end: cursor },
    onChange(event: TextInputChangeEvent) {
      typedAt.current = cursorOf(event);
      composing.current = isComposing(event);
    },
    onChangeText(text: string) {
      const read = typedAmount(text, now);
      // Its commas have to wait: the keyboard would write the figures once more.
      const next = composing.current ? { ...read, shown: text } : read;
      setNow(next);
      if (next.shown !== text) setCursor(cursorIn(next, typedAt.current));
      onAmount(next.digits);
    },
    // What doesn't count doesn't stay.
    onBlur: () => setNow(asShown(amount)),
    keyboardType: 'number-pad',
    maxLength: 15,
  } as const;
}
