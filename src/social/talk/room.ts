import type { Binding } from '#/core/channel';
import type { BubbleRow } from '#/social/Bubble';
import type { MessageTable } from '#/social/outbox/queue';

export type ReactionTable = 'message_reactions' | 'dm_reactions';

/** A message of any conversation; each table has some of these columns. */
export interface TalkRow extends BubbleRow {
  /** Its author's as they were then, in the church chat. */
  name?: string | null;
  avatar_path?: string | null;
  recipient?: string;
  group_id?: string;
  read_at?: string | null;
  pinned_by?: string | null;
  /** Taken out of the church chat for everybody. */
  hidden?: boolean;
}

/** The key of the private conversation with a partner. */
export const privateKey = (partner: string): string => `dm:${partner}`;

/**
 * All that sets one conversation apart from another. Reading, catching up, sending, reacting and choosing are the same
 * for all of them and stand in this folder.
 */
export interface Room {
  /** The member who looks on; a guest only reads. */
  me?: string;
  /** Names its messages in the outbox, and what is written in its field. */
  key: string;
  /** Names its copy on the phone. */
  cache: string;
  table: MessageTable;
  /** Which rows of the table are its messages. */
  where: string;
  /** How many messages are read at a time, and kept on the phone. */
  limit: number;
  /** The columns that can change once a message is stored. */
  marks: string[];
  /** What its messages carry besides what the member writes. */
  to?: { recipient?: string; group_id?: string };
  /** Which live rows to ask for; absent where the table tells of all that are the member's. */
  live?: Binding<MessageTable>[];
  /** Whether a live row belongs here; absent where nothing else comes. */
  has?(row: TalkRow): boolean;
  /** Where its reactions stand; absent where there are none. */
  reactions?: ReactionTable;
  /** The room in which its writers tell each other that they type. */
  typing?: string;
  /** Where the phone keeps up to when it was cleared; absent where that isn't offered. */
  cleared?: string;
  /** Names its starred messages on the phone; absent where there are none. */
  stars?: string;
  /** Tells that the member has seen all there is; absent where nobody keeps that. */
  markRead?(): Promise<unknown>;
  /** The backend has refused a message: what the member may do here has perhaps changed. */
  refused?(): void;
}
