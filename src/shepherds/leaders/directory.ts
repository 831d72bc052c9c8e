import type { Database } from '#/core/database';
import type { Role } from '#/shepherds/roles';

/** An appointed leader, with how their units report. */
export type Appointed = Database['public']['Functions']['sc_directory']['Returns'][number];

/** How the directory is parted. */
const GROUPS: { title: string; roles: Role[] }[] = [
  { title: 'Senior leadership', roles: ['senior_pastor', 'administrator', 'director', 'finance'] },
  {
    title: 'Coordinators & heads',
    roles: ['oc_coordinator', 'embral_coordinator', 'service_coordinator', 'department_head'],
  },
  { title: 'Shepherds', roles: ['oc_shepherd', 'campus_shepherd', 'assistant'] },
];

/** A heading, or a leader under it. */
export type Line = { heading: string } | { leader: Appointed };

/** The leaders of one role or of all, by their level. */
export const linesOf = (leaders: readonly Appointed[], role: Role | null): Line[] =>
  GROUPS.flatMap(({ title, roles }): Line[] => {
    const group = leaders.filter(
      (leader) => (role === null || leader.role === role) && (roles as string[]).includes(leader.role),
    );
    return group.length ? [{ heading: title }, ...group.map((leader) => ({ leader }))] : [];
  });

/** What the appointment holds. */
export type Appointment = Pick<
  Appointed,
  'user_id' | 'role' | 'title' | 'ministry' | 'supervisor_id' | 'active'
> & { name: string; avatar_path: string | null; supervisor_name?: string | null };

/** Somebody who was picked: as they are appointed already, or as a shepherd. */
export const appointmentOf = (
  { id, name, avatar_path = null }: { id: string; name: string; avatar_path?: string | null },
  leaders: readonly Appointed[],
): Appointment =>
  leaders.find(({ user_id }) => user_id === id) ?? {
    user_id: id,
    name,
    avatar_path,
    role: 'oc_shepherd',
    title: null,
    ministry: null,
    supervisor_id: null,
    active: true,
  };
