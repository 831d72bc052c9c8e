import type { Database } from '#/core/database';
import { addDays, localNoon } from '#/core/format';
import { MINISTRIES } from '#/core/ministries';
import { phoneDate } from '#/core/months';

/** One member in one team on one day. */
export type Duty = Database['public']['Functions']['roster_list']['Returns'][number];

export const teamName = (ministry: string): string =>
  MINISTRIES.find(({ id }) => id === ministry)?.name ?? ministry;

/** "Sunday 24 May", in the phone's own language and order. */
export const niceDay = (day: string): string => phoneDate(day, 'long weekday');

/** What a duty is: "Media · Camera 1". */
export const dutyName = ({ ministry, role }: Pick<Duty, 'ministry' | 'role'>): string =>
  [teamName(ministry), role].filter(Boolean).join(' · ');

function grouped(duties: Duty[], by: 'day' | 'ministry'): [key: string, duties: Duty[]][] {
  const groups = new Map<string, Duty[]>();
  for (const duty of duties) groups.set(duty[by], [...(groups.get(duty[by]) ?? []), duty]);
  return [...groups];
}

/** The next days on which somebody serves, each with its teams. */
export const byDay = (duties: Duty[], most = 6) =>
  grouped(duties, 'day')
    .slice(0, most)
    .map(([day, all]) => ({
      day,
      teams: grouped(all, 'ministry').map(([ministry, people]) => ({ ministry, people })),
    }));

/** Six o'clock in the evening before a day. */
function eveBefore(day: string): Date {
  const date = localNoon(addDays(day, -1));
  date.setHours(18);
  return date;
}

/** Ids of planned notices by duty. */
type Planned = Record<string, string>;

/** Which reminders to plan and which to take back, for `duties` as the backend has them now. */
export function replan(duties: Duty[], planned: Planned, now: Date) {
  const serving = duties.filter(({ status }) => status === 'on');
  return {
    add: serving
      .filter(({ id }) => !(id in planned))
      .map((duty) => ({ duty, at: eveBefore(duty.day) }))
      .filter(({ at }) => at.getTime() >= now.getTime() + 60_000),
    drop: Object.keys(planned).filter((id) => !serving.some((duty) => duty.id === id)),
  };
}

export const reminderOf = (duty: Duty) => ({
  title: `🙌 You’re serving tomorrow: ${teamName(duty.ministry)}`,
  body: `${[niceDay(duty.day), duty.role].filter(Boolean).join(' · ')}. Can’t make it? Open the app and tap “Can’t make it”.`,
  data: { type: 'serve' },
});

export interface Joining {
  name: string;
  phone: string;
  skills: string;
}

/** A wish to serve, as a message to the church. */
export const joinText = (team: string, { name, phone, skills }: Joining): string =>
  [
    'Ministry request (Halvo Orvane app)',
    `Ministry: ${team}`,
    `Name: ${name.trim()}`,
    `Phone: ${phone.trim()}`,
    skills.trim() && `About me: ${skills.trim()}`,
  ]
    .filter(Boolean)
    .join('\n');
