import { firstName, mmss } from '#/core/format';
import type { Person } from '#/core/people';

/** A row of `calls`, as far as phones read it. */
export interface CallRow {
  id: string;
  caller: string;
  callee: string;
  status: string;
  video: boolean;
  created_at: string;
  ringing_at: string | null;
}

export interface CallSession {
  url: string;
  token: string;
}

/** The one call of this phone. */
export interface CallState {
  /** Tells an answer that comes late from one to the call that is on now. */
  attempt: number;
  partner: Person;
  video: boolean;
  call?: CallRow;
  /** This phone has called. */
  outgoing?: boolean;
  /** This phone rings. */
  incoming?: boolean;
  /** The ringing is a bar at the top. */
  hidden?: boolean;
  /** A request to start or answer is on its way. */
  connecting?: boolean;
  /** Calls to this member that were given up: the answer that is on its way may name one of them again. */
  givenUp?: string[];
  /** The other phone rings. */
  ringing?: boolean;
  answered?: boolean;
  answeredAt?: number;
  session?: CallSession;
  /** Over: what the last screen says. */
  ended?: string;
  logged?: boolean;
}

export type CallEvent =
  | { type: 'start'; attempt: number; partner: Person; video: boolean }
  | { type: 'started'; attempt: number; call: CallRow; session: CallSession }
  | { type: 'not started'; attempt: number }
  | { type: 'ring'; attempt: number; call: CallRow; partner: Person; age: number }
  | { type: 'hide'; hidden: boolean }
  | { type: 'answer' }
  | { type: 'joined'; attempt: number; session: CallSession }
  | { type: 'not joined'; attempt: number; text: string }
  | { type: 'decline' }
  /** The other member is in the room. */
  | { type: 'met'; now: number }
  /** News of a call from the backend, whichever it is. */
  | { type: 'row'; row: CallRow; now: number }
  | { type: 'end'; text?: string; now: number }
  /** It has rung for long enough, or its last screen has been read. */
  | { type: 'time'; attempt: number; of: 'ringing' | 'end' };

/** What is to be done outside, in this order. */
export type CallEffect =
  | { do: 'vibrate' }
  | { do: 'be still' }
  | { do: 'tell'; action: 'call_ringing' | 'call_decline' | 'call_end'; id: string }
  | { do: 'log'; to: string; body: string }
  | { do: 'wait'; attempt: number; of: 'ringing' | 'end'; ms: number };

export type CallStep = [state: CallState | null, effects: CallEffect[]];

const END_SCREEN = 2000;
const FAILED_SCREEN = 1800;
const RINGS = 62_000;

export const IN_A_CALL = 'You are already on a call.';

/** A call that was only tried, or is over, makes room for another. */
export const mayStart = (state: CallState | null): boolean => !state?.answered && !state?.incoming;

/** The line that a call leaves in the conversation. */
export function callLogBody(
  { video, answeredAt }: Pick<CallState, 'video' | 'answeredAt'>,
  now: number,
): string {
  const emoji = video ? '📹' : '📞';
  if (!answeredAt) return `${emoji} Missed ${video ? 'video' : 'voice'} call`;
  const seconds = Math.max(1, Math.round((now - answeredAt) / 1000));
  return `${emoji} ${video ? 'Video' : 'Voice'} call · ${mmss(seconds)}`;
}

const nothing: CallEffect[] = [];

const endGivenUp = ({ givenUp = [] }: CallState, except?: string): CallEffect[] =>
  givenUp.filter((id) => id !== except).map((id) => ({ do: 'tell', action: 'call_end', id }));

function end(state: CallState, now: number, text?: string): CallStep {
  if (state.ended) return [text ? state : null, nothing];
  const { attempt, call, outgoing, logged, partner } = state;
  const effects: CallEffect[] = [{ do: 'be still' }, ...endGivenUp(state)];
  const logs = outgoing && call && !logged;
  if (logs) effects.push({ do: 'log', to: partner.id, body: callLogBody(state, now) });
  if (call) effects.push({ do: 'tell', action: 'call_end', id: call.id });
  if (!text) return [null, effects];
  effects.push({ do: 'wait', attempt, of: 'end', ms: END_SCREEN });
  return [{ ...state, session: undefined, ended: text, logged: logs || logged }, effects];
}

/** The start of a call that was given up is answered. To the server, calling again soon is the same call. */
function takeLate(state: CallState | null, { id, caller, callee }: CallRow): CallStep {
  if (state?.session && state.call?.id === id) return [state, nothing];
  if (state && !state.call && !state.ended && [caller, callee].includes(state.partner.id))
    return [{ ...state, givenUp: [...(state.givenUp ?? []), id] }, nothing];
  return [state, [{ do: 'tell', action: 'call_end', id }]];
}

function takeRow(state: CallState, row: CallRow, now: number): CallStep {
  const same: CallStep = [state, nothing];
  // A call that is over stays so: its own end comes back as news too.
  if (state.call?.id !== row.id || state.ended) return same;
  if (state.incoming) return row.status === 'ringing' ? same : [null, [{ do: 'be still' }]];
  // The answer itself says why it came too late.
  if (state.connecting) return same;
  if (row.status === 'declined')
    return end(state, now, `${firstName(state.partner.name, 'They')} declined the call`);
  if (row.status === 'ended' || row.status === 'missed') return end(state, now, 'Call ended');
  const rings = row.status === 'ringing' && row.ringing_at !== null && !state.ringing;
  return rings ? [{ ...state, ringing: true }, nothing] : same;
}

/** The whole life of a call: what happens, in whatever order, and what follows from it. */
export function step(state: CallState | null, event: CallEvent): CallStep {
  const same: CallStep = [state, nothing];
  // Belongs to an earlier call, as an answer that took long.
  const isLate = 'attempt' in event && state?.attempt !== event.attempt;

  switch (event.type) {
    case 'start': {
      if (!mayStart(state)) return same;
      const { attempt, partner, video } = event;
      const [, effects] = state ? end(state, 0) : same;
      return [{ attempt, partner, video, outgoing: true, connecting: true }, effects];
    }
    case 'started': {
      const { call, session } = event;
      if (isLate) return takeLate(state, call);
      const { attempt, partner, video } = state!;
      // Both have rung each other, and the other one was first: this phone has answered.
      const side = call.caller === partner.id ? { answered: true } : { outgoing: true };
      return [{ attempt, partner, video, call, session, ...side }, endGivenUp(state!, call.id)];
    }
    case 'not started':
      return isLate ? same : [null, endGivenUp(state!)];

    case 'ring': {
      if (state) return same;
      const { attempt, call, partner, age } = event;
      return [
        { attempt, call, partner, video: call.video, incoming: true },
        [
          { do: 'tell', action: 'call_ringing', id: call.id },
          // About as long as the caller waits.
          { do: 'wait', attempt, of: 'ringing', ms: Math.max(5000, RINGS - age) },
          { do: 'vibrate' },
        ],
      ];
    }
    case 'hide':
      if (!state?.incoming || state.ended) return same;
      return [{ ...state, hidden: event.hidden }, event.hidden ? [{ do: 'be still' }] : nothing];
    case 'answer':
      if (!state?.incoming || state.ended) return same;
      return [{ ...state, incoming: false, hidden: false, connecting: true }, [{ do: 'be still' }]];
    case 'joined':
      if (isLate) return same;
      return [{ ...state!, connecting: false, session: event.session, answered: true }, nothing];
    case 'not joined': {
      if (isLate) return same;
      const { attempt, text } = event;
      return [
        { ...state!, connecting: false, ended: text || 'This call has ended.' },
        [{ do: 'wait', attempt, of: 'end', ms: FAILED_SCREEN }],
      ];
    }
    case 'decline': {
      if (!state?.incoming || state.ended) return same;
      const id = state.call!.id;
      return [null, [{ do: 'be still' }, { do: 'tell', action: 'call_decline', id }]];
    }

    case 'met':
      return state && !state.answered ? [{ ...state, answered: true, answeredAt: event.now }, nothing] : same;
    case 'row':
      return state ? takeRow(state, event.row, event.now) : same;
    case 'end':
      return state ? end(state, event.now, event.text) : same;
    case 'time':
      if (isLate) return same;
      if (event.of === 'end') return state!.ended ? [null, nothing] : same;
      return state!.incoming && !state!.ended ? [null, [{ do: 'be still' }]] : same;
  }
}
