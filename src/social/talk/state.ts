import type { Store } from '#/core/store';
import type { TalkRow } from '#/social/talk/room';

/** Message to member to emoji: each member has one reaction for a message. */
export type Reactions = Readonly<Record<string, Readonly<Record<string, string>>>>;

/** What the member answers. */
export type Quoted = TalkRow & { name?: string | null };

/** The chosen messages, in the order in which they were chosen, and where the first one was held. */
export interface Selection {
  ids: string[];
  /** Down the page; null while no reactions are offered. */
  heldAt: number | null;
}

export interface TalkState {
  /** The phone's copy shows, or nothing could be read, or the backend has answered. */
  phase: 'loading' | 'copy' | 'failed' | 'read';
  /** Newest first; rows still on their way on top. */
  rows: TalkRow[];
  /** The conversation's first message is listed: there is none before it. */
  whole: boolean;
  reactions: Reactions;
  /** Where the member had stopped reading when the conversation was opened. */
  unread: { id: string; count: number } | null;
  /**
   * Cleared on this phone up to this time; null for never, undefined until that is known: what was cleared must not
   * flash up.
   */
  since: string | null | undefined;
  /** What is looked for; null while nothing is. */
  search: string | null;
  replyTo: Quoted | null;
  chosen: Selection;
  /** The message that was just brought into sight. */
  found: string | null;
  notice: string;
}

export const NOTHING: Selection = { ids: [], heldAt: null };

export const firstState = (): TalkState => ({
  phase: 'loading',
  rows: [],
  whole: false,
  reactions: {},
  unread: null,
  since: undefined,
  search: null,
  replyTo: null,
  chosen: NOTHING,
  found: null,
  notice: '',
});

export type TalkStore = Store<TalkState>;

/** Puts new values in; nothing is drawn when they are the same. */
export function put(state: TalkStore, next: Partial<TalkState>): void {
  state.set((now) =>
    Object.entries(next).every(([name, value]) => Object.is(now[name as keyof TalkState], value))
      ? now
      : { ...now, ...next },
  );
}
