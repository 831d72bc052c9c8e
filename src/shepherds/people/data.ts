import { backend, done, everyRow, rowOrNull, rows } from '#/core/backend';
import { changesIn } from '#/core/changes';
import type { Database } from '#/core/database';
import { addOnce, addRow } from '#/core/once';
import { changeRows, refreshRows } from '#/core/rows';
import { changed } from '#/shepherds/data';
import {
  type Care,
  type Counted,
  groupOf,
  OtherNote,
  type Person,
  type PersonDraft,
  type PersonRow,
  rowOf,
  type Similar,
  type Wanted,
} from '#/shepherds/people/person';

/** Everything about people was read under a key that begins with this. */
export const peopleChanged = (): void => refreshRows(['sc', 'people']);

/** So many people are read at once. */
export const PAGE = 500;

const listPeople = async (args: Database['public']['Functions']['sc_list_people']['Args']) =>
  rows(await backend().rpc('sc_list_people', args)) as unknown as { counts: Counted[]; people: Person[] };

/** Those who were changed last, and how many there are of each standing, whatever is wanted. */
export function readPeople(wanted: Wanted = { group: 'all', unit: null, search: '' }, pages = 1) {
  const { statuses, categories } = groupOf(wanted.group);
  return listPeople({
    p_statuses: statuses ? [...statuses] : null,
    p_categories: categories ? [...categories] : null,
    p_unit: wanted.unit,
    p_search: wanted.search.trim(),
    p_most: pages * PAGE,
  });
}

export interface Follow {
  needs_follow_up: number;
  mine: number;
}
export const readFollowUps = async (): Promise<Follow> =>
  rows(await backend().rpc('sc_follow_ups')) as unknown as Follow;

const ofUnit = (unit: string) => ['sc', 'people', 'of', unit] as const;

/** The people of one unit who can come to it. */
export const peopleOf = (unit: string) => ({
  key: ofUnit(unit),
  read: () =>
    everyRow((from, to) =>
      backend()
        .from('sc_people')
        .select('id, full_name, category, status')
        .eq('unit_id', unit)
        .neq('status', 'moved')
        .order('full_name')
        .order('id')
        .range(from, to),
    ),
});
export type Comer = Pick<PersonRow, 'id' | 'full_name' | 'category' | 'status'>;

/** Shows somebody on the list of their unit before it is read again. */
export const showComer = ({ id, full_name, category, status, unit_id }: PersonRow): void =>
  void changeRows<Comer[]>(ofUnit(unit_id), (people) =>
    [...people.filter((each) => each.id !== id), { id, full_name, category, status }].sort((a, b) =>
      a.full_name.localeCompare(b.full_name),
    ),
  );

/** Who may be registered already. A check that fails holds nobody up. */
export async function similarPeople(name: string, phone: string | null): Promise<Similar[]> {
  const { data } = await backend().rpc('sc_similar_people', { p_name: name, p_phone: phone || null });
  return data ?? [];
}

export const addPerson = (row: PersonDraft): Promise<PersonRow> => addRow('sc_people', row);

export const changePerson = async (
  id: string,
  change: Partial<PersonDraft> | Pick<PersonRow, 'assigned_to'>,
): Promise<PersonRow> =>
  changed(await backend().from('sc_people').update(change).eq('id', id).select('*').maybeSingle());

/**
 * Stores what the editor has changed of a person, but no note over words that its writer hasn't seen. `sent` is what it
 * has sent before, if no answer came.
 */
export async function editPerson(
  person: PersonRow,
  draft: PersonDraft,
  sent = rowOf(person),
  again = true,
): Promise<PersonRow> {
  const change = changesIn(rowOf(person), draft, sent);
  if (!Object.keys(change).length) return person;
  if (change.note === undefined) return changePerson(person.id, change);
  const people = backend().from('sc_people');
  const there = changed(await people.select('note, updated_at').eq('id', person.id).maybeSingle());
  if (there.note && ![person.note, sent.note].includes(there.note) && !change.note?.includes(there.note))
    throw new OtherNote(there.note);
  const answer = await people
    .update(change)
    .match({ id: person.id, updated_at: there.updated_at })
    .select('*')
    .maybeSingle();
  // Nothing was found, so somebody else has changed the person since the line above.
  return again && !rowOrNull(answer) ? editPerson(person, draft, sent, false) : changed(answer);
}

export const deletePerson = async (id: string): Promise<void> =>
  done(await backend().from('sc_people').delete().eq('id', id));

/** What was done for a person, and what is still to do. */
export const readCare = (person: string): Promise<Care[]> =>
  everyRow((from, to) =>
    backend()
      .from('sc_care')
      .select('*')
      .eq('person_id', person)
      .order('created_at', { ascending: false })
      .order('id')
      .range(from, to),
  );

export interface Task {
  care: Care;
  person: Person;
}

const MOST_TASKS = 50;

/** What the member has still to do for people, the most urgent first. */
export async function readMyTasks(me: string): Promise<Task[]> {
  const open = rows(
    await backend()
      .from('sc_care')
      .select('*')
      .eq('assigned_to', me)
      .eq('status', 'open')
      .order('due_on')
      .order('created_at')
      .limit(MOST_TASKS),
  );
  const ids = [...new Set(open.map(({ person_id }) => person_id))];
  if (!ids.length) return [];
  const { people } = await listPeople({ p_ids: ids });
  return open.flatMap((care) => {
    const person = people.find(({ id }) => id === care.person_id);
    return person ? [{ care, person }] : [];
  });
}

export type CareDraft = Pick<Care, 'person_id' | 'kind' | 'note' | 'status' | 'due_on' | 'assigned_to'>;
export async function addCare(row: CareDraft): Promise<void> {
  await addOnce('sc_care', row);
}

export const markCare = async (id: string, status: 'open' | 'done'): Promise<void> =>
  void changed(await backend().from('sc_care').update({ status }).eq('id', id).select('id').maybeSingle());

export const deleteCare = async (id: string): Promise<void> =>
  done(await backend().from('sc_care').delete().eq('id', id));
