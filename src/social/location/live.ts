import * as v from 'valibot';
import { type Backend, backend, backendNow, done, rows, supabase } from '#/core/backend';
import { clock12 } from '#/core/format';
import { kv, parse } from '#/core/kv';
import { onSignOut } from '#/core/signOut';
import { createStore } from '#/core/store';
import { onForeground } from '#/platform/appState';
import { Spoken } from '#/platform/errors';
import { store } from '#/platform/kv';
import * as phone from '#/platform/location';
import { ENDED_KEY, LIVE_KEY, LIVE_TASK } from '#/social/location/liveNames';

const liveShare = v.object({ id: v.string(), ends: v.pipe(v.string(), v.isoTimestamp()) });
/** The member's own running share: its row, and when it ends. */
export type LiveShare = v.InferOutput<typeof liveShare>;

const endedShare = v.object({ ...liveShare.entries, at: v.string() });
type EndedShare = v.InferOutput<typeof endedShare>;

const RATE = { everyMs: 20_000, everyMetres: 15 };
/** The share stops itself a little after its end. */
const GRACE = 2000;
const FIRST_RETRY = 5000;
const LAST_RETRY = 300_000;

type Phone = Pick<typeof phone, 'hasLocation' | 'watch' | 'startLocationTask' | 'stopLocationTask'>;
type Position = phone.Position;

const isOver = ({ ends }: LiveShare) => Date.parse(ends) <= backendNow();
const columns = ({ latitude, longitude, accuracy }: Position) => ({
  lat: latitude,
  lng: longitude,
  accuracy: accuracy ?? null,
});

/** Moves the member's share as the phone moves, until it ends. One for the whole app. */
export function liveKeeper(client: () => Backend, device: Phone) {
  const mine = createStore<LiveShare | null>(null);
  let ended: EndedShare[] = [];
  let endTimer: ReturnType<typeof setTimeout> | undefined;
  let unwatch: (() => void) | null = null;
  let retry: ReturnType<typeof setTimeout> | undefined;
  let retryIn = FIRST_RETRY;
  let telling: Promise<void> | null = null;
  let starting: Promise<unknown> = Promise.resolve();

  const restored = restore();

  async function restore() {
    const [kept, left] = await Promise.all([kv.getJson(LIVE_KEY), kv.getJson(ENDED_KEY)]);
    const known = v.safeParse(v.array(endedShare), left);
    if (known.success) ended = known.output;
    const share = v.safeParse(liveShare, kept);
    if (!share.success) void tell();
    else if (isOver(share.output)) void end(share.output);
    else {
      begin(share.output);
      // A browser's page that was loaded again follows anew; a phone's task has gone on by itself.
      if (store.isShared) void follow(share.output);
      void tell();
    }
  }

  function begin(share: LiveShare) {
    mine.set(share);
    clearTimeout(endTimer);
    endTimer = setTimeout(
      () => {
        if (mine.get()?.id === share.id) void end(share);
      },
      Date.parse(share.ends) - backendNow() + GRACE,
    );
  }

  /** False on a full phone: what stands there then says nothing of this window's share. */
  let isKept = true;
  async function keep(text: string): Promise<void> {
    await kv.setText(LIVE_KEY, text);
    isKept = !store.isShared || (await kv.getText(LIVE_KEY)) === text;
  }

  /** Another window of the browser may have begun or ended a share since. */
  async function meet(): Promise<void> {
    await restored;
    const own = mine.get();
    const kept = store.isShared ? await kv.getText(LIVE_KEY) : null;
    if (kept === null || !isKept || mine.get() !== own) return;
    const read = v.safeParse(liveShare, parse(kept));
    const there = read.success ? read.output : null;
    if (there?.id === own?.id) return;
    if (own) void end(own);
    // One that is just being stopped may still stand there.
    if (!there || isOver(there) || ended.some(({ id }) => id === there.id)) return;
    begin(there);
    // The other window may be closed.
    void follow(there);
  }

  async function end(share: LiveShare | null) {
    mine.set(null);
    clearTimeout(endTimer);
    unwatch?.();
    unwatch = null;
    if (share) {
      ended = [...ended, { ...share, at: new Date().toISOString() }];
      // Noted before the share itself is forgotten, or an app that is closed now would leave it running.
      await kv.setJson(ENDED_KEY, ended);
    }
    const kept = await kv.getJson<LiveShare>(LIVE_KEY);
    // Another window may have begun the next one.
    if (!kept || kept.id === share?.id) await keep('');
    await device.stopLocationTask(LIVE_TASK);
    await tell();
  }

  /** Tells the backend which shares have ended, again and again until it knows. */
  function tell(): Promise<void> {
    telling ??= tellAll().finally(() => {
      telling = null;
    });
    return telling;
  }

  async function tellAll() {
    clearTimeout(retry);
    const tried = ended;
    for (const share of tried) {
      const known = await stopRow(share);
      // Past its end a share counts as over without being told.
      if (known || isOver(share)) ended = ended.filter((each) => each !== share);
    }
    if (tried.length) await (ended.length ? kv.setJson(ENDED_KEY, ended) : kv.remove(ENDED_KEY));
    if (!ended.length) {
      retryIn = FIRST_RETRY;
      return;
    }
    retry = setTimeout(tell, retryIn);
    retryIn = Math.min(retryIn * 2, LAST_RETRY);
  }

  async function stopRow({ id, at }: EndedShare, token?: string): Promise<boolean> {
    try {
      const change = client().from('live_locations').update({ stopped_at: at }).eq('id', id);
      if (token) change.setHeader('Authorization', `Bearer ${token}`);
      // An update that changes nothing is no error, so the row is asked back.
      return rows(await change.select('id')).length > 0;
    } catch {
      return false;
    }
  }

  async function pushPos(position: Position): Promise<void> {
    // The member may have stopped it in another window.
    await meet();
    const share = mine.get();
    if (!share) return;
    if (isOver(share)) return end(share);
    const now = new Date(backendNow()).toISOString();
    done(
      await client()
        .from('live_locations')
        .update({ ...columns(position), updated_at: now })
        .eq('id', share.id),
    );
  }

  async function follow(share: LiveShare) {
    const notice = {
      title: 'Sharing live location',
      body: `Halvo Orvane is sharing your location until ${clock12(share.ends)}`,
      color: '#7B1E83',
    };
    const isFollowed = await device.startLocationTask(LIVE_TASK, { ...RATE, notice });
    // The member may have stopped meanwhile.
    const isOn = mine.get()?.id === share.id;
    if (isFollowed && !isOn) await device.stopLocationTask(LIVE_TASK);
    if (isFollowed || !isOn) return;
    unwatch = device.watch((position) => void pushPos(position).catch(() => {}), RATE);
  }

  async function start(minutes: number, position: Position, wanted: () => boolean): Promise<string | null> {
    if (!device.hasLocation()) throw new Spoken('Location is not available on this phone.');
    await meet();
    if (!wanted()) return null;
    if (mine.get()) await end(mine.get());
    const ends = new Date(backendNow() + minutes * 60_000).toISOString();
    const row = { ...columns(position), ends_at: ends };
    const { id } = rows(await client().from('live_locations').insert(row).select('id').single());
    const share = { id, ends };
    begin(share);
    await keep(JSON.stringify(share));
    await follow(share);
    if (wanted()) return id;
    await end(share);
    return null;
  }

  return {
    mine,
    pushPos,
    async comeBack(): Promise<void> {
      await meet();
      await tell();
    },
    /** Never fails: what the backend couldn't be told, it is told later. */
    async stopLive(): Promise<void> {
      await meet();
      await end(mine.get());
    },
    /** After a sign-out, what another window has begun since is the next member's. */
    async forget(): Promise<void> {
      await restored;
      await end(mine.get());
    },
    /** The member signs out: afterwards nobody here may say that the share has ended. */
    async leave(token: string): Promise<void> {
      const own = mine.get();
      await meet();
      const share = mine.get() ?? own;
      if (share) await stopRow({ ...share, at: new Date().toISOString() }, token);
    },
    /**
     * Answers the share's row, or null when it was no longer `wanted` by the time it stood. One start after the other:
     * of two at once, only the second could be stopped.
     */
    startLive(minutes: number, position: Position, wanted = () => true): Promise<string | null> {
      const started = starting.then(() => start(minutes, position, wanted));
      starting = started.catch(() => {});
      return started;
    },
  };
}

const keeper = liveKeeper(backend, phone);

export const { startLive, stopLive, pushPos } = keeper;

/** The member's running share, or null. */
export const useMyLive = (): LiveShare | null => keeper.mine.use();

onForeground(() => void keeper.comeBack());
onSignOut(keeper.leave);
// After a sign-out nobody could move the share, and the next member on this phone would seem to be sharing.
supabase?.auth.onAuthStateChange((event) => {
  if (event === 'SIGNED_OUT') setTimeout(keeper.forget);
});
