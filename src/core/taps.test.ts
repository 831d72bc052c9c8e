// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import type { GestureResponderEvent } from 'react-native';
import { expect, test } from 'vitest';
import { useMeant } from '#/core/taps';

let clock = 0;

/** Taps of one finger: who gets each, how long after the one before, and how far from the first. */
type Taps = [button: 'Remove' | 'yes' | 'Back', after: number, away?: number][];

const press = (taps: Taps): string[] => {
  const done: string[] = [];
  const { result } = renderHook(() => ({
    Remove: useMeant(() => done.push('Remove')),
    yes: useMeant(() => done.push('yes')),
    Back: useMeant(() => done.push('Back'), true),
  }));
  clock += 10_000;
  for (const [button, after, away = 0] of taps) {
    clock += after;
    const nativeEvent = { pageX: 100 + away, pageY: 200, timestamp: clock };
    result.current[button]!({ nativeEvent } as unknown as GestureResponderEvent);
  }
  return done;
};

test.each<[string, Taps, string[]]>([
  [
    'the second half of a double tap answers no question',
    [
      ['Remove', 0],
      ['yes', 200],
    ],
    ['Remove'],
  ],
  [
    'nor does a third tap',
    [
      ['Remove', 0],
      ['yes', 200],
      ['yes', 200],
    ],
    ['Remove'],
  ],
  [
    'a tap after a look does',
    [
      ['Remove', 0],
      ['yes', 400],
    ],
    ['Remove', 'yes'],
  ],
  [
    'so does one elsewhere',
    [
      ['Remove', 0],
      ['yes', 100, 60],
    ],
    ['Remove', 'yes'],
  ],
  [
    'the same button takes all',
    [
      ['yes', 0],
      ['yes', 90],
      ['yes', 90],
    ],
    ['yes', 'yes', 'yes'],
  ],
  [
    'one that is quick, too',
    [
      ['Remove', 0],
      ['Back', 90],
    ],
    ['Remove', 'Back'],
  ],
])('%s', (_, taps, done) => expect(press(taps)).toEqual(done));

test('what takes the place of a button is another one', () => {
  const done: string[] = [];
  const { result, rerender } = renderHook((name) => useMeant(() => done.push(name), false, name), {
    initialProps: 'Next',
  });
  const tap = (after: number) => {
    clock += after;
    const nativeEvent = { pageX: 100, pageY: 200, timestamp: clock };
    result.current!({ nativeEvent } as unknown as GestureResponderEvent);
  };
  tap(10_000);
  rerender('Send');
  tap(200);
  expect(done).toEqual(['Next']);
  tap(400);
  expect(done).toEqual(['Next', 'Send']);
});

test('keys and screen readers press without a finger', () => {
  const done: string[] = [];
  const { result } = renderHook(() => [useMeant(() => done.push('a')), useMeant(() => done.push('b'))]);
  for (const run of result.current) run!({ nativeEvent: {} } as GestureResponderEvent);
  expect(done).toEqual(['a', 'b']);
});
