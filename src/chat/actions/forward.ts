import { firstName } from '#/core/format';
import type { MessageKind, MessageRow } from '#/social/message';

/** A message as it is sent on: what it says, without its place in the old conversation. */
export interface ForwardRow {
  kind: MessageKind;
  body: string | null;
  media_path: string | null;
  media_w: number | null;
  media_h: number | null;
  seconds: number | null;
  media_name: string | null;
  audio_path?: string | null;
}

export const asForward = (m: MessageRow): ForwardRow => ({
  kind: m.kind,
  body: m.kind === 'text' ? (m.body ?? null) : null,
  media_path: m.media_path ?? null,
  media_w: m.media_w ?? null,
  media_h: m.media_h ?? null,
  seconds: m.seconds ?? (m.kind === 'voice' ? 1 : null),
  media_name: m.media_name ?? null,
  ...(m.kind === 'voice' && { audio_path: m.audio_path ?? null }),
});

export interface Forwarded {
  name: string;
  /** How many of the messages reached them. */
  got: number;
}

const names = (people: Forwarded[]) => people.map(({ name }) => firstName(name, 'Member')).join(', ');

/** What is said after sending on `count` messages: who has them all, and who doesn't. */
export function forwardedLine(count: number, people: Forwarded[]): string {
  if (people.every(({ got }) => got === 0)) return 'Could not forward. Try again.';
  const reached = people.filter(({ got }) => got === count);
  const missed = people.filter(({ got }) => got < count);
  return [
    reached.length > 0 && `Forwarded to ${names(reached)}.`,
    missed.length > 0 && `${count > 1 ? 'Not everything' : 'It never'} reached ${names(missed)}.`,
  ]
    .filter(Boolean)
    .join(' ');
}
