/** What those in a meeting show each other: raised hands and flying reactions. */

export const ROOM_REACTIONS = ['🙏', '❤️', '🔥', '👏', '🙌', 'Amen'];
const MOST = 13;
/** The longest reaction that is shown. Guests of the public link send some too, so nothing longer may pass. */
const LONGEST = 16;

export interface Flying {
  id: number;
  text: string;
  name: string;
  /** From the left edge. */
  x: number;
}

const field = (data: unknown, name: string): unknown =>
  typeof data === 'object' && data ? (data as Record<string, unknown>)[name] : undefined;

/** Whether a message raises the hand; null for one that says nothing of it. */
export const handOf = (data: unknown): boolean | null =>
  typeof data === 'object' && data ? Boolean(field(data, 'up')) : null;

export function reactionOf(data: unknown): string | null {
  const text = field(data, 'r');
  return typeof text === 'string' && text && text.length <= LONGEST ? text : null;
}

/** The newest stay, so that a cheering room doesn't stop the phone. */
export const withFlying = (all: Flying[], one: Flying): Flying[] => [...all.slice(1 - MOST), one];
