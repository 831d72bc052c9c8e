// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { Keyboard } from 'react-native';
import { afterEach, expect, test, vi } from 'vitest';
import { useKeyboardHeight, useKeyboardMeasure } from '#/core/layout';

afterEach(cleanup);

test('the keyboard covers what lies below its upper edge, also where the window gives way to it', () => {
  const tell: Record<string, (event: unknown) => void> = {};
  vi.spyOn(Keyboard, 'addListener').mockImplementation(((name: string, fn: never) => {
    tell[name] = fn;
    return { remove: () => {} };
  }) as never);
  let tall = 800;
  const { result } = renderHook(() => ({ root: useKeyboardMeasure(), height: useKeyboardHeight() }));
  result.current.root.ref.current = {
    measureInWindow: (fn: (...frame: number[]) => void) => fn(0, 0, 400, tall),
  } as never;

  // 300 points of keyboard above 48 of navigation bar: the phone says 300.
  act(() => tell.keyboardDidShow!({ endCoordinates: { screenY: 452, height: 300 } }));
  expect(result.current.height).toBe(348);
  tall = 452;
  act(() => result.current.root.onLayout());
  expect(result.current.height).toBe(0);
  tall = 800;
  act(() => tell.keyboardDidHide!({}));
  act(() => result.current.root.onLayout());
  expect(result.current.height).toBe(0);
});
