import type { member } from '#/core/keys';

/** One thing that was said: by the member ("user") or by Veyla ("model"). */
export type Turn = (typeof member.veylaTalk.empty)[number];

/** `kind` tells where a turn comes from: a question, an answer, a greeting, or the mark of a call. */
export const newTurn = (kind: 'u' | 'm' | 'g' | 'c', text: string, now = Date.now()): Turn => ({
  id: `${now}${kind}`,
  role: kind === 'u' ? 'user' : 'model',
  text,
});

export const KEPT = 60;

/** The newest turns, as the assistant's server takes them. */
export const messagesOf = (turns: Turn[], most: number) =>
  turns.slice(-most).map(({ role, text }) => ({ role, text }));

/** Puts a turn in the place of the one with its id, or at the end. */
export const withTurn = (turns: Turn[], turn: Turn): Turn[] =>
  turns.some(({ id }) => id === turn.id)
    ? turns.map((one) => (one.id === turn.id ? turn : one))
    : [...turns, turn];

/** A call leaves a mark and all that was said in it; one in which nobody spoke leaves nothing. */
export const withCall = (turns: Turn[], call: Turn[]): Turn[] =>
  call.length ? [...turns, newTurn('c', '📞 Voice call with Veyla'), ...call] : turns;

/** A text out of an answer of the assistant's server; empty for anything else. */
export const textOf = (value: unknown): string => (typeof value === 'string' ? value : '');
