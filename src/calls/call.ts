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
  /** The call's own, which the phone that calls has chosen: an answer that comes late belongs to another. */
  id: string;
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
  | { type: 'start'; id: string; partner: Person; video: boolean }
  | { type: 'started'; id: string; call: CallRow; session: CallSession }
  | { type: 'not started'; id: string }
  | { type: 'ring'; call: CallRow; partner: Person; age: number }
  | { type: 'hide'; hidden: boolean }
  | { type: 'answer' }
  | { type: 'joined'; id: string; session: CallSession }
  | { type: 'not joined'; id: string; text: string }
  | { type: 'decline' }
  /** The other member is in the room. */
  | { type: 'met'; now: number }
  /** News of a call from the backend, whichever it is. */
  | { type: 'row'; row: CallRow; now: number }
  | { type: 'end'; text?: string; now: number }
  /** The phone is in other hands: what is left to say of the call would be said in their name. */
  | { type: 'handed on' }
  /** It has rung for long enough, or its last screen has been read. */
  | { type: 'time'; id: string; of: 'ringing' | 'end' };

/** What is to be done outside, in this order. */
export type CallEffect =
  | { do: 'vibrate' }
  | { do: 'be still' }
  | { do: 'tell'; action: 'call_ringing' | 'call_decline' | 'call_end'; id: string; to?: string }
  | { do: 'log'; id: string; to: string; body: string }
  | { do: 'wait'; id: string; of: 'ringing' | 'end'; ms: number };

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

/** Until the server has answered, nobody knows which comes to it first: the call, or that it is over. */
const hangUp = ({ id, call, partner }: CallState): CallEffect => ({
  do: 'tell',
  action: 'call_end',
  ...(call ? { id: call.id } : { id, to: partner.id }),
});

function end(state: CallState, now: number, text?: string): CallStep {
  if (state.ended) return [text ? state : null, nothing];
  const { id, call, outgoing, logged, partner } = state;
  const effects: CallEffect[] = [{ do: 'be still' }];
  const logs = outgoing && call && !logged;
  if (logs) effects.push({ do: 'log', id: call.id, to: partner.id, body: callLogBody(state, now) });
  effects.push(hangUp(state));
  if (!text) return [null, effects];
  effects.push({ do: 'wait', id, of: 'end', ms: END_SCREEN });
  return [{ ...state, session: undefined, ended: text, logged: logs || logged }, effects];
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
  const isLate = 'id' in event && state?.id !== event.id;

  switch (event.type) {
    case 'start': {
      if (!mayStart(state)) return same;
      const { id, partner, video } = event;
      const [, effects] = state ? end(state, 0) : same;
      return [{ id, partner, video, outgoing: true, connecting: true }, effects];
    }
    case 'started': {
      if (isLate) return same;
      const { id, call, session } = event;
      const { partner, video } = state!;
      // Both have rung each other, and the other one was first: this phone has answered.
      const side = call.caller === partner.id ? { answered: true } : { outgoing: true };
      return [{ id, partner, video, call, session, ...side }, nothing];
    }
    case 'not started':
      // It may ring all the same, when only the answer was lost.
      return isLate ? same : [null, [hangUp(state!)]];

    case 'ring': {
      if (state) return same;
      const { call, partner, age } = event;
      const { id, video } = call;
      return [
        { id, call, partner, video, incoming: true },
        [
          { do: 'tell', action: 'call_ringing', id },
          // About as long as the caller waits.
          { do: 'wait', id, of: 'ringing', ms: Math.max(5000, RINGS - age) },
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
      const { id, text } = event;
      return [
        { ...state!, connecting: false, ended: text || 'This call has ended.' },
        [{ do: 'wait', id, of: 'end', ms: FAILED_SCREEN }],
      ];
    }
    case 'decline': {
      if (!state?.incoming || state.ended) return same;
      return [null, [{ do: 'be still' }, { do: 'tell', action: 'call_decline', id: state.id }]];
    }

    case 'met':
      return state && !state.answered ? [{ ...state, answered: true, answeredAt: event.now }, nothing] : same;
    case 'row':
      return state ? takeRow(state, event.row, event.now) : same;
    case 'end':
      return state ? end(state, event.now, event.text) : same;
    case 'handed on':
      return state ? [null, [{ do: 'be still' }]] : same;
    case 'time':
      if (isLate) return same;
      if (event.of === 'end') return state!.ended ? [null, nothing] : same;
      return state!.incoming && !state!.ended ? [null, [{ do: 'be still' }]] : same;
  }
}
