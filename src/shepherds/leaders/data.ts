import { backend, done, everyRow, rowOrNull } from '#/core/backend';
import { changesIn } from '#/core/changes';
import { Spoken } from '#/platform/errors';
import type { Appointed, Appointment } from '#/shepherds/leaders/directory';

export const readDirectory = (): Promise<Appointed[]> =>
  everyRow((from, to) => backend().rpc('sc_directory').order('name').order('user_id').range(from, to));

const COLUMNS = 'role, title, ministry, supervisor_id, active';

/** The row to store. */
const rowOf = ({ role, title, ministry, supervisor_id, active }: Appointment) => ({
  role,
  title: title?.trim() || null,
  ministry: ministry?.trim() || null,
  supervisor_id,
  active,
});

/**
 * Appoints a leader, or changes an appointment from what it was `before`. What another administrator has changed
 * meanwhile stays: whoever they stood down would lead again. `sent` is what was stored last, as far as an answer came.
 */
export async function appoint(appointment: Appointment, before?: Appointment, sent = before): Promise<void> {
  const staff = backend().from('sc_staff').select(COLUMNS).eq('user_id', appointment.user_id);
  const now = rowOrNull(await staff.maybeSingle());
  const row = rowOf(appointment);
  if (now && !before && Object.keys(changesIn(now, row)).length)
    throw new Spoken(`${appointment.name} was appointed meanwhile. Close this, and look at the list first.`);
  const leader = now && before ? { ...now, ...changesIn(rowOf(before), row, rowOf(sent!)) } : row;
  done(
    await backend().rpc('sc_set_staff', {
      p_user: appointment.user_id,
      p_role: leader.role,
      p_title: leader.title,
      p_ministry: leader.ministry,
      p_supervisor: leader.supervisor_id,
      p_active: leader.active,
    }),
  );
}
