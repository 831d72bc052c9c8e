import { useRef, useState } from 'react';
import { type Outcome, useFailing } from '#/core/async';
import { changePerson, peopleChanged } from '#/shepherds/people/data';
import type { Person, PersonRow } from '#/shepherds/people/person';

type Field = 'status' | 'assigned_to';
type Change = Partial<Pick<Person, Field>>;

/** A person whom a tap changes. Each change shows at once and is sent after the one before; a refused one is undone. */
export function usePerson(given: Person, outcome: Outcome) {
  const [stored, setStored] = useState(given);
  const [waiting, setWaiting] = useState<Change[]>([]);
  const turn = useRef(Promise.resolve());
  const newest = useRef<Partial<Record<Field, Change>>>({});
  const fail = useFailing(outcome.fail);

  /** Takes an answer of the backend, unless a newer one came first. */
  function show(saved: PersonRow): void {
    setStored((before) => (saved.updated_at > before.updated_at ? { ...before, ...saved } : before));
    peopleChanged();
  }

  function change<Key extends Field>(field: Key, value: Person[Key]): void {
    const mine: Change = { [field]: value };
    newest.current[field] = mine;
    outcome.clear();
    setWaiting((all) => [...all, mine]);
    turn.current = turn.current.then(async () => {
      try {
        show(await changePerson(given.id, mine));
      } catch (error) {
        // Of one that was corrected meanwhile, only the correction counts.
        if (newest.current[field] === mine) fail(error);
      }
      setWaiting((all) => all.filter((each) => each !== mine));
    });
  }

  const person: Person = Object.assign({}, stored, ...waiting);
  return { person, change, show };
}
