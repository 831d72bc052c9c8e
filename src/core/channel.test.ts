// @vitest-environment happy-dom
import { renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => {
  let find = () => {};
  const session = new Promise<void>((found) => {
    find = found;
  });
  const channel = { on: () => channel, subscribe: () => phone.did.push('join') };
  const phone = {
    did: [] as string[],
    find: () => find(),
    supabase: {
      channel: () => channel,
      removeChannel: () => phone.did.push('leave'),
      realtime: { setAuth: () => session.then(() => phone.did.push('session')) },
    },
  };
  return phone;
});
vi.mock('#/core/backend', () => phone);

import { useChannel } from '#/core/channel';

test('a channel joins as the member, also when their session is found late, and not once nobody listens', async () => {
  const listen = (name: string) =>
    renderHook(() => useChannel(name, [{ event: 'INSERT', table: 'calls' }], () => {}));
  listen('calls');
  listen('left').unmount();
  await Promise.resolve();
  expect(phone.did).toEqual(['leave']);
  phone.find();
  await vi.waitFor(() => expect(phone.did).toEqual(['leave', 'session', 'session', 'join']));
});
