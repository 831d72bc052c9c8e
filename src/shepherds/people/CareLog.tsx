import { useState } from 'react';
import { ActivityIndicator, Text, View } from 'react-native';
import { type Outcome, useAction } from '#/core/async';
import { dotted, firstName } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Around, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { changeRows, useRows } from '#/core/rows';
import { themed, useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { Btn } from '#/shepherds/kit/Btn';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { deleteCare, markCare, peopleChanged, readCare } from '#/shepherds/people/data';
import { type Care, careOf } from '#/shepherds/people/person';

const careKey = (person: string) => ['sc', 'people', 'care', person] as const;

/** What was done for a person, and what is still to do. It is never kept on the phone. */
export function CareLog({ person, outcome }: { person: string; outcome: Outcome }) {
  const ui = useUi();
  const { rights } = useArea();
  const { data: notes, error, reload } = useRows(careKey(person), () => readCare(person));
  const [asking, setAsking] = useState<string | null>(null);
  if (!notes) return error ? <Problem text={error} onRetry={reload} /> : <SkeletonRows count={2} />;
  return (
    <>
      {notes.length === 0 && (
        <Text style={ui.mute}>
          Nothing recorded yet. Log each call, visit or prayer so the care is never forgotten.
        </Text>
      )}
      {notes.map((note) => (
        <Row
          key={note.id}
          note={note}
          asks={asking === note.id}
          outcome={outcome}
          onAsk={rights.isTop ? (yes) => setAsking(yes ? note.id : null) : undefined}
        />
      ))}
      <Problem text={outcome.error} />
    </>
  );
}

interface RowProps {
  note: Care;
  asks: boolean;
  outcome: Outcome;
  onAsk?(yes: boolean): void;
}

function Row({ note, asks, outcome, onAsk }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { nameOf } = useArea();
  const { label, icon } = careOf(note.kind);
  const done = note.status === 'done';
  /** Shows the note as it is stored now, or not at all, before the log is read again. */
  const show = (now: Care[]) => {
    changeRows<Care[]>(careKey(note.person_id), (notes) =>
      notes.flatMap((each) => (each.id === note.id ? now : each)),
    );
    peopleChanged();
  };
  const mark = useAction(async () => {
    const status = done ? 'open' : 'done';
    await markCare(note.id, status);
    show([{ ...note, status }]);
  }, outcome);
  const remove = useAction(async () => {
    await deleteCare(note.id);
    show([]);
  }, outcome);
  const forWhom = nameOf(note.assigned_to);
  const facts = [
    nameOf(note.created_by) ?? 'Leader',
    phoneDate(note.created_at),
    !done && note.due_on && `due ${phoneDate(note.due_on)}`,
    forWhom && `for ${firstName(forWhom)}`,
  ].filter(Boolean);
  return (
    <Around
      onLongPress={onAsk && (() => onAsk(true))}
      delayLongPress={700}
      style={[styles.row, done && styles.done]}
    >
      <View style={[styles.tile, note.confidential && styles.secret]}>
        <Icon name={icon} size={17} color={note.confidential ? colors.danger : colors.primary} />
      </View>
      <View style={styles.words}>
        <Text style={ui.strong}>
          {label}
          {note.confidential && '\u00a0· confidential'}
        </Text>
        {note.note && <Text style={ui.body}>{note.note}</Text>}
        <Text style={ui.mute}>{dotted(...facts)}</Text>
        {asks && (
          <View style={styles.ask}>
            <Text style={[ui.error, styles.words]}>Delete this note?</Text>
            <Btn small kind="ghost" title="No" onPress={() => onAsk?.(false)} />
            <Btn small kind="danger" title="Delete" busy={remove.busy} onPress={() => void remove.go()} />
          </View>
        )}
      </View>
      <Press
        aria-label={done ? 'Mark not done' : 'Mark done'}
        aria-busy={mark.busy}
        onPress={() => void mark.go()}
        style={styles.mark}
      >
        {mark.busy ? (
          <ActivityIndicator color={colors.mute} />
        ) : (
          <Icon
            name={done ? 'checkmark-circle' : 'ellipse-outline'}
            size={26}
            color={done ? colors.success : colors.mute}
          />
        )}
      </Press>
    </Around>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'flex-start', gap: 12 },
  done: { opacity: 0.65 },
  tile: {
    width: 36,
    height: 36,
    marginTop: 3,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: colors.raised,
  },
  secret: { backgroundColor: 'rgba(192,57,43,0.14)' },
  words: { flex: 1, minWidth: 0, gap: 2 },
  ask: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginTop: 6 },
  mark: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
}));
