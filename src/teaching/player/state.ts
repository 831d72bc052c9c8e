/** What the player page has told of its video. */
export interface PlayerState {
  ready: boolean;
  /** The site's own code; see `PLAYS`. */
  state: number;
  /** Seconds. */
  current: number;
  /** Seconds; 0 until it is known, and for live videos. */
  duration: number;
  /** Share that has been loaded. */
  buffered: number;
  rate: number;
  cc: boolean;
  /** The site's code of why it can't play, or that the site couldn't be reached. */
  error: number | 'offline' | null;
  /** The site's name of the quality that shows. */
  playing: string;
}

export const PLAYS = { no: -1, ended: 0, playing: 1, paused: 2, buffering: 3 };

export const firstState = (start: number): PlayerState => ({
  ready: false,
  state: PLAYS.no,
  current: start,
  duration: 0,
  buffered: 0,
  rate: 1,
  cc: false,
  error: null,
  playing: '',
});

/** One message of the page. */
export type Told =
  | { t: 'ready'; d?: number }
  | { t: 'time'; c?: number; d?: number; b?: number; s: number; q?: string }
  | { t: 'state'; s: number }
  | { t: 'error'; c: number }
  | { t: 'offline' }
  | { t: 'rate'; r: number };

export function heard(state: PlayerState, told: Told): PlayerState {
  switch (told?.t) {
    case 'ready':
      return { ...state, ready: true, duration: told.d || 0 };
    case 'time':
      return {
        ...state,
        current: told.c || 0,
        duration: told.d || 0,
        buffered: told.b || 0,
        state: told.s,
        playing: told.q || '',
      };
    case 'state':
      return { ...state, state: told.s };
    case 'error':
      return { ...state, error: told.c };
    case 'offline':
      return { ...state, error: 'offline' };
    case 'rate':
      return { ...state, rate: told.r };
    default:
      return state;
  }
}

/** The qualities to choose from; the picture is drawn as wide as `width`. */
export const QUALITY_CHOICES = [
  { key: 'hd1080', label: '1080p', note: 'Full HD', width: 1920 },
  { key: 'hd720', label: '720p', note: 'HD', width: 1280 },
  { key: 'large', label: '480p', note: '', width: 854 },
  { key: 'medium', label: '360p', note: 'Data saver', width: 640 },
];
export const qualityOf = (key: string) =>
  QUALITY_CHOICES.find((choice) => choice.key === key) ?? QUALITY_CHOICES[1]!;

const LABELS: Record<string, string> = {
  highres: '4K',
  hd2160: '4K',
  hd1440: '1440p',
  hd1080: '1080p',
  hd720: '720p',
  large: '480p',
  medium: '360p',
  small: '240p',
  tiny: '144p',
};
export const qualityLabel = (name: string): string => LABELS[name] ?? name;
/** The small sign on the settings button. */
export const qualityTag = (name: string): string => (/^hd|highres/.test(name) ? 'HD' : (LABELS[name] ?? ''));

export const SPEEDS = [0.5, 0.75, 1, 1.25, 1.5, 1.75, 2].map((rate) => ({
  key: rate,
  label: rate === 1 ? 'Normal' : `${rate}x`,
}));

export type Side = 'left' | 'right';
export interface Tap {
  side: Side;
  at: number;
}

const DOUBLE = 300;
/** Whether a tap is the second of two quick ones on the same half of the picture. */
export const isDouble = (before: Tap | null, tap: Tap): boolean =>
  before !== null && before.side === tap.side && tap.at - before.at < DOUBLE;

const JUMP = 10;
/** Ten seconds to a side, inside the video. */
export const jumped = ({ current, duration }: PlayerState, side: Side): number =>
  Math.max(0, Math.min(duration - 1, current + (side === 'left' ? -JUMP : JUMP)));

/** How large the player stands on its page. */
export function boxOf(
  short: boolean,
  window: { width: number; height: number },
  { boxWidth = window.width, shortHeight }: { boxWidth?: number; shortHeight?: number } = {},
): { width: number; height: number } {
  if (!short) return { width: boxWidth, height: (boxWidth * 9) / 16 };
  const width = Math.min(boxWidth, ((shortHeight ?? 0.62 * window.height) * 9) / 16);
  return { width, height: (width * 16) / 9 };
}
