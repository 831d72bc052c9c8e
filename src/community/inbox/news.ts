import { readKept } from '#/core/kept';
import { member } from '#/core/keys';
import { ago } from '#/core/months';
import { parseSticker } from '#/social/bodies';
import type { MessageRow } from '#/social/message';
import {
  type ActivityItem,
  communityActivity,
  communityInbox,
  type SocialInboxRow,
} from '#/social/people/messages';
import { emojiOf } from '#/social/posts/reactions';

/** How much happened since the member last looked. */
export const newSince = (activity: Pick<ActivityItem, 'at'>[], seenAt: number): number =>
  activity.filter(({ at }) => new Date(at).getTime() > seenAt).length;

/** Unread messages and what is new about the member's posts, for the badge of the feed. */
export async function inboxCount(): Promise<number> {
  const [inbox, activity, seen] = await Promise.all([
    communityInbox(),
    communityActivity(),
    readKept(member.activitySeen),
  ]);
  const unread = inbox.reduce((sum, row) => sum + Number(row.unread), 0);
  return unread + newSince(activity, seen.state === 'read' ? seen.value : 0);
}

/** What somebody did, behind their name. */
export function deedOf({ kind, detail }: Pick<ActivityItem, 'kind' | 'detail'>): string {
  if (kind === 'react') return `reacted ${emojiOf(detail)} to your video`;
  if (kind === 'comment') return `commented: ${detail}`;
  return kind === 'follow' ? 'started following you' : 'saved your video';
}

/** What a message says when it is quoted. */
export function quoteOf({ kind, body }: MessageRow): string {
  const named: Record<string, string> = { image: 'Photo', video: 'Video', post: 'Shared video' };
  return named[kind] ?? (parseSticker(body) ? 'Sticker' : (body ?? ''));
}

/** When a message was written, and whether its reader has seen it. */
export const timeWords = ({ created_at }: Pick<MessageRow, 'created_at'>, read?: boolean): string =>
  ago(created_at) + (read ? ' · Seen' : '');

/** The newest message of a conversation, in one line. */
export function lastLine({ last_mine, last_kind, last_body, last_at }: SocialInboxRow, now?: number): string {
  const body =
    last_kind === 'post' ? '🎬 Shared a video' : parseSticker(last_body) ? '✨ Sticker' : (last_body ?? '');
  return `${last_mine ? 'You: ' : ''}${body}  ·  ${ago(last_at, now)}`;
}
