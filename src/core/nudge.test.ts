// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useNudge } from '#/core/nudge';

afterEach(() => vi.useRealTimers());

test('a row that slides by itself stands still under a finger, and slides no more', () => {
  vi.useFakeTimers();
  const row = renderHook(() => useNudge(true)).result.current;
  const scrollTo = vi.fn();
  row.ref.current = { scrollTo } as never;
  act(() => vi.advanceTimersByTime(1500));
  row.onScroll({ nativeEvent: { contentOffset: { x: 60 } } } as never);
  row.onPointerDown();
  row.onTouchStart();
  act(() => vi.advanceTimersByTime(30_000));
  expect(scrollTo).toHaveBeenLastCalledWith({ x: 60, animated: false });
});
