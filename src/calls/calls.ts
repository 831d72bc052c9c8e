import {
  type CallEffect,
  type CallEvent,
  type CallRow,
  type CallState,
  IN_A_CALL,
  mayStart,
  step,
} from '#/calls/call';
import { logCall, readCall, readPartner } from '#/calls/data';
import { askCall } from '#/calls/server';
import { quietly, shared } from '#/core/async';
import { backendNow } from '#/core/backend';
import { report } from '#/core/crash';
import { plainError } from '#/core/errors';
import { uuid } from '#/core/ids';
import type { Person } from '#/core/people';
import { hasBackend } from '#/core/settings';
import { createStore } from '#/core/store';
import { Spoken } from '#/platform/errors';
import { startRinging, stopRinging } from '#/platform/ringing';

const store = createStore<CallState | null>(null);
/** Names this phone to the server, so that no other phone of the member can take up its answer. */
let phone = '';
const OLDEST = 70_000;
let attempts = 0;

export const callState = store.get;
export const useCallState = (): CallState | null => store.use();

function act(effect: CallEffect) {
  if (effect.do === 'vibrate') startRinging();
  else if (effect.do === 'be still') stopRinging();
  else if (effect.do === 'log') quietly(() => logCall(effect.to, effect.body));
  else if (effect.do === 'tell') quietly(() => askCall({ action: effect.action, id: effect.id }));
  else {
    const { attempt, of, ms } = effect;
    setTimeout(() => happen({ type: 'time', attempt, of }), ms);
  }
}

/** Everything that changes the call goes through here. */
export function happen(event: CallEvent): CallState | null {
  const [next, effects] = step(store.get(), event);
  store.set(next);
  effects.forEach(act);
  return next;
}

/** Whether this app can ring others; screens show no call buttons otherwise. */
export const canCall = (): boolean => hasBackend;

/** Rings a member. Fails with the sentence to show. */
export async function startCall(partner: Person, video: boolean): Promise<void> {
  if (!mayStart(store.get())) throw new Spoken(IN_A_CALL);
  const attempt = ++attempts;
  happen({ type: 'start', attempt, partner, video });
  try {
    const { call, url, token } = await askCall({ action: 'call_start', to: partner.id, video });
    happen({
      type: 'started',
      attempt,
      call: call as CallRow,
      session: { url: String(url), token: String(token) },
    });
  } catch (error) {
    happen({ type: 'not started', attempt });
    report(new Error(`call start: ${plainError(error)}`), 'call');
    throw error;
  }
}

/** A declined call still counts as ringing until the backend has heard of it. */
const rung = new Set<string>();

async function ringNow(id: string): Promise<void> {
  if (rung.has(id)) return;
  const call = await readCall(id);
  const age = () => backendNow() - Date.parse(call!.created_at);
  if (call?.status !== 'ringing' || age() > OLDEST) return;
  const partner = await readPartner(call.caller);
  const attempt = ++attempts;
  if (happen({ type: 'ring', attempt, call, partner, age: age() })?.attempt === attempt) rung.add(id);
}

const lookups = new Map<string, Promise<void>>();

/** Rings for a call, however often and from wherever this phone hears of it. */
export async function ring(id: string): Promise<void> {
  if (store.get()) return;
  await shared(lookups, id, () => ringNow(id)).finally(() => lookups.delete(id));
}

/** A tapped notice of a call. */
export function openCallFromPush(id: string): void {
  if (hasBackend) quietly(() => ring(id));
}

export async function answerCall(): Promise<void> {
  const state = happen({ type: 'answer' });
  if (!state?.call || !state.connecting) return;
  const { attempt } = state;
  phone ||= uuid();
  try {
    const { url, token } = await askCall({ action: 'call_answer', id: state.call.id, phone });
    happen({ type: 'joined', attempt, session: { url: String(url), token: String(token) } });
  } catch (error) {
    const now = happen({ type: 'not joined', attempt, text: plainError(error) });
    // Its caller may still be waiting: it rings again, unless the member has hung up.
    if (now?.attempt === attempt) rung.delete(state.call.id);
  }
}

export const declineCall = (): void => void happen({ type: 'decline' });
export const hideRinging = (hidden = true): void => void happen({ type: 'hide', hidden });
export const markAnswered = (): void => void happen({ type: 'met', now: Date.now() });

/** Without a text the call is gone at once; with one a last screen shows it for a moment. */
export const endCall = (text?: string): void => void happen({ type: 'end', text, now: Date.now() });

export function callFailed(detail: string, text: string): void {
  report(new Error(`call failed: ${detail}`), 'call');
  endCall(text);
}
