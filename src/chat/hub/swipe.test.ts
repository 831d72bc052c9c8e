import { expect, test } from 'vitest';
import { claims, swipeTo } from '#/chat/hub/swipe';

test.each([
  ['church', true, -80, 'inbox'],
  ['church', false, -80, 'meet'],
  ['church', true, 80, 'devotion'],
  ['inbox', true, 80, 'church'],
  ['inbox', true, -80, 'meet'],
  ['inbox', true, -40, null],
] as const)('from the %s (signed in: %s) a swipe by %i leads to %s', (pane, signedIn, dx, to) => {
  expect(swipeTo({ dx, vx: 0 }, pane, signedIn)).toBe(to);
});

test('a drag from the edge of the screen, or one that goes down, moves no pane', () => {
  const drag = { dx: 40, dy: 0, vx: 0, startX: 100 };
  expect(claims(drag, 390)).toBe(true);
  expect(claims({ ...drag, startX: 12 }, 390)).toBe(false);
  expect(claims({ ...drag, startX: 380 }, 390)).toBe(false);
  expect(claims({ ...drag, dy: 30 }, 390)).toBe(false);
});
