import { backend, done, everyRow, rows } from '#/core/backend';
import { addOnce } from '#/core/once';
import { pushFor, telling } from '#/notices/push';
import { changed } from '#/shepherds/data';
import type { Report, Unit } from '#/shepherds/types';
import { type HomeGroup, type unitRow, unitsOf } from '#/shepherds/units/unit';

/** Makes units of the home groups that aren't any yet; answers how many. */
export async function importGroups(units: readonly Unit[]): Promise<number> {
  const groups: HomeGroup[] = await everyRow((from, to) =>
    backend()
      .from('orvane_communities')
      .select('id, name, place, meets, leader_id')
      .order('id')
      .range(from, to),
  );
  const missing = unitsOf(groups, units);
  if (!missing.length) return 0;
  // Another leader may have taken some of them over meanwhile.
  const once = { onConflict: 'community_id', ignoreDuplicates: true };
  return rows(await backend().from('sc_units').upsert(missing, once).select('id')).length;
}

/** The last reports of a unit. */
export const readRecent = async (unit: string) =>
  rows(
    await backend()
      .from('sc_reports')
      .select('id, activity_date, status, data')
      .eq('unit_id', unit)
      .order('activity_date', { ascending: false })
      .limit(12),
  ) as Pick<Report, 'id' | 'activity_date' | 'status' | 'data'>[];

type Row = ReturnType<typeof unitRow>;

/** Adds a unit. Whoever was named on it hears of it. */
export async function addUnit(row: Row): Promise<void> {
  pushFor({ sc_unit: await addOnce('sc_units', row) });
}

/** Changes a unit. Whoever is named on it hears of it. */
export async function changeUnit(id: string, change: Partial<Row>): Promise<void> {
  if (!Object.keys(change).length) return;
  const unit = () => backend().from('sc_units').update(change).eq('id', id);
  await telling({ sc_unit: id }, async () => changed(await unit().select('id').maybeSingle()));
}

/** Deletes a unit with its reports, people and care notes. */
export const deleteUnit = async (id: string): Promise<void> =>
  done(await backend().from('sc_units').delete().eq('id', id));

/** Sets a unit's PIN, or removes it; answers whether it has one now. */
export const setPin = async (unit: string, pin: string): Promise<boolean> =>
  rows(await backend().rpc('sc_set_pin', { p_unit: unit, p_pin: pin }));
