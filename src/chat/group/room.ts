import { markGroupRead } from '#/chat/group/data';
import { refreshGroups, refreshMembers } from '#/chat/group/useGroups';
import type { Room } from '#/social/talk/room';
import { quoted } from '#/social/talk/source';

const table = 'chat_group_messages';

export const groupRoom = (me: string, group: string): Room => ({
  me,
  key: `g:${group}`,
  cache: `g-${group}`,
  table,
  where: `group_id.eq.${quoted(group)}`,
  limit: 200,
  marks: [],
  to: { group_id: group },
  live: [
    { event: 'INSERT', table, filter: `group_id=eq.${group}` },
    { event: 'DELETE', table },
  ],
  markRead: () => markGroupRead(group),
  refused() {
    refreshMembers(group);
    refreshGroups();
  },
});
