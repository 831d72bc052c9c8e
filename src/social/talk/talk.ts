import { createContext, useContext } from 'react';
import { backendNow } from '#/core/backend';
import { uuid } from '#/core/ids';
import { changeKept, readKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import { createStore } from '#/core/store';
import { hasWords } from '#/core/typed';
import { isForeground } from '#/platform/appState';
import { authorOf, type MessagePayload } from '#/social/message';
import { sendRow } from '#/social/outbox/outbox';
import { createChoosing } from '#/social/talk/choosing';
import { createList } from '#/social/talk/list';
import { createReacting } from '#/social/talk/reactions';
import type { Room, TalkRow } from '#/social/talk/room';
import { olderThan, unreadFrom } from '#/social/talk/shown';
import { type Source, sourceOf } from '#/social/talk/source';
import { firstState, put, type Quoted, type TalkState } from '#/social/talk/state';

/** How long a message that was looked up stays marked. */
const FOUND_MS = 1400;

/** What the half-written words of a member answer that wait in a conversation: alone they may mean something else. */
const answering = new Map<string, Quoted>();

/**
 * One conversation: its state and everything that can be done with it. Both stay the same objects for the life of its
 * screen; views follow the parts of the state that they draw.
 */
export function createTalk(room: Room, source: Source = sourceOf(room)) {
  const { me } = room;
  const place = `${me} ${room.key}`;
  const state = createStore<TalkState>({ ...firstState(), replyTo: answering.get(place) ?? null });
  /** The line above the field: it stays until it is tapped or something else is said. */
  const say = (notice: string) => put(state, { notice });
  const cleared = room.cleared ? keyFor(member.chatCleared, room.cleared) : null;
  const reacting = createReacting(room, { state, say });
  let opened = false;
  /** Something came that the backend hasn't been told to be read. */
  let unseen = false;
  let finding: ReturnType<typeof setTimeout> | undefined;
  /** What only the screen can do: bring a listed message into sight, ask a guest to sign in, know that it was left. */
  const view: { jump?(id: string): void; join?(): void; fail?(error: unknown): void } = {};

  const markRead = () => {
    // Nobody reads on a phone that lies in a pocket; the return to it tells.
    if (!unseen || !me || !room.markRead || !isForeground()) return;
    unseen = false;
    room.markRead().catch(() => {
      unseen = true;
    });
  };
  /** What is being answered, unless it was deleted while nobody was here. */
  const answered = () => {
    const { rows, replyTo } = state.get();
    const isOlder = replyTo && replyTo.created_at < (olderThan(state.get()) ?? '');
    return isOlder || rows.some(({ id }) => id === replyTo?.id) ? replyTo : null;
  };
  const loadReactions = (rows: TalkRow[]) =>
    reacting.loadReactions(rows.filter(({ sending }) => !sending).map(({ id }) => id));
  const arrived = (rows: TalkRow[]) => {
    unseen ||= rows.some((row) => authorOf(row) !== me && !row.read_at);
    markRead();
  };
  const list = createList(room, {
    state,
    source,
    say,
    onRows(rows) {
      if (!opened) {
        opened = true;
        put(state, { unread: unreadFrom(rows, me), replyTo: answered() });
        unseen = true;
      }
      arrived(rows);
      loadReactions(rows);
    },
    onReturn: loadReactions,
  });

  return {
    room,
    state,
    view,
    say,
    /** Why something failed that the member had begun here; they may have left since. */
    fail: (error: unknown) => view.fail?.(error),
    ...reacting,
    ...createChoosing(state),
    ...list,

    react: (row: TalkRow, emoji: string) => (me ? reacting.react(row, emoji) : view.join?.()),

    hear(event: Parameters<typeof list.hear>[0]) {
      const fresh = list.hear(event);
      if (fresh) arrived([fresh]);
    },

    returned() {
      markRead();
      return list.returned();
    },

    jump(id: string) {
      view.jump?.(id);
      clearTimeout(finding);
      put(state, { found: id });
      finding = setTimeout(() => put(state, { found: null }), FOUND_MS);
    },

    /** Hides what was said so far, on this phone, or shows it again. */
    clear(hide: boolean) {
      const newest = state.get().rows.find((row) => !row.pending);
      const since = hide ? (newest?.created_at ?? new Date(backendNow()).toISOString()) : null;
      put(state, { since });
      if (cleared) changeKept(cleared, () => since).catch(() => {});
    },

    /** Ends when the message is stored, or waits on the phone; fails when the backend refuses it. */
    async send(payload: MessagePayload): Promise<void> {
      if (!me) return;
      const row = { id: uuid(), ...payload, ...room.to };
      const created_at = new Date(backendNow()).toISOString();
      const placeholder = { ...row, sender: me, user_id: me, created_at, pending: true, sending: true };
      list.change((rows) => [placeholder, ...rows.filter(({ id }) => id !== row.id)]);
      // Who answers has read, and looks for their words, which a search would hide.
      put(state, { unread: null, search: payload.kind === 'text' ? null : state.get().search });
      const takeBack = () => list.change((rows) => rows.filter(({ id }) => id !== row.id));
      try {
        const { stored } = await sendRow(room.key, room.table, row, me, room.cache);
        if (stored) list.stored(stored as unknown as TalkRow);
        else takeBack();
      } catch (error) {
        takeBack();
        room.refused?.();
        throw error;
      }
    },

    start(): () => void {
      const known = (since: string | null) =>
        put(state, { since: state.get().since === undefined ? since : state.get().since });
      if (!cleared) known(null);
      else
        readKept(cleared).then(
          (read) => known(read.state === 'read' ? read.value : null),
          () => known(null),
        );
      const stop = list.start();
      return () => {
        stop();
        const { replyTo } = state.get();
        if (me && replyTo && hasWords(me, room.key)) answering.set(place, replyTo);
        else answering.delete(place);
      };
    },
  };
}
export type Talk = ReturnType<typeof createTalk>;

export const TalkContext = createContext<Talk | null>(null);

export function useTalk(): Talk {
  const talk = useContext(TalkContext);
  if (!talk) throw new Error('Only inside a conversation.');
  return talk;
}
