import { backend, done } from '#/core/backend';
import type { Room } from '#/social/talk/room';
import { between } from '#/social/talk/source';
import { pairRoom } from '#/social/typing';

const table = 'community_messages';

/** The conversation with a partner that belongs to the feed, apart from the chat's. */
export const feedRoom = (me: string, partner: string): Room => ({
  me,
  key: `cm:${partner}`,
  cache: `cm-${me}-${partner}`,
  table,
  where: between(me, partner),
  limit: 200,
  marks: ['read_at'],
  to: { recipient: partner },
  has: ({ sender, recipient }) => sender === partner || recipient === partner,
  typing: `cm-${pairRoom(me, partner)}`,
  markRead: async () =>
    done(
      await backend()
        .from(table)
        .update({ read_at: new Date().toISOString() })
        .eq('sender', partner)
        .is('read_at', null),
    ),
});
