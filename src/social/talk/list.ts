import type { RowChange } from '#/core/channel';
import { isNetworkError, plainError } from '#/core/errors';
import { readCache, writeCache } from '#/core/listCache';
import { shared } from '#/core/shared';
import type { MessageTable } from '#/social/outbox/queue';
import { dropRows, firstAnswer, mergeRows, patchRow } from '#/social/talk/mergeRows';
import type { Room, TalkRow } from '#/social/talk/room';
import { olderThan } from '#/social/talk/shown';
import type { Source } from '#/social/talk/source';
import { put, type TalkStore } from '#/social/talk/state';

const SAVED_ONLY =
  'You’re offline. Showing saved messages; anything you send goes when the internet is back.';
/** The backend hands out at most this many rows at a time. */
const MOST = 1000;
const NEWEST = 30;
const MINUTE = 60_000;

interface Needs {
  state: TalkStore;
  source: Source;
  say(text: string): void;
  /** Hears the messages that the backend has brought: to mark them read, to load their reactions. */
  onRows(rows: TalkRow[]): void;
  /** The list is right again after a break. Of the reactions given meanwhile no row tells. */
  onReturn(rows: TalkRow[]): void;
}

/**
 * The messages of one conversation: at once from the phone's copy, then from the backend, older ones by the page, and
 * afterwards kept right by live changes and catch-ups.
 */
export function createList(room: Room, { state, source, say, onRows, onReturn }: Needs) {
  let shown = false;
  let turning = false;
  let copied: ReadonlySet<string> = new Set();
  /** Up to when the backend's messages are listed without a gap. What is heard while rows may be missing leaves it alone. */
  let reach = '';
  /** The live channel stands. */
  let joined = false;
  /** And what it had missed has been caught up with. */
  let live = false;
  const gone = new Set<string>();
  const running = new Map<string, Promise<void>>();
  let turn: Promise<unknown> = Promise.resolve();
  let checked = Date.now();

  const change = (next: (rows: TalkRow[]) => TalkRow[]) => {
    const rows = next(state.get().rows);
    if (rows === state.get().rows) return;
    put(state, { rows });
    // Only once the backend has answered: an empty list that was never read must not replace the copy.
    if (state.get().phase === 'read') writeCache(room.cache, rows, room.limit);
  };
  const left = <Row extends { id: string }>(read: Row[]) =>
    gone.size ? read.filter(({ id }) => !gone.has(id)) : read;
  const merge = (read: TalkRow[]) => change((rows) => mergeRows(rows, left(read)));
  const drop = (id: string) => {
    gone.add(id);
    change((rows) => dropRows(rows, new Set([id])));
    // Its words would stand on above the field.
    if (state.get().replyTo?.id === id) put(state, { replyTo: null });
  };
  const reached = (newest: { created_at: string } | undefined) => {
    if (newest && newest.created_at > reach) reach = newest.created_at;
  };

  const load = () =>
    shared(running, 'load', async () => {
      const { phase } = state.get();
      try {
        const answer = await source.page();
        if (!shown) return;
        if (phase === 'failed') say('');
        const whole = answer.length < room.limit;
        put(state, { phase: 'read', whole });
        // What was heard before the first answer may lie behind a gap.
        const oldest = whole ? '' : answer.at(-1)!.created_at;
        const near = (rows: TalkRow[]) => rows.filter((row) => row.sending || row.created_at >= oldest);
        change((rows) => firstAnswer(near(rows), left(answer), copied));
        writeCache(room.cache, state.get().rows, room.limit);
        reached(answer[0]);
        onRows(answer);
      } catch (error) {
        if (!shown || phase === 'failed') return;
        put(state, { phase: 'failed' });
        say(isNetworkError(error) ? SAVED_ONLY : plainError(error));
      }
    }).finally(() => running.delete('load'));

  async function older(): Promise<void> {
    const last = olderThan(state.get());
    if (!last || turning) return;
    turning = true;
    try {
      const page = await source.page(last);
      // The list may have been cut meanwhile: the page would stand behind a gap.
      if (!shown || olderThan(state.get()) !== last) return;
      merge(page);
      put(state, { whole: page.length < room.limit });
      onRows(page);
    } catch {
      // The next scroll to the end tries again.
    } finally {
      turning = false;
    }
  }

  /**
   * Compares the newest messages with those that are listed, by a few columns only: what is missing is fetched, what
   * has changed is changed, what was deleted leaves. `asked` is their number; "listed" goes down to the oldest here.
   */
  async function compare(asked: number | 'listed'): Promise<void> {
    const stored = state.get().rows.filter((row) => !row.sending);
    const before = new Set(stored.map((row) => row.id));
    const whole = asked === 'listed';
    const count = whole ? Math.min(MOST, stored.length + room.limit) : asked;
    const marks = left(await source.marks(count, whole ? stored.at(-1)?.created_at : undefined));
    const known = new Set(marks.map(({ id }) => id));
    const oldest = marks.length >= count ? marks.at(-1)!.created_at : '';
    if (!whole && oldest > reach) return compare('listed');
    /** More was missed than this brings: what stands behind the gap comes again by the page. */
    const gap = whole && oldest !== '';
    const listed = new Map(state.get().rows.map((row) => [row.id, row]));
    const fresh = marks.filter(({ id, edited_at }) => {
      const row = listed.get(id);
      return !row || (edited_at ?? null) !== (row.edited_at ?? null);
    });
    const brought = fresh.length ? await source.some(fresh.map(({ id }) => id)) : [];
    if (!shown) return;
    for (const { id, created_at } of state.get().rows)
      if (before.has(id) && !known.has(id) && created_at > oldest) gone.add(id);
    change((rows) => {
      const kept = gap ? rows.filter((row) => row.sending || row.created_at >= oldest) : rows;
      const here = new Set(kept.map(({ id }) => id));
      const changed = marks.filter(({ id }) => here.has(id)) as TalkRow[];
      return mergeRows(mergeRows(dropRows(kept, gone), changed), left(brought));
    });
    if (gap) put(state, { whole: false });
    reached(marks[0]);
    if (brought.length) onRows(brought);
  }

  /** One comparison after the other. Fails when the backend can't be asked. */
  async function catchUp(count: number | 'listed'): Promise<void> {
    checked = Date.now();
    if (state.get().phase !== 'read') return load();
    const step = turn.catch(() => {}).then(() => compare(count));
    turn = step;
    await step;
  }

  async function follow(): Promise<void> {
    live = false;
    // What came between the first answer and the channel is only a little.
    const isNew = state.get().phase !== 'read';
    if (isNew) await load();
    if (state.get().phase !== 'read') return;
    await catchUp(isNew && state.get().rows.length <= room.limit ? NEWEST : 'listed');
    live = joined;
    if (!isNew && shown) onReturn(state.get().rows);
  }

  return {
    change,
    merge,
    drop,
    /** An own message as the backend has stored it. What was heard of it since is newer: it may be read already. */
    stored(answer: TalkRow): void {
      change((rows) => {
        const heard = rows.find(({ id }) => id === answer.id);
        const known = Object.entries(heard ?? {}).filter(
          ([name, value]) => value && room.marks.includes(name),
        );
        const others = rows.filter((row) => row !== heard);
        return mergeRows(others, left([{ ...answer, ...Object.fromEntries(known) }]));
      });
    },
    older,
    /** The live channel stands, again or for the first time, or is lost. */
    async connected(is: boolean): Promise<void> {
      joined = is;
      live = false;
      await (is ? follow() : catchUp(NEWEST));
    },

    /** The member is back: nobody knows what a sleeping phone has missed. */
    returned: () => follow(),

    /** Runs every few seconds. While the live channel stands, one look a minute at the newest message is enough. */
    async check(): Promise<void> {
      if (live && Date.now() - checked < MINUTE) return;
      if (joined && !live) await follow();
      else await catchUp(live ? 1 : NEWEST);
    },

    /** A live change of one of the room's messages. */
    hear({ eventType, new: now, old }: RowChange<MessageTable>): TalkRow | null {
      if (eventType === 'DELETE') {
        drop(String(old.id));
        return null;
      }
      const row = now as TalkRow;
      if (room.has?.(row) === false) return null;
      if (row.hidden) drop(row.id);
      else if (eventType === 'INSERT') {
        const isNew = !gone.has(row.id) && !state.get().rows.some(({ id }) => id === row.id);
        merge([row]);
        if (live) reached(row);
        return isNew ? row : null;
      } else change((rows) => patchRow(rows, row));
      return null;
    },

    /** At the newest message: lets go of the older pages, unless something is looked for in them. */
    newest() {
      if (turning || state.get().search !== null || state.get().rows.length <= 2 * room.limit) return;
      put(state, { whole: false });
      change((rows) => rows.slice(0, room.limit));
    },

    start(): () => void {
      shown = true;
      readCache<TalkRow[]>(room.cache).then((copy) => {
        if (!shown || state.get().phase === 'read' || !Array.isArray(copy) || !copy.length) return;
        copied = new Set(copy.map((row) => row.id));
        put(state, {
          rows: mergeRows(copy, state.get().rows),
          phase: state.get().phase === 'loading' ? 'copy' : state.get().phase,
        });
      });
      load();
      return () => {
        shown = false;
      };
    },
  };
}
