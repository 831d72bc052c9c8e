import { randomUUID } from 'node:crypto';
import type { Calendar } from '../calendar.ts';
import { churchChat } from '../churchChat.ts';
import { firstMonths, lastMonths } from '../friends.ts';
import { groups } from '../groups.ts';
import { idOf, PEOPLE, type Who } from '../people.ts';
import { type Conversation, conversations } from '../private.ts';
import type { Talk } from '../talk.ts';
import { type Files, PICTURE, SOUND_SECONDS } from './files.ts';
import { add, type Plan, type Row, run } from './rows.ts';

interface Said {
  id: string;
  who: Who;
  at: Date;
  pinned?: true;
  content: Row;
  reactions: Row[];
}

const SECOND = 1000;

/** The lines of all talks, in the order in which they were said. */
export function say(talks: Talk[], { now, at }: Calendar, files: Files): Said[] {
  const said = talks.flatMap((talk) => {
    let time = at(talk.at).getTime();
    const lines: Said[] = talk.lines.map(([who, text, more = {}], i) => {
      // Longer lines take longer to write.
      if (i > 0) time += (25 + Math.min(95, text.length * 1.3)) * SECOND;
      const id = randomUUID();
      const folder = idOf(who);
      let content: Row = { kind: 'text', body: text };
      if (more.picture) {
        const media_path = files.keep('chat-media', folder, `pictures/${more.picture}.jpg`);
        content = { kind: 'image', media_path, media_w: PICTURE.width, media_h: PICTURE.height };
      }
      if (more.voice) {
        const audio_path = files.keep('voice-notes', folder, `sounds/${more.voice}.m4a`);
        content = { kind: 'voice', audio_path, seconds: SOUND_SECONDS[more.voice] };
      }
      const reactions = Object.entries(more.reactions ?? {}).map(([other, emoji]) => ({
        message_id: id,
        user_id: idOf(other as Who),
        emoji,
      }));
      return { id, who, at: new Date(time), pinned: more.pinned, content, reactions };
    });
    talk.lines.forEach(([, , more], i) => {
      if (more?.answers) lines[i]!.content.reply_to = lines[i - more.answers]!.id;
    });
    // Nothing is said in the future.
    const late = Math.max(0, time - (now.getTime() - 20 * SECOND));
    for (const line of lines) line.at = new Date(line.at.getTime() - late);
    return lines;
  });
  return said.sort((a, b) => a.at.getTime() - b.at.getTime());
}

const reactionsOf = (said: Said[]) => said.flatMap((line) => line.reactions);

function storeChurchChat(plan: Plan, calendar: Calendar, files: Files) {
  const said = say(churchChat, calendar, files);
  const rows = said.map(({ id, who, at, pinned, content }) => ({
    ...content,
    id,
    user_id: idOf(who),
    created_at: at,
    hidden: false,
    pinned_at: pinned ? at : null,
    pinner: pinned ? idOf(who) : null,
    pinned_by: pinned ? PEOPLE[who].name : null,
  }));
  add(plan, 'public.messages', rows);
  add(plan, 'public.message_reactions', reactionsOf(said));
}

function storePrivate(plan: Plan, calendar: Calendar, files: Files) {
  const friends: Conversation = { unread: ['ruth', 2], talks: [...firstMonths, ...lastMonths] };
  const all = [friends, ...conversations].map(({ talks, unread: [reader, lines] = ['ruth', 0] }) => {
    const said = say(talks, calendar, files);
    const people = [...new Set(said.map((line) => line.who))];
    const waiting = new Set(said.filter((line) => line.who !== reader).slice(lines ? -lines : said.length));
    const rows = said.map((line) => ({
      ...line.content,
      id: line.id,
      sender: idOf(line.who),
      recipient: idOf(people.find((who) => who !== line.who)!),
      forwarded: false,
      created_at: line.at,
      read_at: waiting.has(line) ? null : new Date(line.at.getTime() + 15 * SECOND),
    }));
    return { rows, reactions: reactionsOf(said) };
  });
  add(
    plan,
    'public.direct_messages',
    all.flatMap(({ rows }) => rows),
  );
  add(
    plan,
    'public.dm_reactions',
    all.flatMap(({ reactions }) => reactions),
  );
}

function storeGroups(plan: Plan, calendar: Calendar, files: Files) {
  for (const group of groups) {
    const id = randomUUID();
    const said = say(group.talks, calendar, files);
    const [founder] = group.people as [Who];
    const created_at = calendar.at(`-${group.days}d 18:00`);
    add(plan, 'public.chat_groups', [
      {
        id,
        name: group.name,
        about: group.about,
        photo_path: group.picture && files.keep('avatars', idOf(founder), `pictures/${group.picture}.jpg`),
        only_admins_send: false,
        only_admins_edit: true,
        members_can_add: group.membersCanAdd ?? false,
        created_by: idOf(founder),
        created_at,
      },
    ]);
    const members = group.people.map((who) => {
      const unread = group.unread?.[who];
      const waiting = unread ? said.filter((line) => line.who !== who).at(-unread) : null;
      return {
        group_id: id,
        user_id: idOf(who),
        role: who === founder || group.admins?.includes(who) ? 'admin' : 'member',
        joined_at: new Date(Math.max(created_at.getTime(), calendar.at(`-${PEOPLE[who].days}d`).getTime())),
        last_read_at: waiting ? new Date(waiting.at.getTime() - SECOND) : calendar.now,
      };
    });
    add(plan, 'public.chat_group_members', members);
    add(
      plan,
      'public.chat_group_messages',
      said.map((line) => ({
        ...line.content,
        id: line.id,
        group_id: id,
        sender: idOf(line.who),
        created_at: line.at,
      })),
    );
  }
}

export function storeMessages(plan: Plan, calendar: Calendar, files: Files) {
  storeChurchChat(plan, calendar, files);
  storePrivate(plan, calendar, files);
  storeGroups(plan, calendar, files);
  // Whoever wrote was here then, but nobody is now.
  run(
    plan,
    `update private.member_seen s set last_seen_at = greatest(last_seen_at, least(w.at, now() - interval '3 minutes'))
     from (
       select who, max(at) as at from (
         select user_id, created_at from public.messages
         union all select sender, created_at from public.direct_messages
         union all select sender, created_at from public.chat_group_messages) m (who, at)
       group by who) w
     where w.who = s.user_id`,
  );
}
