import { accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { changeKept, readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { onBackground } from '#/platform/appState';
import { type ResumeSpot, spotAfter, withChanges } from '#/teaching/spots';

const EVERY = 5000;

/** What this run has remembered, or forgotten (null), over what is stored. */
const changes = new Map<string, ResumeSpot | null>();
let timer: ReturnType<typeof setTimeout> | null = null;
let due = 0;

function write(): void {
  if (timer) clearTimeout(timer);
  timer = null;
  // Waits for the first read, and writes nothing over a text that can't be read.
  quietly(() => changeKept(member.resume, (stored) => withChanges(stored, changes)));
}

let watching = false;
function watch(): void {
  if (watching) return;
  watching = true;
  onBackground(() => timer && write());
  let mine = accountNow()?.user.id;
  onAccount((account) => {
    if (account?.user.id !== mine) changes.clear();
    mine = account?.user.id;
  });
}

/** Players call it with every report of their place; `skip` when there is none to keep. */
export function rememberSpot(key: string, t: number, d: number, skip = false): void {
  const next = skip ? undefined : spotAfter(changes.get(key), t, d, Date.now());
  if (next === undefined) return;
  watch();
  changes.set(key, next);
  const now = Date.now();
  if (!timer) {
    due = now + EVERY;
    timer = setTimeout(write, EVERY);
  } else if (now >= due) write(); // A locked phone plays on, but runs no timers.
}

/** Where the member stopped, in whole seconds; 0 for the beginning. */
export async function resumeAt(key: string): Promise<number> {
  const now = changes.get(key);
  if (now !== undefined) return now?.t ?? 0;
  const stored = await readKept(member.resume);
  return stored.state === 'read' ? (stored.value[key]?.t ?? 0) : 0;
}

/** It was played to its end. */
export function forgetSpot(key: string): void {
  watch();
  changes.set(key, null);
  write();
}
