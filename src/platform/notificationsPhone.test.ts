import { createRequire } from 'node:module';
import type { NotificationHandler } from 'expo-notifications';
import { expect, test, vi } from 'vitest';
import { permission } from '#/platform/notifications.ts';

const phone = vi.hoisted(() => ({ inFront: true }));
vi.mock('#/platform/appState', () => ({ isForeground: () => phone.inFront }));
vi.mock('#/platform/device', () => ({ lazy: (_: string, load: () => unknown) => load }));

test('only a call is heard over a film in full screen, and nothing while the app is in front', async () => {
  const { cache, resolve } = createRequire(import.meta.url);
  let handler: NotificationHandler | undefined;
  const exports = {
    setNotificationHandler(given: NotificationHandler) {
      handler = given;
    },
    getPermissionsAsync: async () => ({ granted: true }),
  };
  cache[resolve('expo-notifications')] = { exports } as NodeModule;
  await permission();
  const isHeard = async (type: string, inFront: boolean) => {
    phone.inFront = inFront;
    const request = { trigger: { remoteMessage: { data: { type } } }, content: { data: null } };
    const way = await handler!.handleNotification({ request } as never);
    expect(way.shouldShowList).toBe(true);
    return way.shouldPlaySound && way.shouldShowBanner;
  };
  expect([await isHeard('call', false), await isHeard('dm', false), await isHeard('call', true)]).toEqual([
    true,
    false,
    false,
  ]);
});
