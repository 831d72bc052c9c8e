import { alone } from '#/platform/alone';
import { randomBytes } from '#/platform/device';
import { openTable } from '#/platform/idb';
import { store } from '#/platform/kv';
import {
  type Channel,
  type Notice,
  type NoticeData,
  noticeData,
  type Permission,
  type When,
} from '#/platform/notifications.types';

export type { Channel, Notice, NoticeData, Permission, When } from '#/platform/notifications.types';

type Off = () => void;
const TOKEN = 'browser-push-token';
const DAY_MS = 86_400_000;

const known = (): boolean => typeof Notification !== 'undefined';
/** Safari on an iPhone shows none at all. */
export const canNotify = known();
const statusOf = (answer: NotificationPermission): Permission =>
  answer === 'default' ? 'undetermined' : answer;

export const permission = async (): Promise<Permission> =>
  known() ? statusOf(Notification.permission) : 'denied';
export const canAsk = async (): Promise<boolean> => (await permission()) === 'undetermined';
export const askPermission = async (): Promise<Permission> =>
  known() ? statusOf(await Notification.requestPermission()) : 'denied';

export const channels = async (_list: Channel[], _gone?: string[]): Promise<void> => {};
export const openNotificationSettings = async (): Promise<boolean> => false;

const taps = new Set<(data: NoticeData) => void>();

export function onTap(fn: (data: NoticeData) => void): Off {
  taps.add(fn);
  return () => {
    taps.delete(fn);
  };
}

/** A notice lives as long as its page, so none ever starts the app. */
export const lastTap = async (): Promise<NoticeData | null> => null;

/** While the page is in front the app's own banner speaks. */
function show(title: string, body: string, data: NoticeData): void {
  if (!known() || Notification.permission !== 'granted' || document.visibilityState === 'visible') return;
  try {
    const notice = new Notification(title, { body });
    notice.onclick = () => {
      window.focus();
      notice.close();
      for (const fn of [...taps]) fn(data);
    };
  } catch {
    // Some phones' browsers know the name but show none.
  }
}

/** Where a development machine hands over the notices that its backend would have sent. */
const outside = (): string =>
  (globalThis as { appSettings?: Record<string, string> }).appSettings?.OUTSIDE_URL ??
  process.env.EXPO_PUBLIC_OUTSIDE_URL ??
  '';

let stream: EventSource | null = null;

function listen(token: string): void {
  if (stream) return;
  stream = new EventSource(`${outside()}/notices?token=${encodeURIComponent(token)}`);
  stream.onmessage = ({ data }) => {
    try {
      const notice = JSON.parse(data) as { title?: unknown; body?: unknown; data?: unknown };
      show(String(notice.title ?? ''), String(notice.body ?? ''), noticeData(notice.data));
    } catch {
      // Messages that are no notice are ignored.
    }
  };
}

export async function pushToken(): Promise<string | null> {
  if (!outside()) return null;
  try {
    let token = await store.get(TOKEN);
    if (!token) {
      token = `browser-${Array.from(randomBytes(16), (byte) => byte.toString(16).padStart(2, '0')).join('')}`;
      await store.set(TOKEN, token);
    }
    listen(token);
    return token;
  } catch {
    return null;
  }
}

/** The address of a browser never changes. */
export const onPushToken =
  (_fn: (token: string) => void): Off =>
  () => {};

/** The next moment after `now` that the plan names. */
export function nextTime(at: When, now = new Date()): Date {
  if (at instanceof Date) return at;
  for (let ahead = 0; ; ahead += 1) {
    const [year, month] =
      at.month === undefined
        ? [now.getFullYear(), now.getMonth() + ahead]
        : [now.getFullYear() + ahead, at.month - 1];
    const time = new Date(year, month, at.day, at.hour, at.minute);
    // A 31st rolls over in short months, which have none.
    if (time > now && time.getDate() === at.day) return time;
  }
}

interface Plan extends Notice {
  due: number;
}

/** They outlast the page, and all its windows share them. */
const plans = openTable<Plan>('halvo-notices');
let made = 0;
let timer: ReturnType<typeof setTimeout> | undefined;

/** Shows what has come due, in one window only, and waits for what comes next. */
async function look(): Promise<void> {
  // A timer holds 24 days at most, and a browser that slept is late: at least once a day.
  let next = Date.now() + DAY_MS;
  const ring = async () => {
    for (const [id, plan] of await plans.entries()) {
      const isDue = plan.due <= Date.now();
      const due = isDue ? nextTime(plan.at).getTime() : plan.due;
      const again = due > Date.now();
      if (again) next = Math.min(next, due);
      if (!isDue) continue;
      await (again ? plans.change([[id, { ...plan, due }]]) : plans.change([], [id]));
      show(plan.title, plan.body, plan.data);
    }
  };
  await alone('notices', ring).catch(() => {});
  clearTimeout(timer);
  timer = setTimeout(look, next - Date.now());
}
if (canNotify) look();

export async function schedule(notice: Notice): Promise<string | null> {
  made += 1;
  const id = notice.id ?? `notice-${Date.now()}-${made}`;
  try {
    await plans.change([[id, { ...notice, due: nextTime(notice.at).getTime() }]]);
  } catch {
    return null;
  }
  look();
  return id;
}

export const cancel = (id: string): Promise<void> => plans.change([], [id]).catch(() => {});

export const planned = (): Promise<string[]> => plans.keys().catch(() => []);
