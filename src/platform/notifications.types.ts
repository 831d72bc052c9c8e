export type Permission = 'granted' | 'denied' | 'undetermined';

/** An Android channel. Its notices are shown on the lock screen, and the loud ones light it up. */
export interface Channel {
  id: string;
  name: string;
  description?: string;
  /** Milliseconds of rest and buzz in turn; without them the channel makes no sound either and stays in the list. */
  vibration?: number[];
}

/** What a notice carries for the app: a `type` and the ids of what it is about. */
export type NoticeData = Record<string, string>;

/** One moment; or every year (months from 1), or every month, at a local time. */
export type When =
  | Date
  | { month: number; day: number; hour: number; minute: number }
  | { month?: undefined; day: number; hour: number; minute: number };

export interface Notice {
  /** An id of one's own; one is made when it is missing. */
  id?: string;
  title: string;
  body: string;
  data: NoticeData;
  at: When;
  channel?: string;
}

/** Only texts and numbers pass: whatever else arrives from outside is not for the app. */
export function noticeData(value: unknown): NoticeData {
  if (typeof value !== 'object' || value === null) return {};
  const texts = Object.entries(value).filter(([, one]) => typeof one === 'string' || typeof one === 'number');
  return Object.fromEntries(texts.map(([key, one]) => [key, String(one)]));
}
