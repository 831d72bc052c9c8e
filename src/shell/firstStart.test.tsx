// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { lateFailure } from '#/core/async';
import { kv } from '#/core/kv';
import { LayerHost } from '#/core/Layer';
import { closeTopLayer } from '#/core/navigation';
import { createStore } from '#/core/store';
import { welcomeDismissed } from '#/core/welcomeDismissal';
import { openNotifySetup } from '#/notices/setup';
import { NotifySetup } from '#/shell/NotifySetup';
import { Welcome } from '#/shell/Welcome';

const phone = vi.hoisted(() => ({
  maker: 'Samsung' as string | null,
  status: 'undetermined',
  settings: 0,
  comeBack: () => {},
}));
let member = createStore<object | null>(null);

vi.mock('#/platform/device', async (original) => ({
  ...(await original()),
  get maker() {
    return phone.maker;
  },
}));
vi.mock('#/platform/appState', async (original) => ({
  ...(await original()),
  onForeground: (fn: () => void) => {
    phone.comeBack = fn;
    return () => {};
  },
}));
vi.mock('#/platform/notifications', async (original) => ({
  ...(await original()),
  permission: async () => phone.status,
  canAsk: async () => phone.status === 'undetermined',
  openNotificationSettings: async () => {
    phone.settings += 1;
    return phone.maker !== null;
  },
}));
vi.mock('#/notices/phone', () => ({ askNotifications: async () => phone.status }));
vi.mock('#/core/settings', async (original) => ({ ...(await original()), hasBackend: true }));
vi.mock('#/core/backend', () => ({}));
vi.mock('#/core/account', () => ({ useAccount: () => [member.use(), true] }));
vi.mock('#/account/Account', () => ({ Account: () => null }));

beforeEach(() => {
  vi.useFakeTimers();
  member = createStore<object | null>(null);
  welcomeDismissed.set(false);
  phone.maker = 'Samsung';
  phone.status = 'undetermined';
  phone.settings = 0;
});
afterEach(() => {
  cleanup();
  vi.useRealTimers();
});

const wait = (ms: number) => act(() => vi.advanceTimersByTimeAsync(ms));
const press = async (name: string) => {
  fireEvent.click(screen.getByRole('button', { name }));
  await wait(10);
};
const guide = () => screen.queryByRole('dialog', { name: 'Never miss a word from church' });
const welcome = () => screen.queryByRole('dialog', { name: 'Halvo Orvane Fellowship' });

async function start() {
  render(
    <>
      <Welcome />
      <NotifySetup />
      <LayerHost />
    </>,
  );
  await wait(10);
}

test('the guide leads through both steps, then the visitor is welcomed until somebody signs in', async () => {
  await start();
  expect(guide()).not.toBeNull();
  expect(welcome()).toBeNull();

  phone.status = 'granted';
  await press('Allow notifications');
  await press('Turn on pop-ups');
  expect(phone.settings).toBe(1);
  await act(async () => phone.comeBack());
  await wait(10);
  screen.getByRole('button', { name: 'All set' });
  await wait(1400);
  await wait(300);
  expect(guide()).toBeNull();
  expect(await kv.getJson('notify_setup_v1')).toEqual({ done: true });

  expect(welcome()).not.toBeNull();
  act(() => member.set({}));
  expect(welcome()).toBeNull();
  act(() => member.set(null));
  expect(welcome()).not.toBeNull();
  fireEvent.click(screen.getByRole('link', { name: 'Not now, look around first' }));
  expect(welcome()).toBeNull();
});

test('"not now" holds for the run; a permission refused for good leads to the settings', async () => {
  await kv.remove('notify_setup_v1');
  phone.status = 'denied';
  await start();
  await press('Allow notifications');
  expect(phone.settings).toBe(1);
  await act(async () => phone.comeBack());
  await wait(10);
  screen.getByRole('button', { name: 'Allow notifications' });

  await wait(4000);
  expect(welcome(), 'it stands ready below the guide').not.toBeNull();
  act(() => void closeTopLayer());
  await wait(1000);
  expect(guide()).toBeNull();
  expect(welcome()).not.toBeNull();
  expect(await kv.getJson('notify_setup_v1')).toMatchObject({ snoozed: true });
  await act(async () => phone.comeBack());
  await wait(1000);
  expect(guide()).toBeNull();
});

test('a browser that refuses without asking says so, as it has no settings to open', async () => {
  phone.maker = null;
  phone.status = 'denied';
  await start();
  expect(guide()).toBeNull();
  act(openNotifySetup);
  await wait(10);
  await press('Allow notifications');
  expect(lateFailure.get()?.text).toMatch(/^This browser shows no notifications/);
  await wait(300);
  expect(guide()).toBeNull();
});
