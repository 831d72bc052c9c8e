import type { Room } from '#/social/talk/room';

const table = 'messages';

/** The one chat of the whole church. Guests read it. */
export const churchRoom = (me?: string): Room => ({
  me,
  key: 'church',
  cache: 'church',
  table,
  where: 'hidden.is.false',
  limit: 150,
  marks: ['pinned_at', 'pinned_by'],
  topic: 'church-chat',
  live: [
    { event: 'INSERT', table },
    { event: 'UPDATE', table },
  ],
  reactions: 'message_reactions',
  typing: 'church',
  cleared: 'church',
  stars: 'church',
});
