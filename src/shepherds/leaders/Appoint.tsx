import { useRef } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { useEntered } from '#/core/typed';
import { areaChanged } from '#/shepherds/data';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { Label } from '#/shepherds/kit/Label';
import { LeaderField } from '#/shepherds/kit/leaders';
import { Problem } from '#/shepherds/kit/Problem';
import { appoint } from '#/shepherds/leaders/data';
import type { Appointment } from '#/shepherds/leaders/directory';
import { ROLES, roleTitle } from '#/shepherds/roles';

const ROLE_CHIPS = Object.entries(ROLES).map(([key, label]) => ({ key, label }));

interface Props {
  leader: Appointment;
  /** The leader was appointed before. */
  listed: boolean;
  onClose(): void;
}

/** Appoints a leader, or changes what they lead. */
export function Appoint({ leader, listed, onClose }: Props) {
  const ui = useUi();
  const [typed, setTyped, sending] = useEntered<Partial<Appointment>>(`leader ${leader.user_id}`, {});
  const draft = { ...leader, ...typed };
  const change = (more: typeof typed) => setTyped((before) => ({ ...before, ...more }));
  const close = useClosing(onClose);
  const sent = useRef<Appointment>(undefined);
  const save = useAction(async () => {
    const before = sent.current;
    sent.current = draft;
    await sending(() => appoint(draft, listed ? leader : undefined, before)).finally(areaChanged);
    close();
  });
  return (
    <BottomSheet
      title={listed ? 'Leader' : 'Appoint a leader'}
      onClose={onClose}
      foot={
        <>
          <Problem text={save.error} />
          <Btn icon="checkmark" title="Save" busy={save.busy} onPress={() => void save.go()} />
        </>
      }
    >
      <View style={styles.head}>
        <Avatar path={leader.avatar_path} name={leader.name} size={54} />
        <Text style={[ui.strong, styles.name]}>{leader.name}</Text>
      </View>
      <Label>Role</Label>
      <Chips label="Role" items={ROLE_CHIPS} value={draft.role} onPick={(role) => role && change({ role })} />
      <Field
        label="Title shown (optional)"
        placeholder={roleTitle(draft.role)}
        maxLength={LENGTHS.sc_staff.title}
        value={draft.title ?? ''}
        onChangeText={(title) => change({ title })}
      />
      <Field
        label="Ministry / assignment"
        placeholder="e.g. Kikoni OCs, Worship, Makerere"
        maxLength={LENGTHS.sc_staff.ministry}
        value={draft.ministry ?? ''}
        onChangeText={(ministry) => change({ ministry })}
      />
      <LeaderField
        label="Reports to (supervisor)"
        title="Who do they report to?"
        value={draft.supervisor_id}
        name={leader.supervisor_name}
        onChange={(supervisor_id) => change({ supervisor_id })}
      />
      {listed && (
        <Chip
          text={draft.active ? 'Active leader' : 'Stood down'}
          icon={draft.active ? 'checkmark-circle' : 'pause-circle'}
          on={draft.active}
          onPress={() => change({ active: !draft.active })}
        />
      )}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  head: { flexDirection: 'row', alignItems: 'center', gap: 14 },
  name: { flex: 1 },
});
