// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useDay, useNow } from '#/core/clock';

afterEach(() => vi.useRealTimers());

test('whoever comes back in the morning finds no evening, though no timer has run', () => {
  vi.useFakeTimers({ now: new Date('2026-12-24T20:00') });
  let seen = 'visible';
  Object.defineProperty(document, 'visibilityState', { get: () => seen });
  const shown = renderHook(() => `${useDay()} ${useNow().getHours()}`).result;
  expect(shown.current).toBe('2026-12-24 20');
  vi.setSystemTime(new Date('2026-12-25T07:00'));
  for (seen of ['hidden', 'visible']) act(() => void document.dispatchEvent(new Event('visibilitychange')));
  expect(shown.current).toBe('2026-12-25 7');
});
