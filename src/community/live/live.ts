import type { ChatLine } from '#/platform/room';
import type { LiveSession } from '#/social/people/lives';

export interface LiveRoomSession extends Omit<LiveSession, 'meeting'> {
  /** `host_avatar`: address of the host's picture. */
  meeting: LiveSession['meeting'] & { host_avatar: string | null };
}

export const HEART = '❤️';
export const PRAYER = '🙏';
/** Anybody in the room may send these. */
const LONGEST = 16;

/** The sign that somebody sends; null for anything else. */
export function burstOf(data: unknown): string | null {
  const sign = typeof data === 'object' && data ? (data as { e?: unknown }).e : null;
  return typeof sign === 'string' && sign && sign.length <= LONGEST ? sign : null;
}

export const keepNewest = <Item>(all: Item[], count: number): Item[] => all.slice(-count);

export interface Joined {
  id: string;
  name: string;
  at: number;
}

export type Line = ({ kind: 'said' } & ChatLine) | ({ kind: 'joined' } & Joined);

const SHOWN = 40;

/** What was written and who came in, as one talk. */
export const linesOf = (chat: ChatLine[], joined: Joined[]): Line[] =>
  keepNewest(
    [
      ...chat.map((line) => ({ kind: 'said' as const, ...line })),
      ...joined.map((one) => ({ kind: 'joined' as const, ...one })),
    ].sort((a, b) => a.at - b.at),
    SHOWN,
  );

/** A count that changes all the time keeps its width: "1.0K". */
export function compact(count: number): string {
  if (count >= 1_000_000) return `${(count / 1_000_000).toFixed(1)}M`;
  return count >= 1000 ? `${(count / 1000).toFixed(1)}K` : String(count);
}
