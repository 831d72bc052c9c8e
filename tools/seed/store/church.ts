import { randomUUID } from 'node:crypto';
import { type Calendar, dayOf } from '../calendar.ts';
import {
  announcements,
  away,
  duties,
  events,
  homeGroupId,
  homeGroups,
  meetings,
  personalEvents,
  problems,
  teachings,
} from '../churchLife.ts';
import { everybody, idOf, PEOPLE } from '../people.ts';
import { prayers, privatePrayers } from '../prayers.ts';
import type { Files } from './files.ts';
import { add, type Plan, run } from './rows.ts';

const WEEK = 7 * 86_400_000;

export function storeChurchLife(plan: Plan, calendar: Calendar, files: Files) {
  const { now, at, day } = calendar;
  add(
    plan,
    'public.events',
    events.map(({ title, at: start, until, place, area, note, label }) => ({
      id: randomUUID(),
      title,
      date: start && day(start),
      start_time: start?.slice(-5),
      end_time: until,
      place,
      area,
      note,
      time_label: label,
    })),
  );
  for (const { by, at: time, title, text } of [...announcements].reverse()) {
    run(
      plan,
      `insert into public.updates (kind, title, body, author, created_at) values ('announcement', $1, $2, $3, $4)`,
      [title, text, idOf(by), at(time)],
    );
  }
  storePrayers(plan, calendar);
  storeHomeGroups(plan, calendar);

  add(
    plan,
    'public.serve_roster',
    duties.map(([ministry, when, who, role, swap]) => ({
      id: randomUUID(),
      ministry,
      day: day(when),
      user_id: idOf(who),
      role,
      status: swap ? 'swap' : 'on',
      created_at: at('-6d 10:00'),
    })),
  );
  add(
    plan,
    'public.attendance',
    [0, 1, 2, 3, 4, 5, 6, 7, 8, 9].flatMap((weeks) => {
      const sunday = new Date(at('sun 08:50').getTime() - weeks * WEEK);
      return everybody
        .filter((who, i) => {
          const member = at(`-${PEOPLE[who].days}d`) < sunday;
          return member && weeks >= (away[who] ?? 0) && (i + weeks * 5) % 8 !== 0;
        })
        .map((who) => ({ user_id: idOf(who), day: dayOf(sunday), created_at: sunday }));
    }),
  );

  add(
    plan,
    'public.teachings',
    teachings.map(({ kind, title, by, about, file, seconds, at: time }) => ({
      id: randomUUID(),
      kind,
      title,
      speaker: by,
      description: about,
      file_path: files.keep('teachings', kind, file),
      seconds,
      created_at: at(time),
    })),
  );
  const planned = meetings.map((meeting) => ({ ...meeting, id: randomUUID() }));
  add(
    plan,
    'public.meetings',
    planned.map(({ id, by, at: time, title, about, invited }) => ({
      id,
      kind: 'meeting',
      title,
      description: about,
      host_id: idOf(by),
      host_name: PEOPLE[by].name,
      scheduled_for: at(time),
      invite_all: !invited,
      created_at: at('-2d 12:00'),
    })),
  );
  add(
    plan,
    'public.meeting_invites',
    planned.flatMap(({ id, by, invited = [] }) =>
      invited.map((who) => ({ meeting_id: id, user_id: idOf(who), invited_by: idOf(by), told_at: now })),
    ),
  );
  add(
    plan,
    'public.person_events',
    personalEvents.map(({ by, at: time, title, place, about }) => ({
      id: randomUUID(),
      user_id: idOf(by),
      title,
      place,
      details: about,
      starts_at: at(time),
      created_at: at('-1d 11:00'),
    })),
  );
  add(
    plan,
    'public.problem_reports',
    problems.map(({ by, at: time, area, text, reply }) => ({
      id: randomUUID(),
      user_id: idOf(by),
      body: text,
      area,
      reply,
      fixed_at: reply ? new Date(at(time).getTime() + 1_800_000) : null,
      created_at: at(time),
    })),
  );
}

function storePrayers(plan: Plan, { at }: Calendar) {
  const all = prayers.map((prayer) => ({ ...prayer, id: randomUUID() }));
  add(
    plan,
    'public.prayer_wall',
    all.map(({ id, by, at: time, text, anonymous, note, answered }, i) => ({
      id,
      author: idOf(by),
      body: text,
      anonymous: anonymous ?? false,
      kind: note?.[0],
      board_slot: note?.[1],
      tilt: note ? ((i * 5) % 9) / 50 - 0.08 : 0,
      prayed: 0,
      answered: Boolean(answered),
      answered_at: answered ? at(answered[0]) : null,
      testimony: answered?.[1],
      hidden: false,
      created_at: at(time),
    })),
  );
  add(
    plan,
    'public.prayer_wall_prayed',
    all.flatMap(({ id, at: time, prayed }) =>
      prayed.map((who) => ({ post_id: id, user_id: idOf(who), created_at: at(time) })),
    ),
  );
  add(
    plan,
    'public.private_prayers',
    privatePrayers.map(({ by, guest, at: time, text, prayedBy }) => ({
      id: randomUUID(),
      user_id: by && idOf(by),
      from_member: !guest,
      anon: !by && !guest,
      body: text,
      name: by ? PEOPLE[by].name : guest?.name,
      phone: guest?.phone,
      prayed_by: prayedBy && idOf(prayedBy),
      prayed_at: prayedBy ? at('-1d 09:00') : null,
      created_at: at(time),
    })),
  );
}

function storeHomeGroups(plan: Plan, { at }: Calendar) {
  const all = homeGroups.map((group) => ({ ...group, id: homeGroupId(group.name) }));
  add(
    plan,
    'public.orvane_communities',
    all.map(({ id, name, place, meets, about, leader }) => ({
      id,
      name,
      place,
      meets,
      about,
      leader_id: idOf(leader),
      created_at: at('-300d'),
    })),
  );
  add(
    plan,
    'public.community_members',
    all.flatMap(({ id, people }) =>
      people.map((who) => ({ user_id: idOf(who), community_id: id, created_at: at('-20d') })),
    ),
  );
  add(
    plan,
    'public.community_board',
    all.flatMap(({ id, board }) =>
      board.map(([by, time, body]) => ({
        id: randomUUID(),
        community_id: id,
        author: idOf(by),
        body,
        created_at: at(time),
      })),
    ),
  );
}
