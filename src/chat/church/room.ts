import type { Room } from '#/social/talk/room';

/** The one chat of the whole church. Guests read it. */
export const churchRoom = (me?: string): Room => ({
  me,
  key: 'church',
  cache: 'church',
  table: 'messages',
  // Not "is": Postgres wouldn't find the index of the messages that show.
  where: 'hidden.eq.false',
  limit: 150,
  marks: ['pinned_at', 'pinned_by'],
  reactions: 'message_reactions',
  typing: 'church',
  cleared: 'church',
  stars: 'church',
});
