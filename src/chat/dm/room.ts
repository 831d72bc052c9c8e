import { markRead } from '#/chat/data';
import { locationOf, parseSticker } from '#/social/bodies';
import { authorOf, isWaiting } from '#/social/message';
import { privateKey, type Room, type TalkRow } from '#/social/talk/room';
import { between } from '#/social/talk/source';
import { pairRoom } from '#/social/typing';

/** The private conversation with a partner; `onRead` hears that its messages no longer count as unread. */
export const dmRoom = (me: string, partner: string, onRead?: () => void): Room => ({
  me,
  key: privateKey(partner),
  cache: `dm-${me}-${partner}`,
  table: 'direct_messages',
  where: between(me, partner),
  limit: 200,
  marks: ['read_at', 'pinned_at', 'edited_at', 'story_id', 'story_preview'],
  to: { recipient: partner },
  has: ({ sender, recipient }) => sender === partner || recipient === partner,
  reactions: 'dm_reactions',
  typing: `dm-${pairRoom(me, partner)}`,
  cleared: `dm-${partner}`,
  stars: `dm-${partner}`,
  markRead: () => markRead(me, partner).then(onRead),
});

const CALL = /^(📞|📹) /u;

/** Only typed text can be written anew. */
export const canEdit = (m: TalkRow, me: string): boolean =>
  authorOf(m) === me &&
  m.kind === 'text' &&
  !isWaiting(m) &&
  Boolean(m.body) &&
  !parseSticker(m.body) &&
  !locationOf(m) &&
  !CALL.test(m.body!);
