// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { useAction, useOutcome } from '#/core/async';
import { Spoken } from '#/platform/errors';

test('the line of several actions says what the newest came to', async () => {
  const { result } = renderHook(() => {
    const outcome = useOutcome();
    const refused = (words: string) => Promise.reject(new Spoken(words));
    return {
      outcome,
      report: useAction(() => refused('Not reported.'), outcome),
      leave: useAction(() => refused('Not left.'), outcome),
      block: useAction(async () => outcome.say('Blocked.'), outcome),
      post: useAction(async () => {}, outcome),
    };
  });
  const steps = [
    ['report', 'Not reported.', 'Not reported.'],
    ['leave', 'Not left.', 'Not left.'],
    ['block', 'Blocked.', null],
    ['report', 'Not reported.', 'Not reported.'],
    ['post', '', null],
  ] as const;
  for (const [action, text, error] of steps) {
    await act(() => result.current[action].go());
    expect(result.current.outcome).toMatchObject({ text, error });
  }
});
