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
import { askCall, tellOfCall } from '#/calls/server';
import { quietly } from '#/core/async';
import { backendNow } from '#/core/backend';
import { report } from '#/core/crash';
import { plainError } from '#/core/errors';
import { uuid } from '#/core/ids';
import type { Person } from '#/core/people';
import { hasBackend } from '#/core/settings';
import { shared } from '#/core/shared';
import { createStore } from '#/core/store';
import { untilHeard } from '#/core/untilHeard';
import { Spoken } from '#/platform/errors';
import { startRinging, stopRinging } from '#/platform/ringing';
import { inTime } from '#/platform/waiting';

const store = createStore<CallState | null>(null);
/** Names this phone to the server, so that no other phone of the member can take up its answer. */
let phone = '';
const OLDEST = 70_000;
/** To hear how a call stands; the member waits for it. */
const LOOK = 3000;

export const callState = store.get;
export const useCallState = (): CallState | null => store.use();

function act(effect: CallEffect) {
  if (effect.do === 'vibrate') startRinging();
  else if (effect.do === 'be still') stopRinging();
  else if (effect.do === 'log') untilHeard(() => logCall(effect.id, effect.to, effect.body));
  else if (effect.do === 'tell') untilHeard(() => tellOfCall(effect.action, effect.id, effect.to));
  else {
    const { id, of, ms } = effect;
    setTimeout(() => happen({ type: 'time', id, of }), ms);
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

/** A request that the member has given up isn't repeated: it would ring, or answer, behind their back. */
const isOn = (id: string) => () => store.get()?.id === id && !store.get()?.ended;

/** Rings a member. Fails with the sentence to show. */
export async function startCall(partner: Person, video: boolean): Promise<void> {
  if (!mayStart(store.get())) throw new Spoken(IN_A_CALL);
  const id = uuid();
  happen({ type: 'start', id, partner, video });
  try {
    const { call, url, token } = await askCall({ action: 'call_start', id, to: partner.id, video }, isOn(id));
    happen({
      type: 'started',
      id,
      call: call as CallRow,
      session: { url: String(url), token: String(token) },
    });
  } catch (error) {
    if (!isOn(id)()) return;
    happen({ type: 'not started', id });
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
  if (happen({ type: 'ring', call, partner, age: age() })?.id === id) rung.add(id);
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
  const { id } = state;
  phone ||= uuid();
  try {
    const { url, token } = await askCall({ action: 'call_answer', id, phone }, isOn(id));
    happen({ type: 'joined', id, session: { url: String(url), token: String(token) } });
  } catch (error) {
    const now = happen({ type: 'not joined', id, text: plainError(error) });
    // Its caller may still be waiting: it rings again, unless the member has hung up.
    if (now?.id === id) rung.delete(id);
  }
}

export const declineCall = (): void => void happen({ type: 'decline' });
export const hideRinging = (hidden = true): void => void happen({ type: 'hide', hidden });
export const markAnswered = (): void => void happen({ type: 'met', now: Date.now() });

/** Without a text the call is gone at once; with one a last screen shows it for a moment. */
export const endCall = (text?: string): void => void happen({ type: 'end', text, now: Date.now() });

/** A room that closes because the other has hung up looks like one without a network: the call's row knows better. */
export async function callFailed(detail: string, text: string): Promise<void> {
  const state = store.get();
  if (!state?.call) return;
  const row = await inTime(
    readCall(state.call.id).catch(() => null),
    LOOK,
  );
  if (row) happen({ type: 'row', row, now: Date.now() });
  if (!isOn(state.id)()) return;
  report(new Error(`call failed: ${detail}`), 'call');
  endCall(text);
}
