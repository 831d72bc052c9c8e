import { backend, rows } from '#/core/backend';
import { containsFilter, type MemberCard, matches } from '#/core/people';
import { refreshRows } from '#/core/rows';
import type { Leader, Report, Unit } from '#/shepherds/types';

/** Something was changed: every page reads again. The keys of all rows of this area begin with "sc". */
export const areaChanged = (): void => refreshRows(['sc']);

/** What every page of the area shows: the units with their newest reports, and who leads them. */
export const readArea = async () =>
  rows(await backend().rpc('sc_area')) as unknown as { units: Unit[]; people: Leader[] };

/** Null when there is none, or none that the member may see. */
export const readReport = async (id: string): Promise<Report | null> => {
  const { data, error } = await backend().from('sc_reports').select('*').eq('id', id).maybeSingle();
  if (error) throw error;
  return data as Report | null;
};

/** Members whose name or username contains the text; the first ones for none. */
export async function findMembers(text: string): Promise<MemberCard[]> {
  const cards = backend()
    .from('member_cards')
    .select('id, name, username, avatar_path')
    .order('name')
    .limit(40);
  const found = rows(await (text ? cards.or(containsFilter(['name', 'username'], text)) : cards));
  return found.filter((card) => matches(card, text));
}
