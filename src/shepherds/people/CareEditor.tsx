import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Chips, PartSwitch } from '#/core/Choice';
import { addDays, dayKey, firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { BottomSheet } from '#/core/sheets';
import { themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { useArea } from '#/shepherds/area';
import { Btn } from '#/shepherds/kit/Btn';
import { LeaderField } from '#/shepherds/kit/leaders';
import { Problem } from '#/shepherds/kit/Problem';
import { addCare } from '#/shepherds/people/data';
import { CARE_KIND, type CareKind, isConfidential, type PersonRow } from '#/shepherds/people/person';

const KINDS = (Object.keys(CARE_KIND) as CareKind[]).map((key) => ({ key, ...CARE_KIND[key] }));
const STATES = [
  { key: 'done', label: 'Done', icon: 'checkmark-circle' },
  { key: 'open', label: 'Still to do', icon: 'time' },
] as const;

interface Props {
  person: PersonRow;
  onClose(): void;
  /** Also when it was closed before the answer came. */
  onSaved(): void;
}

interface Draft {
  kind: CareKind;
  note: string;
  status: 'open' | 'done';
  due: string | null;
  who: string | null;
}
const EMPTY: Draft = { kind: 'call', note: '', status: 'done', due: null, who: null };

/** Writes down what was done for somebody, or what is to be done. */
export function CareEditor({ person, onClose, onSaved }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { me } = useArea();
  const [{ kind, note, status, due, who }, setDraft, sending] = useEntered(`care ${person.id}`, EMPTY);
  const change = (part: Partial<Draft>) => setDraft((before) => ({ ...before, ...part }));
  const today = dayKey();
  const close = useClosing(onClose);
  const save = useAction(async () => {
    await sending(() =>
      addCare({
        person_id: person.id,
        kind,
        note: note.trim() || null,
        status,
        due_on: status === 'open' ? due : null,
        assigned_to: who,
      }),
    );
    onSaved();
    close();
  });
  return (
    <BottomSheet
      title={`Care for ${firstName(person.full_name)}`}
      onClose={onClose}
      foot={
        <>
          <Problem text={save.error} />
          <Btn icon="checkmark" title="Save" busy={save.busy} onPress={() => void save.go()} />
        </>
      }
    >
      <Chips
        label="Kind of care"
        items={KINDS}
        value={kind}
        onPick={(next) => next && change({ kind: next })}
      />
      {isConfidential(kind) && (
        <View style={styles.lock}>
          <Icon name="lock-closed" size={18} color={colors.danger} />
          <Text style={styles.lockText}>
            Confidential: only senior leadership and you can ever read this note.
          </Text>
        </View>
      )}
      <Field
        label="What happened / what is needed"
        placeholder={kind === 'call' ? 'e.g. Called, she will come on Thursday' : ''}
        multiline
        maxLength={LENGTHS.sc_care.note}
        value={note}
        onChangeText={(text) => change({ note: text })}
      />
      <PartSwitch items={STATES} value={status} onPick={(next) => change({ status: next })} />
      {status === 'open' && (
        <>
          <Chips
            label="Due"
            items={[
              { key: addDays(today, 1), label: 'Tomorrow' },
              { key: addDays(today, 3), label: 'In 3 days' },
              { key: addDays(today, 7), label: 'Next week' },
            ]}
            value={due}
            onPick={(next) => change({ due: next })}
          />
          <Answer>
            <LeaderField
              label="Who will do it"
              title="Who will do it?"
              value={who}
              onChange={(next) => change({ who: next })}
            />
          </Answer>
          {isConfidential(kind) && who !== null && who !== me && (
            <Text style={ui.mute}>
              Only senior leadership will find this task in the app. Tell anybody else yourself.
            </Text>
          )}
        </>
      )}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  lock: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    padding: 12,
    borderRadius: 14,
    backgroundColor: 'rgba(192,57,43,0.12)',
  },
  lockText: { flex: 1, color: colors.danger, fontSize: 14, lineHeight: 20, fontWeight: '600' },
}));
