import { backendNow } from '#/core/backendNow';
import { addDays, dayKey } from '#/core/format';
import { locationOf, stickerPreview } from '#/social/bodies';

/** The longest voice note. */
export const MAX_SECONDS = 60;

export type MessageKind = 'text' | 'image' | 'video' | 'voice' | 'audio' | 'file';

/**
 * What a member sends, as the columns that all three message tables share. It may wait on the phone, so it holds
 * plain data only. Media are paths inside a bucket: "voice-notes" for voice notes, "chat-media" for the rest.
 */
export interface MessagePayload {
  /** Of one that is kept until it has gone: however often it is sent, it stands there once. */
  id?: string;
  kind: MessageKind;
  /** Typed text, a sticker or a place; media carry none. */
  body?: string | null;
  media_path?: string | null;
  media_w?: number | null;
  media_h?: number | null;
  seconds?: number | null;
  audio_path?: string | null;
  media_name?: string | null;
  reply_to?: string | null;
}

/** A stored message of any conversation, or one that still waits on this phone. */
export interface MessageRow extends MessagePayload {
  id: string;
  created_at: string;
  /** The author: church messages have `user_id`, the others `sender`. */
  user_id?: string;
  sender?: string;
  reply_name?: string | null;
  reply_preview?: string | null;
  /** Waits for the network. */
  pending?: boolean;
  /** On its way for the first time. */
  sending?: boolean;
  /** Why the backend refused it. */
  failed?: string;
}

export const authorOf = (row: Pick<MessageRow, 'sender' | 'user_id'>): string =>
  row.sender ?? row.user_id ?? '';

/** Not stored yet: its id means nothing to the backend, so it takes no reaction, reply or selection. */
export const isWaiting = (row: Pick<MessageRow, 'pending' | 'sending'>): boolean =>
  Boolean(row.pending || row.sending);

export interface Previewed {
  kind?: string | null;
  body?: string | null;
  media_path?: string | null;
  media_name?: string | null;
}

/** A picture or video; without its file a message of that kind has only its words. */
export const showsMedia = ({ kind, media_path }: MessageRow): boolean =>
  (kind === 'image' || kind === 'video') && Boolean(media_path);

/** A message in one line. */
export function preview(row: Previewed): string {
  const place = locationOf(row);
  if (place) return place.live ? '📍 Live location' : '📍 Location';
  const sticker = stickerPreview(row.body);
  if (sticker) return sticker;
  switch (row.kind) {
    case 'voice':
      return '🎤 Voice note';
    case 'image':
      return /\.gif$/i.test(row.media_path ?? '') ? '\u{1F39E}\uFE0F GIF' : '📷 Picture';
    case 'video':
      return '🎬 Video';
    case 'audio':
      return `🎵 ${row.media_name || 'Audio'}`;
    case 'file':
      return `📄 ${row.media_name || 'Document'}`;
    default:
      return row.body ?? '';
  }
}

/** What a message says, in full where it has words. A sticker's code means nothing to people. */
export const wordsOf = (row: Previewed): string => stickerPreview(row.body) || row.body || preview(row);

/** The day that a message stands under: "Today", "Yesterday", "Wed Jan 07". */
export function dayLabel(time: string | number | Date, now = backendNow()): string {
  const date = new Date(time);
  const today = dayKey(new Date(now));
  if (dayKey(date) === today) return 'Today';
  return dayKey(date) === addDays(today, -1) ? 'Yesterday' : date.toDateString().slice(0, 10);
}

/** Whether the message above is of the same author and day. */
export const follows = (row: MessageRow, above: MessageRow | undefined): boolean =>
  above !== undefined &&
  authorOf(row) === authorOf(above) &&
  dayLabel(row.created_at) === dayLabel(above.created_at);
