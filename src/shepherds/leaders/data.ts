import { backend, done, everyRow } from '#/core/backend';
import type { Appointed, Appointment } from '#/shepherds/leaders/directory';

export const readDirectory = (): Promise<Appointed[]> =>
  everyRow((from, to) => backend().rpc('sc_directory').order('name').order('user_id').range(from, to));

export async function appoint(leader: Appointment): Promise<void> {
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
