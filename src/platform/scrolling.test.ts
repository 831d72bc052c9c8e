import { expect, test, vi } from 'vitest';
import { createSight } from '#/platform/scrolling';

test('a part of a page is told when it leaves the sight and comes back, and not while its screen is hidden', () => {
  vi.useFakeTimers();
  /** A view at `top` that is `height` high; without a size while hidden. */
  const box = (top: () => number, height: number) => ({
    measureInWindow: (give: (x: number, y: number, width: number, height: number) => void) =>
      hidden ? give(0, 0, 0, 0) : give(0, top(), 390, height),
  });
  let hidden = false;
  let scrolled = 0;
  const sight = createSight(() => box(() => 80, 700));
  const told: boolean[] = [];
  const off = sight.watch(
    box(() => 100 - scrolled, 200),
    (inSight) => told.push(inSight),
  );
  const scrollTo = (to: number) => {
    scrolled = to;
    sight.moved();
    vi.runAllTimers();
    return told.splice(0);
  };
  expect(scrollTo(0)).toEqual([true]);
  // Its last point stands right under the head of the page, then behind it.
  expect(scrollTo(219)).toEqual([true]);
  expect(scrollTo(220)).toEqual([false]);
  expect(scrollTo(-679)).toEqual([true]);
  expect(scrollTo(-680)).toEqual([false]);
  hidden = true;
  expect(scrollTo(0)).toEqual([]);
  hidden = false;
  expect(scrollTo(0)).toEqual([true]);
  // However often it is said that the page moves, the phone measures once.
  for (let event = 0; event < 9; event++) sight.moved();
  expect(scrollTo(500)).toEqual([false]);
  off();
  expect(scrollTo(0)).toEqual([]);
  vi.useRealTimers();
});
