import { StyleSheet, Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { dayKey } from '#/core/format';
import { Field, useUi } from '#/core/kit';
import { niceDate } from '#/shepherds/format';
import { activitiesOf, kindOf } from '#/shepherds/kinds';
import { DateStepper } from '#/shepherds/kit/DateStepper';
import { Label } from '#/shepherds/kit/Label';
import { type Draft, typeOf } from '#/shepherds/report/draft';
import type { Unit } from '#/shepherds/types';

interface Props {
  draft: Draft;
  unit?: Unit;
  units: Unit[];
  onChange(more: Partial<Draft>): void;
  onUnit(id: string): void;
}

/** What the report is about. A stored report keeps its unit, activity and day: they name it. */
export function Subject({ draft, unit, units, onChange, onUnit }: Props) {
  const ui = useUi();
  const isNew = draft.report === null;
  const activities = Object.entries(activitiesOf(unit?.kind ?? '')).map(([key, label]) => ({ key, label }));
  return (
    <>
      <Label>Ministry unit</Label>
      {units.length ? (
        <Chips
          row
          label="Ministry unit"
          items={units.map(({ id, name, kind }) => ({ key: id, label: name, icon: kindOf(kind).icon }))}
          value={draft.unit}
          onPick={(id) => isNew && id && onUnit(id)}
        />
      ) : (
        <Text style={ui.body}>
          You have no ministry units yet. Ask your coordinator to add yours under Units.
        </Text>
      )}
      <Label>What is this report about?</Label>
      <Chips
        label="What is this report about?"
        items={activities}
        value={typeOf(draft, unit)}
        onPick={(type) => isNew && onChange({ type })}
      />
      {isNew ? (
        <DateStepper
          label="Date it actually happened"
          value={draft.date}
          max={dayKey()}
          onChange={(date) => onChange({ date })}
        />
      ) : (
        <Text style={ui.strong}>{niceDate(draft.date)}</Text>
      )}
      <Text style={ui.mute}>
        Use the real date of the activity, even if you report later. Planned activities are not reported until
        they happen.
      </Text>
      <View style={styles.times}>
        <View style={styles.grow}>
          <Field
            label="Started"
            placeholder="e.g. 7:00 PM"
            value={draft.start}
            onChangeText={(start) => onChange({ start })}
          />
        </View>
        <View style={styles.grow}>
          <Field
            label="Ended"
            placeholder="e.g. 9:00 PM"
            value={draft.end}
            onChangeText={(end) => onChange({ end })}
          />
        </View>
      </View>
    </>
  );
}

const styles = StyleSheet.create({
  grow: { flex: 1 },
  times: { flexDirection: 'row', gap: 12 },
});
