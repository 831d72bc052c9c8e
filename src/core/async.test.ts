// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test } from 'vitest';
import { lateFailure, useAction, useOutcome, useRowAction } from '#/core/async';
import { choose, useChosen } from '#/core/choices';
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

test('who has left is told of the failure where they are by then', async () => {
  const answers: (() => void)[] = [];
  const run = () => new Promise((_, no) => answers.push(() => no(new Spoken('Your story was not shared.'))));
  const { result, unmount } = renderHook(() => useAction(run));
  void act(() => void result.current.go());
  await act(async () => answers[0]!());
  expect([result.current.error, lateFailure.get()]).toEqual(['Your story was not shared.', null]);
  void act(() => void result.current.go());
  unmount();
  await act(async () => answers[1]!());
  expect(lateFailure.get()).toEqual({ text: 'Your story was not shared.' });
});

test('a slow row holds up itself alone', async () => {
  const begun: string[] = [];
  const { result } = renderHook(() =>
    useRowAction((row: string) => {
      begun.push(row);
      return new Promise(() => {});
    }),
  );
  await act(async () => {
    for (const row of ['Ruth', 'Ruth', 'Joan']) void result.current.go(row);
  });
  expect(begun).toEqual(['Ruth', 'Joan']);
  expect(['Ruth', 'Joan', 'Moses'].map(result.current.busy)).toEqual([true, true, false]);
});

test('quick taps on a switch end with the last one, also when an earlier one is refused', async () => {
  let stored = false;
  const answers: (() => void)[] = [];
  const write = (value: boolean) =>
    new Promise<void>((yes, no) =>
      answers.push(() => {
        if (answers.length === 1) return no(new Spoken('Refused.'));
        stored = value;
        yes();
      }),
    );
  const { result } = renderHook(() => useChosen('closed', stored));
  const all: Promise<unknown>[] = [];
  await act(
    async () =>
      void all.push(...[true, false, true].map((on) => choose('closed', on, write).catch(() => {}))),
  );
  expect(result.current).toBe(true);
  for (let at = 0; at < 3; at++) {
    await act(async () => answers[at]!());
    expect(result.current).toBe(true);
  }
  await act(() => Promise.all(all));
  expect([stored, result.current]).toEqual([true, true]);
});
