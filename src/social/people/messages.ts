import { quietly } from '#/core/async';
import { backend, everyRow, rows } from '#/core/backend';
import type { Database, Tables } from '#/core/database';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import { addRow } from '#/core/once';
import { objectPath, upload } from '#/core/uploads';
import { pushFor } from '#/notices/push';

/** A private message of the feed, apart from the chat's. */
export type CommunityMessage = Tables['community_messages']['Row'];
type Functions = Database['public']['Functions'];
export type SocialInboxRow = Functions['community_inbox']['Returns'][number];
export type ActivityItem = Functions['community_activity']['Returns'][number];

export interface Sent {
  kind?: 'text' | 'image' | 'video' | 'post';
  post_id?: string;
  media_path?: string;
  reply_to?: string;
  reply_name?: string;
  reply_preview?: string;
}

export async function sendCommunity(
  recipient: string,
  body: string,
  more: Sent = {},
): Promise<CommunityMessage> {
  const most = LENGTHS.community_messages;
  const row = {
    kind: 'text',
    ...more,
    recipient,
    body: clip(body.trim(), most.body),
    ...(more.reply_name && { reply_name: clip(more.reply_name, most.reply_name) }),
    ...(more.reply_preview && { reply_preview: clip(more.reply_preview, most.reply_preview) }),
  };
  const stored = await addRow('community_messages', row);
  pushFor({ cm_id: stored.id });
  return stored;
}

/** What a picker gives, as far as it matters here. */
export interface Asset {
  uri: string;
  kind: 'photo' | 'video';
  mime?: string;
}

/** How a picked file is stored and told. */
export function describeAsset({ uri, kind, mime = '' }: Asset) {
  const type = mime.toLowerCase();
  if (kind === 'video' || type.startsWith('video/')) {
    const ext = type.includes('quicktime') ? 'mov' : 'mp4';
    return { kind: 'video', ext, type: type || 'video/mp4', body: '🎬 Video' } as const;
  }
  if (type.includes('gif') || /\.gif/i.test(uri)) {
    return { kind: 'image', ext: 'gif', type: 'image/gif', body: '🎞️ GIF' } as const;
  }
  return { kind: 'image', ext: 'jpg', type: 'image/jpeg', body: '📷 Picture' } as const;
}

export async function sendCommunityMedia(
  uid: string,
  recipient: string,
  asset: Asset,
): Promise<CommunityMessage> {
  const { kind, ext, type, body } = describeAsset(asset);
  const media_path = await upload('posts', objectPath(uid, ext, 'm-'), asset.uri, type);
  return sendCommunity(recipient, body, { kind, media_path });
}

/** The words under which a shared post arrives. */
export function postWords({ name, caption }: { name: string; caption: string | null }): string {
  return `🎬 ${name}'s video${caption ? `: "${clip(caption, 120)}"` : ''}`;
}

export const sendPostTo = (
  recipient: string,
  post: { id: string; name: string; caption: string | null },
): Promise<CommunityMessage> => sendCommunity(recipient, postWords(post), { kind: 'post', post_id: post.id });

/** The newest messages with a partner, the last first; what they wrote counts as read now. */
export async function thread(partner: string): Promise<CommunityMessage[]> {
  // The rights leave only the member's own conversations.
  const list = backend()
    .from('community_messages')
    .select()
    .or(`sender.eq.${partner},recipient.eq.${partner}`);
  const messages = rows(await list.order('created_at', { ascending: false }).limit(200));
  quietly(() =>
    backend()
      .from('community_messages')
      .update({ read_at: new Date().toISOString() })
      .eq('sender', partner)
      .is('read_at', null),
  );
  return messages;
}

export const communityInbox = (): Promise<SocialInboxRow[]> =>
  everyRow((from, to) =>
    backend().rpc('community_inbox').order('last_at', { ascending: false }).order('partner').range(from, to),
  );

export const communityActivity = async (): Promise<ActivityItem[]> =>
  rows(await backend().rpc('community_activity', { lim: 80 }));
