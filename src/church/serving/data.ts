import { type Duty, niceDay, teamName } from '#/church/serving/roster';
import { backend, done, rows } from '#/core/backend';
import { once } from '#/core/once';
import type { MemberCard } from '#/core/people';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';

/** How far the roster is shown ahead. */
export const DAYS = 28;

export const readRoster = async (): Promise<Duty[]> =>
  rows(await backend().rpc('roster_list', { days: DAYS }));

/** "swap" asks the leaders for somebody else. */
export async function setStatus(id: string, status: 'on' | 'swap'): Promise<void> {
  done(await backend().from('serve_roster').update({ status }).eq('id', id));
}

export async function removeDuty(id: string): Promise<void> {
  done(await backend().from('serve_roster').delete().eq('id', id));
}

interface NewDuty {
  ministry: string;
  day: string;
  member: Pick<MemberCard, 'id' | 'name'>;
  role: string;
}

/** Puts a member on the roster, and tells them. */
export async function addDuty({ ministry, day, member, role }: NewDuty): Promise<void> {
  const row = { ministry, day, user_id: member.id, role: role.trim() || null };
  const roster = () => backend().from('serve_roster');
  await once(
    ['duty', row],
    async (id) => done(await roster().insert({ ...row, id })),
    async (id) => {
      const own = rows(await roster().select('id').eq('id', id));
      if (!own.length) throw new Spoken(`${member.name} is already on that day for this team.`);
    },
  );
  pushFor({ roster: { user: member.id, team: teamName(ministry), day: niceDay(day) } });
}
