// @vitest-environment happy-dom
import { afterEach, expect, test, vi } from 'vitest';
import { isForeground, onBackground, onForeground, onStateChange } from '#/platform/appState';

let seen: DocumentVisibilityState = 'visible';
Object.defineProperty(document, 'visibilityState', { get: () => seen });
function turn(state: DocumentVisibilityState) {
  seen = state;
  document.dispatchEvent(new Event('visibilitychange'));
}
afterEach(() => vi.useRealTimers());

test('a return counts only after more than the given time away', () => {
  vi.useFakeTimers();
  const back = vi.fn();
  const late = vi.fn();
  const changes = vi.fn();
  const offs = [onForeground(back), onForeground(late, { minAway: 1000 }), onStateChange(changes)];
  turn('hidden');
  expect(isForeground()).toBe(false);
  vi.advanceTimersByTime(1000);
  turn('visible');
  turn('visible');
  expect([back.mock.calls.length, late.mock.calls.length]).toEqual([1, 0]);
  turn('hidden');
  vi.advanceTimersByTime(1001);
  turn('visible');
  expect([back.mock.calls.length, late.mock.calls.length]).toEqual([2, 1]);
  expect(changes.mock.calls.flat()).toEqual([false, true, false, true]);

  for (const off of offs) off();
  turn('hidden');
  turn('visible');
  expect(back).toHaveBeenCalledTimes(2);
});

test('a page that closes says so while things can still be stored', () => {
  const away = vi.fn();
  const off = onBackground(away);
  window.dispatchEvent(new Event('beforeunload'));
  turn('hidden');
  off();
  window.dispatchEvent(new Event('beforeunload'));
  expect(away).toHaveBeenCalledTimes(2);
  turn('visible');
});
