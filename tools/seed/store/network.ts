import { randomUUID } from 'node:crypto';
import { type Calendar, dayOf } from '../calendar.ts';
import { homeGroupId, homeGroups } from '../churchLife.ts';
import { care, milestones, staff, type Unit, units } from '../network.ts';
import { idOf, PEOPLE, type Who } from '../people.ts';
import { add, type Plan, type Row, run } from './rows.ts';

const HOUR = 3_600_000;
const WEEK = 7 * 24 * HOUR;

/** The usual figures of a unit, a little different every week; whole groups add up to the attendance. */
function figuresOf({ figures, once }: Unit, week: number): Record<string, number> {
  const wave = [1.03, 0.96, 1.08, 0.92, 1, 1.06, 0.9, 1.02][week % 8]!;
  const found = Object.fromEntries(
    Object.entries(figures).map(([key, value], i) => [key, Math.round(value * (i % 2 ? wave : 2 - wave))]),
  );
  const { men, women, children = 0 } = found;
  if (men !== undefined && women !== undefined) found.attendance = men + women + children;
  return { ...found, ...once?.[week] };
}

export function storeNetwork(plan: Plan, calendar: Calendar) {
  const { at, day, now } = calendar;
  add(
    plan,
    'public.sc_staff',
    (Object.entries(staff) as [Who, (typeof staff)[Who] & object][]).map(
      ([who, { role, title, ministry, under }]) => ({
        user_id: idOf(who),
        role,
        title,
        ministry,
        supervisor_id: under && idOf(under),
        active: true,
        appointed_by: idOf('daniel'),
        updated_at: at('-90d'),
      }),
    ),
  );

  const known = units.map((unit) => ({ ...unit, id: randomUUID() }));
  add(
    plan,
    'public.sc_units',
    known.map((unit) => ({
      id: unit.id,
      kind: unit.kind,
      name: unit.name,
      area: unit.area,
      venue: unit.venue,
      meets: unit.meets,
      shepherd_id: idOf(unit.leader),
      assistant_id: unit.assistant && idOf(unit.assistant),
      supervisor_id: unit.supervisor && idOf(unit.supervisor),
      community_id: homeGroups.some(({ name }) => name === unit.name) ? homeGroupId(unit.name) : null,
      launched_on: unit.launched && day(unit.launched),
      active: true,
      report_within_days: 3,
      created_at: at(unit.launched ?? '-300d'),
    })),
  );

  for (const { id, pin } of known) {
    if (pin)
      run(
        plan,
        `insert into private.sc_pins (unit_id, pin_hash) values ($1, extensions.crypt($2, extensions.gen_salt('bf', 8)))`,
        [id, pin],
      );
  }

  const people = known.flatMap((unit) =>
    (unit.people ?? []).map(([full_name, category, status], i) => ({
      id: randomUUID(),
      unit_id: unit.id,
      full_name,
      category,
      status,
      consent: i % 3 !== 2,
      phone: i % 3 !== 2 ? `0600 000 ${200 + i}` : null,
      baptized: status === 'integrated',
      foundation_done: status === 'integrated',
      assigned_to: status === 'needs_follow_up' ? idOf(unit.leader) : null,
      first_seen: day(status === 'new' ? '-6d' : `-${60 + i * 11}d`),
      created_by: idOf(unit.leader),
      updated_at: at(`-${2 + i}d 12:00`),
    })),
  );
  add(plan, 'public.sc_people', people);

  const reports: Row[] = [];
  const came: Row[] = [];
  const log: Row[] = [];
  const money: Row[] = [];
  for (const unit of known) {
    const [start, end] = unit.hours;
    const last = at(`${unit.weekday} ${end}`).getTime();
    for (let week = 0; week < unit.weeks; week++) {
      const id = randomUUID();
      const sent = new Date(last - week * WEEK + HOUR);
      const reviewed = new Date(Math.min(now.getTime(), sent.getTime() + 14 * HOUR));
      const status = (week === 0 && unit.newest) || 'approved';
      const data = figuresOf(unit, week);
      const { attendance = 0 } = data;
      const reviewer = unit.supervisor ?? 'daniel';
      const remark =
        status === 'returned'
          ? 'A lovely start! Please add where you met, and the names of the two guests.'
          : null;
      reports.push({
        id,
        unit_id: unit.id,
        kind: unit.kind,
        activity_type: unit.activity,
        activity_date: dayOf(sent),
        start_time: start,
        end_time: end,
        status,
        late: false,
        data: { ...data, ...unit.words },
        notes: week === 0 ? (unit.notes ?? {}) : {},
        review_note: remark,
        reviewed_by: status === 'submitted' ? null : idOf(reviewer),
        created_by: idOf(unit.leader),
        submitted_at: sent,
        approved_at: status === 'approved' ? reviewed : null,
        created_at: sent,
        updated_at: status === 'submitted' ? sent : reviewed,
      });
      log.push({ report_id: id, action: 'submitted', actor: idOf(unit.leader), at: sent });
      if (status !== 'submitted') {
        log.push({ report_id: id, action: status, actor: idOf(reviewer), at: reviewed, note: remark });
      }
      const own = people.filter((person) => person.unit_id === unit.id);
      const present = own.filter((_, i) => (i + week) % own.length < attendance);
      came.push(...present.map((person) => ({ report_id: id, person_id: person.id })));
      if (unit.kind === 'service') money.push(collection(id, attendance, week, reviewed));
    }
  }
  add(plan, 'public.sc_reports', reports);
  add(plan, 'public.sc_attendance', came);
  add(plan, 'public.sc_collections', money);
  const columns = 'report_id, action, actor, at, note';
  run(
    plan,
    `insert into public.sc_log (${columns}) select ${columns}
     from jsonb_populate_recordset(null::public.sc_log, $1::text::jsonb) order by at`,
    [JSON.stringify(log)],
  );

  add(
    plan,
    'public.sc_care',
    care.map(({ person, by, at: time, kind, note, due }) => ({
      id: randomUUID(),
      person_id: people.find(({ full_name }) => full_name === person)!.id,
      kind,
      note,
      status: due ? 'open' : 'done',
      due_on: due && day(due),
      assigned_to: due && idOf(by),
      created_by: idOf(by),
      created_at: at(time),
    })),
  );
  add(
    plan,
    'public.sc_milestones',
    milestones.map(({ by, at: time, kind, title, text, figure, pending }) => ({
      id: randomUUID(),
      kind,
      title,
      body: text,
      figure,
      consent: kind === 'testimony',
      status: pending ? 'pending' : 'published',
      happened_on: day(time),
      created_by: idOf(by),
      created_at: at(time),
    })),
  );
  run(
    plan,
    `insert into public.sc_highlights (label, metrics, from_date, to_date, published_at, published_by)
     select 'Our last twelve weeks', private.sc_public_figures($1::date, $2::date), $1::date, $2::date, $3, $4`,
    [day('-84d'), day('-1d'), at('-1d 10:00'), idOf('daniel')],
  );
}

/** In whole shillings, as counted after a service. */
function collection(report_id: string, people: number, week: number, verified: Date): Row {
  const tithes = people * 9_500 + week * 12_000;
  const offerings = people * 4_000 + ((week * 7) % 5) * 15_000;
  const missions = 150_000 + (week % 3) * 25_000;
  return {
    report_id,
    tithes,
    offerings,
    missions,
    banked: tithes + offerings + missions,
    counted_by: `${PEOPLE.moses.name}, ${PEOPLE.teopista.name}`,
    handed_over_by: PEOPLE.wilson.name,
    // The collection of last Sunday is still to be verified.
    verified_at: week ? verified : null,
    verified_by: week ? idOf('moses') : null,
    updated_at: verified,
  };
}
