import { backend, done, everyRow, rowOrNull } from '#/core/backend';
import { changesIn } from '#/core/changes';
import type { Appointed, Appointment } from '#/shepherds/leaders/directory';

export const readDirectory = (): Promise<Appointed[]> =>
  everyRow((from, to) => backend().rpc('sc_directory').order('name').order('user_id').range(from, to));

const COLUMNS = 'role, title, ministry, supervisor_id, active';

/**
 * Appoints a leader, or changes an appointment from what it was `before`. What another administrator has changed
 * meanwhile stays: whoever they stood down would lead again.
 */
export async function appoint(appointment: Appointment, before?: Appointment): Promise<void> {
  const { user_id } = appointment;
  const now =
    before &&
    rowOrNull(await backend().from('sc_staff').select(COLUMNS).eq('user_id', user_id).maybeSingle());
  const leader = before && now ? { ...appointment, ...now, ...changesIn(before, appointment) } : appointment;
  done(
    await backend().rpc('sc_set_staff', {
      p_user: leader.user_id,
      p_role: leader.role,
      p_title: leader.title || null,
      p_ministry: leader.ministry || null,
      p_supervisor: leader.supervisor_id,
      p_active: leader.active,
    }),
  );
}
