import { expect, test, vi } from 'vitest';
import { turnScreen } from '#/platform/orientation.ts';

const turned = vi.hoisted(() => [] as string[]);
vi.mock('react-native', () => ({ Dimensions: { get: () => ({ width: 360, height: 740 }) } }));
vi.mock('#/platform/device', () => ({
  isTV: false,
  lazy: () => () => ({
    OrientationLock: { PORTRAIT_UP: 'upright', LANDSCAPE: 'sideways' },
    lockAsync: async (way: string) => void turned.push(way),
    unlockAsync: async () => void turned.push('free'),
  }),
}));

test('after a call the screen lies as the film under it wants, also when that was left meanwhile', async () => {
  const [film, call] = [turnScreen('landscape'), turnScreen('portrait')];
  await call();
  expect(turned).toEqual(['sideways', 'upright', 'sideways']);
  const next = turnScreen('portrait');
  await film();
  await next();
  await next();
  expect(turned.slice(3)).toEqual(['upright', 'upright', 'upright']);
});
