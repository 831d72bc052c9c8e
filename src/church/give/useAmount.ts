import { useState } from 'react';
import { grouped, typedAmount } from '#/church/give/options';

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
