import type { NotificationRequest, NotificationResponse } from 'expo-notifications';
import { isForeground } from '#/platform/appState';
import { lazy } from '#/platform/device';
import { openSettings } from '#/platform/installer';
import {
  type Channel,
  type Notice,
  type NoticeData,
  noticeData,
  type Permission,
} from '#/platform/notifications.types';

export type { Channel, Notice, NoticeData, Permission, When } from '#/platform/notifications.types';

type Off = () => void;
const LIGHT = '#F9B233';

function carriedBy({ trigger, content }: NotificationRequest): NoticeData {
  const sent = trigger && 'remoteMessage' in trigger ? trigger.remoteMessage?.data : undefined;
  return noticeData({ ...sent, ...content.data });
}

const notifications = lazy('ExpoNotificationsEmitter', () => {
  const loaded = require('expo-notifications') as typeof import('expo-notifications');
  // A notice that comes while the app is open joins the phone's list without a sound: the app has its own banner. Under a
  // film in full screen, a window of its own, the app rests and soon hears of no call: then the phone rings.
  loaded.setNotificationHandler({
    async handleNotification({ request }) {
      const rings = !isForeground() && carriedBy(request).type === 'call';
      return { shouldShowBanner: rings, shouldShowList: true, shouldPlaySound: rings, shouldSetBadge: false };
    },
  });
  return loaded;
});

const statusOf = ({ granted, status }: { granted: boolean; status: string }): Permission =>
  granted ? 'granted' : status === 'undetermined' ? 'undetermined' : 'denied';

/** Whether the member can have them at all. */
export const canNotify = true;

export async function permission(): Promise<Permission> {
  const answer = await notifications()
    ?.getPermissionsAsync()
    .catch(() => null);
  return answer ? statusOf(answer) : 'denied';
}

/** Whether the phone would still show its question. */
export async function canAsk(): Promise<boolean> {
  const answer = await notifications()
    ?.getPermissionsAsync()
    .catch(() => null);
  return answer?.canAskAgain ?? false;
}

/** Rejects when the question could not be put. */
export async function askPermission(): Promise<Permission> {
  const loaded = notifications();
  return loaded ? statusOf(await loaded.requestPermissionsAsync()) : 'denied';
}

/** Makes or updates the channels, one after another, and drops those of earlier versions. Rejects on failure. */
export async function channels(list: Channel[], gone: string[] = []): Promise<void> {
  const loaded = notifications();
  if (!loaded) return;
  for (const { id, name, description, vibration } of list) {
    await loaded.setNotificationChannelAsync(id, {
      name,
      description: description ?? null,
      importance: vibration ? loaded.AndroidImportance.MAX : loaded.AndroidImportance.LOW,
      vibrationPattern: vibration ?? null,
      enableVibrate: !!vibration,
      enableLights: !!vibration,
      lightColor: LIGHT,
      sound: vibration ? 'default' : null,
      lockscreenVisibility: loaded.AndroidNotificationVisibility.PUBLIC,
      showBadge: true,
      bypassDnd: false,
    });
  }
  await Promise.allSettled(gone.map((id) => loaded.deleteNotificationChannelAsync(id)));
}

/** The address under which the push service reaches this phone. */
export async function pushToken(): Promise<string | null> {
  try {
    const token = await notifications()?.getDevicePushTokenAsync();
    return typeof token?.data === 'string' ? token.data : null;
  } catch {
    return null;
  }
}

/** The push service gave the phone another address. */
export function onPushToken(fn: (token: string) => void): Off {
  const listening = notifications()?.addPushTokenListener(({ data }) => {
    if (typeof data === 'string') fn(data);
  });
  return () => listening?.remove();
}

// The tap that started the app is both remembered and reported to the first listener.
const opened = new Set<string>();

function openedNow(response: NotificationResponse): NoticeData | null {
  const { date, request } = response.notification;
  const tap = `${request.identifier} ${date}`;
  if (opened.has(tap)) return null;
  opened.add(tap);
  return carriedBy(request);
}

/** What a tapped notice carries. */
export function onTap(fn: (data: NoticeData) => void): Off {
  const listening = notifications()?.addNotificationResponseReceivedListener((response) => {
    const data = openedNow(response);
    if (data) fn(data);
  });
  return () => listening?.remove();
}

/** The tap that started the app, told once. */
export async function lastTap(): Promise<NoticeData | null> {
  try {
    const response = notifications()?.getLastNotificationResponse();
    return response ? openedNow(response) : null;
  } catch {
    return null;
  }
}

/** Plans a notice of the phone itself; its id, or null when it could not be planned. */
export async function schedule({ id, title, body, data, at, channel }: Notice): Promise<string | null> {
  const loaded = notifications();
  if (!loaded) return null;
  const { DATE, YEARLY, MONTHLY } = loaded.SchedulableTriggerInputTypes;
  const trigger = () => {
    if (at instanceof Date) return { type: DATE, date: at, channelId: channel } as const;
    const { day, hour, minute } = at;
    if (at.month === undefined) return { type: MONTHLY, day, hour, minute, channelId: channel } as const;
    return { type: YEARLY, month: at.month - 1, day, hour, minute, channelId: channel } as const;
  };
  try {
    return await loaded.scheduleNotificationAsync({
      identifier: id,
      content: { title, body, data },
      trigger: trigger(),
    });
  } catch {
    return null;
  }
}

export async function cancel(id: string): Promise<void> {
  await notifications()
    ?.cancelScheduledNotificationAsync(id)
    .catch(() => {});
}

/** Ids of what is planned and has not come yet. */
export async function planned(): Promise<string[]> {
  const list = await notifications()
    ?.getAllScheduledNotificationsAsync()
    .catch(() => []);
  return list?.map((one) => one.identifier) ?? [];
}

/** The phone's own page about this app's notices. */
export const openNotificationSettings = (): Promise<boolean> => openSettings('notifications');
