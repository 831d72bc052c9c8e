import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { changesIn } from '#/core/changes';
import { dayKey } from '#/core/format';
import { Form } from '#/core/Held';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { useStanding } from '#/core/standing';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { useArea } from '#/shepherds/area';
import { areaChanged } from '#/shepherds/data';
import { digits } from '#/shepherds/format';
import { KIND_ORDER, KINDS, type Kind } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { ConfirmInPlace } from '#/shepherds/kit/ConfirmInPlace';
import { DateStepper } from '#/shepherds/kit/DateStepper';
import { Label } from '#/shepherds/kit/Label';
import { LeaderField } from '#/shepherds/kit/leaders';
import { Problem } from '#/shepherds/kit/Problem';
import { UnitChoice } from '#/shepherds/kit/UnitChoice';
import { oversees } from '#/shepherds/roles';
import type { Unit } from '#/shepherds/types';
import { addUnit, changeUnit, deleteUnit } from '#/shepherds/units/data';
import { PinBox } from '#/shepherds/units/PinBox';
import { draftOf, type UnitDraft, unitRow } from '#/shepherds/units/unit';

const KIND_CHIPS = KIND_ORDER.map((key) => ({ key, label: KINDS[key].label, icon: KINDS[key].icon }));
const EXAMPLES: Partial<Record<Kind, string>> = {
  service: 'e.g. Sunday Service',
  embral: 'e.g. Makerere University',
};
const SHEPHERDS: Partial<Record<Kind, string>> = {
  department: 'Department head',
  service: 'Service coordinator',
};

interface Props {
  /** Without one a new unit is added. */
  unit?: Unit;
  kind?: Kind;
}

export function UnitEditor({ unit, kind: given = 'oc' }: Props) {
  const ui = useUi();
  const { units, rights, close } = useArea();
  const { role } = useStanding();
  const [typed, setTyped, sending] = useEntered<Partial<UnitDraft>>(`unit ${unit?.id ?? given}`, {});
  const stored = draftOf(unit, given);
  const draft = { ...stored, ...typed };
  const change = (more: typeof typed) => setTyped((before) => ({ ...before, ...more }));
  const { kind, launched_on } = draft;
  const namesLeaders = oversees(kind, role, rights.isTop);
  const parents = kind === 'oc' ? units.filter((each) => each.kind === 'oc' && each.id !== unit?.id) : [];
  const sent = useRef<ReturnType<typeof unitRow>>(undefined);
  const closeWhenDone = useClosing(close);
  // What is refused may have been deleted by somebody else meanwhile.
  const settle = async (storing: Promise<unknown>) => {
    await storing.finally(areaChanged);
    closeWhenDone('editUnit');
  };
  const save = useAction(async () => {
    if (!draft.name.trim()) throw new Spoken('Give the unit a name.');
    const row = unitRow(draft);
    const change = changesIn(unitRow(stored), row, sent.current);
    sent.current = row;
    await settle(sending(() => (unit ? changeUnit(unit.id, change) : addUnit(row))));
  });
  return (
    <BottomSheet
      title={unit ? 'Edit unit' : 'New ministry unit'}
      onClose={() => close('editUnit')}
      foot={
        <>
          <Problem text={save.error} />
          <Btn
            icon="checkmark"
            title={unit ? 'Save changes' : 'Add unit'}
            busy={save.busy}
            onPress={() => void save.go()}
          />
        </>
      }
    >
      {!unit && (
        <>
          <Label>Kind</Label>
          <Chips
            label="Kind"
            items={KIND_CHIPS}
            value={kind}
            onPick={(next) => {
              if (!next) return;
              // Whom the member may not name there isn't sent along.
              const leaders = { shepherd_id: null, assistant_id: null, supervisor_id: null };
              change({ kind: next, ...(oversees(next, role, rights.isTop) ? null : leaders) });
            }}
          />
        </>
      )}
      <Field
        label="Name"
        placeholder={EXAMPLES[kind] ?? 'e.g. Baraka Hall OC'}
        maxLength={LENGTHS.sc_units.name}
        value={draft.name}
        onChangeText={(name) => change({ name })}
      />
      <Field
        label={kind === 'embral' ? 'Campus / institution' : 'Area or district'}
        maxLength={LENGTHS.sc_units.area}
        value={draft.area ?? ''}
        onChangeText={(area) => change({ area })}
      />
      <Field
        label="Venue"
        maxLength={LENGTHS.sc_units.venue}
        value={draft.venue ?? ''}
        onChangeText={(venue) => change({ venue })}
      />
      <Field
        label="When it meets"
        placeholder="e.g. Thursdays 7 PM, weekly"
        maxLength={LENGTHS.sc_units.meets}
        value={draft.meets ?? ''}
        onChangeText={(meets) => change({ meets })}
      />
      <Field
        label="Report due within (days after the activity)"
        inputMode="numeric"
        value={draft.days}
        onChangeText={(text) => change({ days: digits(text, 2) })}
      />
      {launched_on ? (
        <View style={styles.launch}>
          <DateStepper
            label="Launched on"
            value={launched_on}
            max={dayKey()}
            onChange={(day) => change({ launched_on: day })}
          />
          <Btn
            small
            kind="ghost"
            title="Clear"
            style={styles.left}
            onPress={() => change({ launched_on: null })}
          />
        </View>
      ) : (
        <Btn
          small
          kind="ghost"
          icon="calendar"
          title="Add the launch date"
          style={styles.left}
          onPress={() => change({ launched_on: dayKey() })}
        />
      )}
      {namesLeaders ? (
        <>
          <LeaderField
            label={SHEPHERDS[kind] ?? 'Shepherd'}
            value={draft.shepherd_id}
            onChange={(shepherd_id) => change({ shepherd_id })}
          />
          <LeaderField
            label="Assistant"
            value={draft.assistant_id}
            onChange={(assistant_id) => change({ assistant_id })}
          />
          <LeaderField
            label="Supervisor (approves the reports)"
            value={draft.supervisor_id}
            onChange={(supervisor_id) => change({ supervisor_id })}
          />
        </>
      ) : (
        <Text style={ui.mute}>Its leaders are named by those who oversee this kind of ministry.</Text>
      )}
      {parents.length > 0 && (
        <>
          <Label>Multiplied from (parent OC)</Label>
          <UnitChoice
            label="Multiplied from"
            none="None"
            units={parents}
            value={draft.parent_id}
            onPick={(parent_id) => change({ parent_id })}
          />
        </>
      )}
      {unit && (
        <>
          <Form>
            <PinBox unit={unit} />
          </Form>
          <Chip
            text={draft.active ? 'Active' : 'Inactive (no longer meets)'}
            icon={draft.active ? 'checkmark-circle' : 'pause-circle'}
            on={draft.active}
            onPress={() => change({ active: !draft.active })}
          />
        </>
      )}
      {unit && rights.isTop && (
        <ConfirmInPlace
          title="Delete this unit"
          question={`Delete ${draft.name} and all its reports, people and care notes? This cannot be undone. To keep its history, mark it Inactive instead.`}
          run={() => settle(deleteUnit(unit.id))}
        />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  launch: { gap: 10 },
  left: { alignSelf: 'flex-start' },
});
