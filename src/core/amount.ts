import { useState } from 'react';

const digitsOf = (text: string): string => text.replace(/\D/g, '').replace(/^0+(?=\d)/, '');
export const grouped = (digits: string): string => (digits ? Number(digits).toLocaleString('en-US') : '');

/**
 * The digits of a whole amount, and what was typed behind its last point or comma: cents, unless a third figure makes
 * thousands of them. `before` is what stood in the field: a figure that is deleted of "1,000" leaves 100.
 */
export function typedAmount(text: string, before = ''): [digits: string, behind: string] {
  const deleted =
    before === grouped(digitsOf(before)) &&
    [...before].some((_, at) => before.slice(0, at) + before.slice(at + 1) === text);
  const behind = deleted ? '' : (/[.,]\d{0,2}\D*$/.exec(text)?.[0] ?? '');
  return [digitsOf(text.slice(0, text.length - behind.length)), behind];
}

/** For a text field with an amount, which is given and told as digits only. */
export function useAmount(amount: string, onAmount: (digits: string) => void) {
  const [behind, setBehind] = useState({ amount, text: '' });
  const value = grouped(amount) + (behind.amount === amount ? behind.text : '');
  return {
    value,
    onChangeText(typed: string) {
      const [digits, text] = typedAmount(typed, value);
      setBehind({ amount: digits, text });
      onAmount(digits);
    },
    // What doesn't count doesn't stay.
    onBlur: () => setBehind({ amount, text: '' }),
    keyboardType: 'number-pad',
    maxLength: 15,
  } as const;
}
