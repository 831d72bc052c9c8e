import { accountNow, onAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { type Backend, supabase } from '#/core/backend';
import type { Json } from '#/core/database';
import { isDuplicate } from '#/core/errors';
import { readJson, writeJson } from '#/core/kv';
import { createStore } from '#/core/store';
import { alone } from '#/platform/alone';
import { store } from '#/platform/kv';

interface Rules<Doc> {
  /** One row a member: `user_id`, `data`, `updated_at`. */
  table: 'bible_marks' | 'bible_streaks';
  /** The phone keeps the document here. */
  key: string;
  /** Milliseconds without a change before it is sent. */
  quiet: number;
  empty: Doc;
  /** What can be used of a stored document or a row; null when it is none. */
  check(value: unknown): Doc | null;
  merge(mine: Doc, theirs: Doc): Doc;
  /** Of two versions of a part one is lost: whoever comes back is to see what was written elsewhere meanwhile. */
  watched?: boolean;
}

interface Members {
  /** The id of the signed-in member. */
  now(): string | null;
  subscribe(fn: () => void): unknown;
}

/** Whose documents this phone holds: the first member's stands under the plain key, the others' under their ids. */
interface Owners {
  first: string | null;
  last: string | null;
}

export interface MemberDoc<Doc> {
  get(): Doc;
  use(): Doc;
  /** Ends when the phone's copy has been read; the backend's comes later by itself. */
  load(): Promise<void>;
  /** `next` runs again when it came before the phone's copy was read, so it must not depend on when it runs. */
  change(next: (doc: Doc) => Doc): void;
  /** Names the document, which differs between two members of one phone; null until it has been read. */
  place(): string | null;
}

const MEETINGS = 5;
const NOBODY: Owners = { first: null, last: null };

function checkOwners(value: unknown): Owners {
  const { first, last } = (value ?? {}) as Record<string, unknown>;
  const known = typeof first === 'string' && typeof last === 'string';
  // A damaged note still says that the document is somebody's: nobody else may get it.
  return known ? { first, last } : { first: 'unknown', last: 'unknown' };
}

/** The database refuses these inside JSON. */
const UNSTORABLE = /[\0\ud800-\udfff]/gu;
const sendable = (doc: unknown): Json =>
  JSON.parse(
    JSON.stringify(doc, (_, value) => (typeof value === 'string' ? value.replace(UNSTORABLE, '') : value)),
  );

const signedIn: Members = { now: () => accountNow()?.user.id ?? null, subscribe: onAccount };

/**
 * One document of a member, kept whole on the phone and in the member's row. Phones meet in the row: each write holds
 * only if the row is still the one that was merged last, otherwise it is read and merged again first. So nothing is
 * ever written over what this phone has not seen, however long it was offline.
 */
export function memberDoc<Doc extends object>(
  { table, key, quiet, empty, check, merge, watched }: Rules<Doc>,
  members: Members = signedIn,
  client: Backend | null = supabase,
): MemberDoc<Doc> {
  const doc = createStore<Doc>(empty);
  const ownersKey = `${key}:owner`;
  let owners: Owners | null = null;
  let following = false;
  /** Where the document on screen is kept, or will be read from. */
  let place: string | null = null;
  let open = false;
  let opening = false;
  /** Changes from before the phone's copy was read. */
  let early: ((doc: Doc) => Doc)[] = [];
  /** Grows with every change of member; what began before it must not end in the new document. */
  let turn = 0;
  let member: string | null = null;
  /** The version of the row that was merged last, null for no row, undefined while none was read. */
  let seen: string | null | undefined;
  let unsent = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  /** What this run has stored last. */
  let stored: string | null = null;
  /** Stores the document, with what another window of the browser has stored since; false when it wasn't. */
  const put = (): Promise<boolean> => {
    const at = place!;
    let value = doc.get();
    // Once another member has signed in, the document on screen is theirs.
    const isHere = () => open && at === place;
    return alone(at, async () => {
      if (isHere()) value = doc.get();
      if (store.isShared && !(isHere() && (await store.get(at)) === stored)) {
        const there = await readJson(at, (text) => check(text) ?? empty);
        if (there.state === 'unreadable') return false;
        const theirs = there.state === 'read' ? there.value : empty;
        value = merge(value, theirs);
        if (isHere()) doc.set((now) => merge(now, theirs));
      }
      const text = JSON.stringify(isHere() ? doc.get() : value);
      await store.set(at, text);
      if (isHere()) stored = text;
      return true;
    }).catch(() => false);
  };

  const later = () => {
    clearTimeout(timer);
    timer = setTimeout(() => quietly(push), quiet);
  };
  const keep = () => {
    unsent = true;
    later();
    return put();
  };

  async function readOwners(): Promise<Owners | null> {
    const stored = await readJson(ownersKey, checkOwners);
    if (stored.state === 'unreadable') return null;
    return stored.state === 'read' ? stored.value : NOBODY;
  }

  const placeOf = ({ first }: Owners, owner: string | null): string =>
    first === null || first === owner ? key : `${key}:${owner}`;

  /** Opens the document of whoever is signed in; signed out, the last member's stays. */
  async function openPlace(mine: number): Promise<void> {
    owners ??= await readOwners();
    if (!owners || mine !== turn) return;
    const next = placeOf(owners, member ?? owners.last);
    if (next !== place) {
      if (place !== null) {
        early = [];
        doc.set(empty);
      }
      place = next;
      open = false;
    }
    if (member !== null && member !== owners.last) {
      // The document is the member's before anything of the member's row gets into it.
      const claimed = { first: owners.first ?? member, last: member };
      if (!(await writeJson(ownersKey, claimed))) return;
      owners = claimed;
      if (mine !== turn) return;
    }
    if (open) return;
    // Behind what is still being stored: somebody else may have signed in only for a moment.
    const stored = await alone(next, () => readJson(next, (value) => check(value) ?? empty));
    if (mine !== turn || stored.state === 'unreadable') return;
    const changes = early;
    early = [];
    open = true;
    doc.set(changes.reduce((now, change) => change(now), stored.state === 'read' ? stored.value : empty));
    if (changes.length > 0) keep();
  }

  function onMembers(): void {
    if (members.now() !== member || !open) follow();
    else if (member !== null && (unsent || seen === undefined)) later();
    else if (member !== null && watched) quietly(catchUp);
  }

  async function catchUp(): Promise<void> {
    // Another window of the browser may have been closed before it could send anything.
    if (store.isShared) await put();
    const before = doc.get();
    if ((await pull()) && doc.get() !== before) await put();
  }

  async function follow(): Promise<void> {
    if (!following) members.subscribe(onMembers);
    following = true;
    const mine = ++turn;
    member = members.now();
    seen = undefined;
    opening = true;
    await openPlace(mine);
    if (mine !== turn) return;
    opening = false;
    if (!open || member === null) return;
    quietly(async () => (await pull()) && keep());
  }

  /** Merges the member's row, unless it is as it was; true when it was read, or when there is none yet. */
  async function pull(): Promise<boolean> {
    const [mine, last] = [turn, seen];
    if (!client || member === null) return false;
    const own = client.from(table).select('data, updated_at').eq('user_id', member);
    const { data: row, error } = await (last ? own.neq('updated_at', last) : own).maybeSingle();
    if (error || mine !== turn) return false;
    if (last && !row) return true;
    if (row) {
      const theirs = check(row.data);
      if (!theirs) return false;
      doc.set(merge(doc.get(), theirs));
    }
    seen = row?.updated_at ?? null;
    return true;
  }

  /** The row's new version; undefined when another phone was quicker. */
  async function write(to: Backend, id: string, value: Doc, over: string | null) {
    const at = Math.max(Date.now(), over === null ? 0 : Date.parse(over) + 1);
    const row = { user_id: id, data: sendable(value), updated_at: new Date(at).toISOString() };
    const { data, error } = await (over === null
      ? to.from(table).insert(row).select('updated_at')
      : to.from(table).update(row).eq('user_id', id).eq('updated_at', over).select('updated_at'));
    if (error && !isDuplicate(error)) throw error;
    return data?.[0]?.updated_at;
  }

  async function push(): Promise<void> {
    const mine = turn;
    if (!client || !open || member === null) return;
    for (let left = MEETINGS; left > 0; left--) {
      if (seen === undefined) {
        if (!(await pull())) return;
        put();
      }
      const value = doc.get();
      const version = await write(client, member, value, seen ?? null);
      if (mine !== turn) return;
      seen = version;
      if (version === undefined) continue;
      if (value === doc.get()) unsent = false;
      return;
    }
  }

  return {
    get: doc.get,
    use: () => doc.use(),
    load: () => (turn === 0 ? follow() : Promise.resolve()),
    change(next) {
      if (!open) early.push(next);
      const value = next(doc.get());
      if (value !== doc.get()) {
        doc.set(value);
        if (open) keep();
      }
      if (!open && !opening) follow();
    },
    place: () => (open ? place : null),
  };
}
