import { useState } from 'react';
import * as v from 'valibot';
import { accountKnown, accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { type Key, member, phone } from '#/core/keys';
import { parse, type Read, readJson, writeJson } from '#/core/kv';
import { createStore, type Store } from '#/core/store';
import { alone } from '#/platform/alone';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { store as phoneStore } from '#/platform/kv';

interface Now<Value> {
  /** Under which name of the phone's store it stands; null while it isn't known who is signed in. */
  place: string | null;
  read: Read<Value> | null;
}

interface Keeper<Value> {
  now: Store<Now<Value>>;
  /** The value as this run last met it in the phone's store. */
  stored: string;
  /** Reads and changes follow one another: each sees what the one before has left. */
  turn: Promise<unknown>;
  load(): void;
}

// biome-ignore lint/suspicious/noExplicitAny: each keeper holds the value of its own key.
const keepers = new Map<string, Keeper<any>>();

const placeOf = ({ name, owner }: Key<unknown>): string | null => {
  if (owner === 'phone') return name;
  if (!accountKnown()) return null;
  const me = accountNow()?.user.id;
  return me ? `${name}:${me}` : name;
};

/** A guest's list goes before the member's own; of anything else the member's own stays. */
function joined(left: string, own: string | null): string {
  const [theirs, mine] = [parse(left), parse(own)];
  const lists = Array.isArray(theirs) && Array.isArray(mine);
  return lists ? JSON.stringify([...new Set([...theirs, ...mine])]) : own || left;
}

/** What stands there without an owner, from before or from a guest, goes to the first member who signs in. */
async function adopt(name: string, place: string): Promise<void> {
  if (place === name || !(await phoneStore.get(name))) return;
  await alone(place, async () => {
    // Another window of the browser may have been quicker.
    const left = await phoneStore.get(name);
    if (!left) return;
    await phoneStore.set(place, joined(left, await phoneStore.get(place)));
    await phoneStore.remove(name);
  });
}

async function readPlace<Value>(key: Key<Value>, place: string): Promise<Read<Value>> {
  const read = await readJson(place, (value) => {
    const checked = v.safeParse(key.form, value);
    return checked.success ? { value: checked.output } : null;
  });
  return read.state === 'read' ? { state: 'read', value: read.value.value } : read;
}

async function load<Value>(key: Key<Value>, keeper: Keeper<Value>): Promise<void> {
  const { now } = keeper;
  const place = placeOf(key);
  const { place: before, read: last } = now.get();
  if (place === before && last && last.state !== 'unreadable') return;
  now.set({ place, read: null });
  if (!place) return;
  const read = await adopt(key.name, place).then(
    () => readPlace(key, place),
    (): Read<Value> => ({ state: 'unreadable' }),
  );
  if (now.get().place !== place) return;
  keeper.stored = JSON.stringify(kept(key, read));
  now.set({ place, read });
}

/** Takes what another window of the browser has stored since; what couldn't be stored here stays. */
async function loadAgain<Value>(key: Key<Value>, keeper: Keeper<Value>): Promise<void> {
  const { place } = keeper.now.get();
  const read = place ? await readPlace(key, place) : null;
  if (read?.state !== 'read' || keeper.now.get().place !== place) return;
  const stored = JSON.stringify(read.value);
  if (stored === keeper.stored) return;
  keeper.stored = stored;
  keeper.now.set({ place, read });
}

function keeperOf<Value>(key: Key<Value>): Keeper<Value> {
  const present = keepers.get(key.name);
  if (present) {
    // What could not be read is tried again by the next who asks.
    if (present.now.get().read?.state === 'unreadable') present.load();
    return present;
  }
  const keeper: Keeper<Value> = {
    now: createStore<Now<Value>>({ place: null, read: null }),
    stored: '',
    turn: Promise.resolve(),
    load: () => {
      keeper.turn = keeper.turn.then(() => load(key, keeper));
    },
  };
  keepers.set(key.name, keeper);
  if (key.owner === 'member')
    onAccount(() => {
      // At once: the value of the member before must not be seen for a moment.
      if (keeper.now.get().place !== placeOf(key)) keeper.now.set({ place: null, read: null });
      keeper.load();
    });
  // A window that comes back after weeks would show, and go on with, what stood there then.
  if (phoneStore.isShared)
    onForeground(() => {
      keeper.turn = keeper.turn.then(() => loadAgain(key, keeper));
    });
  keeper.load();
  return keeper;
}

let guest = false;
// Also what this member never opens: it would go to the next.
onAccount(() => {
  const isTheirs = guest && accountNow();
  if (isTheirs) for (const key of Object.values(member)) quietly(() => adopt(key.name, placeOf(key)!));
  guest = accountKnown() && !accountNow();
});

const known = <Value>({ now }: Keeper<Value>): Promise<Now<Value> & { read: Read<Value> }> =>
  new Promise((resolve) => {
    const look = (state: Now<Value>) => {
      if (!state.read) return false;
      resolve({ ...state, read: state.read });
      return true;
    };
    if (look(now.get())) return;
    const stop = now.subscribe((state) => look(state) && stop());
  });

const kept = <Value>(key: Key<Value>, read: Read<Value> | null): Value =>
  read?.state === 'read' ? read.value : key.empty;

/** What is kept; waits until it is known who is signed in. */
export const readKept = async <Value>(key: Key<Value>): Promise<Read<Value>> =>
  (await known(keeperOf(key))).read;

/** Stores the changed value, or makes the change anew on what another window of the browser has stored since. */
async function store<Value>(
  key: Key<Value>,
  keeper: Keeper<Value>,
  place: string,
  value: Value,
  next: (value: Value) => Value,
): Promise<boolean> {
  let changed = value;
  if (phoneStore.isShared) {
    const read = await readPlace(key, place);
    if (read.state === 'unreadable') return false;
    const there = kept(key, read);
    if (JSON.stringify(there) !== keeper.stored) {
      changed = next(there);
      if (keeper.now.get().place === place)
        keeper.now.set({ place, read: { state: 'read', value: changed } });
    }
  }
  if (!(await writeJson(place, changed))) return false;
  keeper.stored = JSON.stringify(changed);
  return true;
}

/**
 * Changes the value as a whole. Fails with a sentence when it couldn't be read or stored: nothing is ever written over
 * what is only unreadable.
 */
export async function changeKept<Value>(key: Key<Value>, next: (value: Value) => Value): Promise<void> {
  const keeper = keeperOf(key);
  const before = await known(keeper);
  const run = keeper.turn.then(async () => {
    const { place, read } = keeper.now.get();
    // Another member signed in meanwhile: the change was not theirs.
    if (!place || place !== before.place) return true;
    if (!read || read.state === 'unreadable') return false;
    const value = next(kept(key, read));
    keeper.now.set({ place, read: { state: 'read', value } });
    return alone(place, () => store(key, keeper, place, value, next));
  });
  keeper.turn = run.catch(() => {});
  if (!(await run)) throw new Spoken('It couldn’t be saved on this phone. Try again.');
}

/** A kept value for a component: the value, what changes it, and whether it has been read. */
export function useKept<Value>(
  key: Key<Value>,
): [value: Value, set: (next: Value | ((before: Value) => Value)) => Promise<void>, ready: boolean] {
  const [keeper] = useState(() => keeperOf(key));
  const { read } = keeper.now.use();
  const set = (next: Value | ((before: Value) => Value)) =>
    changeKept(key, typeof next === 'function' ? (next as (before: Value) => Value) : () => next);
  return [kept(key, read), set, read !== null];
}

/** The member details kept on the phone after a sign-in. */
export type LocalMember = NonNullable<typeof phone.localMember.empty>;
export const useMember = () => useKept(phone.localMember);
