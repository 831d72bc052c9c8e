import { backend, rows } from '#/core/backend';

/** Deletes a row. One that is gone already counts as deleted, as after a lost answer; one that the backend keeps doesn't. */
export async function deleteRow(table: 'sc_people' | 'sc_care' | 'sc_units', id: string): Promise<void> {
  const deleted = rows(await backend().from(table).delete().eq('id', id).select('id'));
  if (deleted.length) return;
  const left = rows(await backend().from(table).select('id').eq('id', id));
  if (left.length) throw new Error(`The backend keeps the row of ${table}`);
}
