import { type DependencyList, useEffect, useRef } from 'react';
import { quietly } from '#/core/async';
import { supabase } from '#/core/backend';
import { isForeground, onForeground } from '#/platform/appState';
import { pause } from '#/platform/waiting';

const WAKE = 20_000;
const SETTLE = 500;
/** So long a living connection may take to answer on a slow line, behind all that is read anew on the return. */
const ANSWER = 10_000;
const reloads = new Set<() => unknown>();
let installed = false;

/** Hands the newest token to the live connection and opens it when it has dropped. */
async function wake(): Promise<void> {
  if (!supabase) return;
  const token = (await supabase.auth.getSession()).data.session?.access_token;
  if (token) await supabase.realtime.setAuth(token);
  if (!supabase.realtime.isConnected()) supabase.realtime.connect();
}

/**
 * Nobody tells a phone that its live connection was lost while it slept, and the client would believe in it for half a
 * minute more.
 */
async function feel(): Promise<void> {
  if (!supabase) return;
  const { realtime } = supabase;
  // The client's own beat may be due in this very moment, and a second one counts the first as lost.
  await pause(SETTLE);
  if (!realtime.pendingHeartbeatRef) await realtime.sendHeartbeat();
  const beat = realtime.pendingHeartbeatRef;
  await pause(ANSWER);
  if (beat && beat === realtime.pendingHeartbeatRef) await realtime.sendHeartbeat();
}

function install() {
  if (installed) return;
  installed = true;
  onForeground(() => {
    quietly(wake);
    quietly(feel);
    for (const reload of reloads) quietly(reload);
  });
  setInterval(() => {
    if (isForeground()) quietly(wake);
  }, WAKE);
}

/** Runs `reload` on every return to the app and, with a period above 0, on a timer: live channels can miss rows. */
export function useCatchUp(reload: () => unknown, deps: DependencyList, period = 6000): void {
  const newest = useRef(reload);
  newest.current = reload;
  useEffect(() => {
    if (!supabase) return;
    install();
    const run = () => newest.current();
    reloads.add(run);
    const timer = period > 0 ? setInterval(() => isForeground() && quietly(run), period) : undefined;
    return () => {
      reloads.delete(run);
      clearInterval(timer);
    };
  }, [...deps, period]);
}

/** A channel's status as reloads and reconnects. */
export const watchStatus =
  (reload: () => unknown) =>
  (status: string): void => {
    if (status === 'CHANNEL_ERROR' || status === 'TIMED_OUT') quietly(wake);
    else if (status !== 'SUBSCRIBED') return;
    quietly(reload);
  };
