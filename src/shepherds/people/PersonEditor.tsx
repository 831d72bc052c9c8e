import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useAction } from '#/core/async';
import { Chips, Tick } from '#/core/Choice';
import { CHURCH } from '#/core/church';
import { Field } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { Label } from '#/shepherds/kit/Label';
import { Problem } from '#/shepherds/kit/Problem';
import { UnitChoice } from '#/shepherds/kit/UnitChoice';
import { addPerson, editPerson, similarPeople } from '#/shepherds/people/data';
import {
  alreadyHere,
  CATEGORY,
  faultOf,
  newPerson,
  OtherNote,
  type PersonDraft,
  type PersonRow,
  rowOf,
  STATUSES,
} from '#/shepherds/people/person';
import type { Unit } from '#/shepherds/types';

const CATEGORIES = Object.entries(CATEGORY).map(([key, label]) => ({ key, label }));
const GENDERS = [
  { key: 'male', label: 'Male' },
  { key: 'female', label: 'Female' },
];

interface Props {
  /** Where a new person can be added; the first one is chosen. */
  units: Unit[];
  /** Without one a new person is added. */
  person?: PersonRow;
  onClose(): void;
  /** Also when it was closed before the answer came. */
  onSaved(person: PersonRow): void;
}

/** Adds somebody to the people of a unit, or changes what is known of them. */
export function PersonEditor({ units, person, onClose, onSaved }: Props) {
  const [fresh] = useState<PersonDraft>(person ?? newPerson(units[0]!.id));
  /**
   * What was not touched follows the stored person, of whom a newer row may come meanwhile. `read` is the stored note,
   * as far as the leader knows.
   */
  const [{ typed, read }, enter, sending] = useEntered(`person ${person?.id ?? 'new'}`, {
    typed: {} as Partial<PersonDraft>,
    read: person?.note ?? null,
  });
  const draft: PersonDraft = { ...(person ?? fresh), ...typed };
  const [warned, setWarned] = useState(false);
  const change = (more: typeof typed) =>
    enter((before) => ({ ...before, typed: { ...before.typed, ...more } }));
  const close = useClosing(onClose);
  const done = (saved: PersonRow) => {
    onSaved(saved);
    close();
  };

  const sent = useRef<PersonDraft>(undefined);
  const store = async () => {
    const fault = faultOf(draft);
    if (fault) throw new Spoken(fault);
    if (!person && !warned) {
      const found = await similarPeople(draft.full_name, draft.phone).catch(() => []);
      if (found.length) {
        setWarned(true);
        throw new Spoken(alreadyHere(found));
      }
    }
    const row = rowOf(draft);
    if (!person) return done(await addPerson(row));
    const before = sent.current;
    sent.current = row;
    const saved = await editPerson({ ...person, note: read }, row, before).catch((error) => {
      if (error instanceof OtherNote) {
        const note = [error.note, row.note].filter(Boolean).join('\n');
        enter({ typed: { ...typed, note }, read: error.note });
      }
      throw error;
    });
    done(saved);
  };
  const save = useAction(() => sending(store));
  return (
    <BottomSheet
      title={person ? 'Edit person' : 'Add a person'}
      onClose={onClose}
      foot={
        <>
          <Problem text={save.error} />
          <Btn
            icon="checkmark"
            title={person ? 'Save' : 'Add person'}
            busy={save.busy}
            onPress={() => void save.go()}
          />
        </>
      }
    >
      {!person && units.length > 1 && (
        <>
          <Label>Ministry unit</Label>
          <UnitChoice
            label="Ministry unit"
            units={units}
            value={draft.unit_id}
            onPick={(id) => id && change({ unit_id: id })}
          />
        </>
      )}
      <Field
        label="Full name"
        maxLength={LENGTHS.sc_people.full_name}
        value={draft.full_name}
        onChangeText={(full_name) => change({ full_name })}
      />
      <Label>Who they are</Label>
      <Chips
        label="Who they are"
        items={CATEGORIES}
        value={draft.category}
        onPick={(category) => category && change({ category })}
      />
      <Chips
        clearable
        label="Gender"
        items={GENDERS}
        value={draft.gender}
        onPick={(gender) => change({ gender })}
      />
      <Field
        label="Phone (only with their permission)"
        inputMode="tel"
        placeholder={CHURCH.phoneStart}
        maxLength={LENGTHS.sc_people.phone}
        value={draft.phone ?? ''}
        onChangeText={(text) => change({ phone: text.replace(/[^0-9+ ]/g, '') })}
      />
      <Tick
        label="They agreed that the church may keep their contact to follow up with them. Without this, no number is saved."
        on={draft.consent}
        onChange={(consent) => change({ consent })}
      />
      <Label>Status</Label>
      <Chips
        label="Status"
        items={STATUSES}
        value={draft.status}
        onPick={(status) => status && change({ status })}
      />
      <View style={styles.pair}>
        <Chip
          text="Baptized"
          icon={draft.baptized ? 'checkmark-circle' : 'water-outline'}
          on={draft.baptized}
          onPress={() => change({ baptized: !draft.baptized })}
        />
        <Chip
          text="Finished Foundation School"
          icon={draft.foundation_done ? 'checkmark-circle' : 'school-outline'}
          on={draft.foundation_done}
          onPress={() => change({ foundation_done: !draft.foundation_done })}
        />
      </View>
      <Field
        label="Short note (optional, not confidential)"
        placeholder="e.g. Second year, lives in Kikoni"
        maxLength={LENGTHS.sc_people.note}
        value={draft.note ?? ''}
        onChangeText={(note) => change({ note })}
      />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
});
