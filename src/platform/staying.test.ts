import { expect, test, vi } from 'vitest';
import { stay } from '#/platform/staying';

const phone = vi.hoisted(() => ({ told: [] as string[], task: () => Promise.resolve() }));
vi.mock('expo', () => ({}));
vi.mock('react-native', () => ({
  AppRegistry: {
    registerHeadlessTask(_key: string, make: () => typeof phone.task) {
      phone.task = make();
    },
  },
}));
vi.mock('#/platform/device', () => ({
  lazy: () => () => ({
    start(isCall: boolean) {
      phone.told.push(isCall ? 'call' : 'upload');
      if (isCall) throw new Error('The app has left the front');
    },
    stop: () => phone.told.push('stop'),
  }),
}));

test('a call goes before uploads, and timers run on until the last of them is over', async () => {
  const [first, call, second] = [stay('upload'), stay('call'), stay('upload')];
  const isOver = vi.fn();
  const task = phone.task().then(isOver);
  first();
  call();
  await new Promise(setImmediate);
  expect(isOver).not.toHaveBeenCalled();
  second();
  await task;
  expect(phone.told).toEqual(['upload', 'call', 'upload', 'stop']);
});
