// @vitest-environment happy-dom
import { cleanup, renderHook } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';

const phone = vi.hoisted(() => {
  interface Line {
    hear(event: { payload: unknown }): void;
    status(status: string): void;
  }
  const phone = {
    did: [] as string[],
    lines: new Map<string, Line>(),
    found: Promise.resolve(),
    left: Promise.resolve(),
    supabase: {
      channel(name: string) {
        const line = { name } as unknown as Line;
        phone.lines.set(name, line);
        return Object.assign(line, {
          on: (_: string, __: object, hear: Line['hear']) => Object.assign(line, { hear }),
          subscribe(status: Line['status']) {
            phone.did.push(`join ${name}`);
            line.status = status;
          },
        });
      },
      removeChannel({ name }: { name: string }) {
        phone.did.push(`leave ${name}`);
        return phone.left;
      },
      realtime: { setAuth: () => phone.found },
    },
  };
  return phone;
});
vi.mock('#/core/backend', () => phone);
vi.mock('#/core/account', () => ({ useAccount: () => [{ user: { id: 'me' } }, true] }));

import { type Binding, useChannel } from '#/core/channel';

/** A promise and what keeps it. */
function later(): [Promise<void>, () => void] {
  let keep = () => {};
  const promise = new Promise<void>((done) => {
    keep = done;
  });
  return [promise, keep];
}
const settled = () => new Promise((done) => setTimeout(done));

function listen(name: string, ...bindings: Binding[]) {
  const heard: string[] = [];
  const { unmount } = renderHook(() =>
    useChannel(
      name,
      bindings,
      (change) => heard.push(`${change.eventType} ${JSON.stringify({ ...change.old, ...change.new })}`),
      (status) => heard.push(status),
    ),
  );
  return { heard, unmount };
}

beforeEach(() => {
  phone.did = [];
  phone.found = Promise.resolve();
});
afterEach(cleanup);

test('a channel joins as the member, also when their session is found late, and not once nobody listens', async () => {
  const [found, find] = later();
  phone.found = found;
  listen('live', { event: 'INSERT', table: 'live_locations' });
  listen('left', { event: 'INSERT', table: 'live_locations' }).unmount();
  await settled();
  expect(phone.did).toEqual([]);
  find();
  await settled();
  expect(phone.did).toEqual(['join live']);
});

test('whoever comes back at once gets a channel of their own, not the one that is closing', async () => {
  const first = listen('chat', { event: '*', table: 'message_reactions' });
  await settled();
  const [left, leave] = later();
  phone.left = left;
  first.unmount();
  listen('chat', { event: '*', table: 'message_reactions' });
  await settled();
  expect(phone.did).toEqual(['join church-reactions', 'leave church-reactions']);
  leave();
  await settled();
  expect(phone.did.at(-1)).toBe('join church-reactions');
});

test('what the backend has closed is joined again, as long as somebody listens', async () => {
  const { heard, unmount } = listen('calls', { event: '*', table: 'calls' });
  await settled();
  vi.useFakeTimers();
  const close = async () => {
    phone.lines.get('member-me')!.status('CLOSED');
    await vi.advanceTimersByTimeAsync(15_000);
  };
  await close();
  phone.lines.get('member-me')!.status('SUBSCRIBED');
  expect(heard).toEqual(['CLOSED', 'SUBSCRIBED']);
  unmount();
  await close();
  vi.useRealTimers();
  expect(phone.did).toEqual(['join member-me', 'join member-me', 'leave member-me']);
});

test('screens share what is told to all, and each hears the rows it asked for', async () => {
  const badge = listen('badge', { event: 'INSERT', table: 'direct_messages', filter: 'recipient=eq.me' });
  const talk = listen('talk', { event: '*', table: 'direct_messages' }, { event: '*', table: 'messages' });
  await settled();
  expect(phone.did).toEqual(['join member-me', 'join church-chat']);
  const { status, hear } = phone.lines.get('member-me')!;
  status('SUBSCRIBED');
  phone.lines.get('church-chat')!.status('SUBSCRIBED');
  const tell = (type: string, ...rows: object[]) =>
    hear({ payload: { table: 'direct_messages', type, rows } });
  tell('INSERT', { id: 1, recipient: 'me' }, { id: 2, recipient: 'joan' });
  tell('DELETE', { id: 1 });
  hear({ payload: { table: 'calls', type: 'INSERT', rows: [{ id: 3 }] } });
  hear({ payload: { table: 'direct_messages', type: 'UPDATE', rows: null } });
  const mine = 'INSERT {"id":1,"recipient":"me"}';
  expect(badge.heard).toEqual(['SUBSCRIBED', mine, 'SUBSCRIBED']);
  const all = [mine, 'INSERT {"id":2,"recipient":"joan"}', 'DELETE {"id":1}'];
  expect(talk.heard, 'joined once all is').toEqual(['SUBSCRIBED', ...all, 'SUBSCRIBED']);
});
