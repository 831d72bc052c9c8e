import { type Change, saveChoice } from '#/community/settings/data';
import type { Profile } from '#/core/account';
import { useFailing } from '#/core/async';
import { choose, useChosen } from '#/core/choices';

/** A change names only those notices that were switched. */
const withChange = <Choices extends Change>(choices: Choices, change: Change): Choices => ({
  ...choices,
  ...change,
  notify_prefs: { ...choices.notify_prefs, ...change.notify_prefs },
});

/** The member's choices as they were made, and what changes them. */
export function useChoices(stored: Profile, say: (text: string) => void) {
  const made = useChosen<Change>('settings', {});
  const fail = useFailing(say);
  const save = (change: Change) =>
    void choose('settings', change, saveChoice, withChange).then(() => say('Saved'), fail);
  return [withChange(stored, made), save] as const;
}
