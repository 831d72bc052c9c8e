import { useRef, useState } from 'react';
import { type Change, saveChoice } from '#/community/settings/data';
import type { Profile } from '#/core/account';
import { plainError } from '#/core/errors';

/** A change names only those notices that were switched. */
const withChange = <Choices extends Change>(choices: Choices, change: Change): Choices => ({
  ...choices,
  ...change,
  notify_prefs: { ...choices.notify_prefs, ...change.notify_prefs },
});

/**
 * The member's choices as they were made, also while a slow network still stores them. They are written one after the
 * other, so that quick taps on several switches all count.
 */
export function useChoices(stored: Profile, say: (text: string) => void) {
  const [made, setMade] = useState<Change>({});
  const last = useRef<Promise<unknown>>(Promise.resolve());
  const save = (change: Change) => {
    setMade((now) => withChange(now, change));
    const mine = last.current
      .then(() => saveChoice(change))
      .then(
        () => say('Saved'),
        (error) => say(plainError(error)),
      )
      .then(() => {
        // All is written or refused, so the stored choices are the true ones again.
        if (last.current === mine) setMade({});
      });
    last.current = mine;
  };
  return [withChange(stored, made), save] as const;
}
