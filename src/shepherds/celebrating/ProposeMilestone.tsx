import { Text } from 'react-native';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { MILESTONES, type MilestoneKind } from '#/shepherds/celebrating/celebrated';
import { propose } from '#/shepherds/celebrating/data';
import { digits } from '#/shepherds/format';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { Problem } from '#/shepherds/kit/Problem';

const KINDS = (Object.keys(MILESTONES) as MilestoneKind[]).map((key) => ({ key, ...MILESTONES[key] }));

const EMPTY = { kind: 'milestone' as MilestoneKind, title: '', body: '', figure: '', consent: false };

/** A leader tells of something to celebrate; senior leadership shows it to the church. */
export function ProposeMilestone({ onClose }: { onClose(): void }) {
  const ui = useUi();
  const [draft, setDraft, sending] = useEntered('milestone', EMPTY);
  const { kind, title, body, figure, consent } = draft;
  const change = (part: Partial<typeof EMPTY>) => setDraft((before) => ({ ...before, ...part }));
  const close = useClosing(onClose);
  const send = useAction(async () => {
    if (!title.trim()) throw new Spoken('Give it a title.');
    await sending(() =>
      propose({
        kind,
        title: title.trim(),
        body: body.trim() || null,
        figure: figure ? Number(figure) : null,
        consent,
      }),
    );
    close();
  });
  return (
    <BottomSheet
      title="Share a milestone"
      onClose={onClose}
      foot={
        <>
          <Problem text={send.error} />
          <Btn icon="paper-plane" title="Send for approval" busy={send.busy} onPress={() => void send.go()} />
        </>
      }
    >
      <Text style={ui.body}>
        Senior leadership approves it before the church sees it. Never include private details.
      </Text>
      <Chips label="Kind" items={KINDS} value={kind} onPick={(next) => next && change({ kind: next })} />
      <Field
        label="Title"
        placeholder="e.g. Kikoni OC launched a new OC"
        maxLength={LENGTHS.sc_milestones.title}
        value={title}
        onChangeText={(text) => change({ title: text })}
      />
      <Field
        label="A few words (optional)"
        multiline
        maxLength={LENGTHS.sc_milestones.body}
        value={body}
        onChangeText={(text) => change({ body: text })}
      />
      <Field
        label="Number to celebrate (optional)"
        placeholder="e.g. 34 baptized"
        inputMode="numeric"
        value={figure}
        onChangeText={(text) => change({ figure: digits(text) })}
      />
      {kind === 'testimony' && (
        <Chip
          text={consent ? 'The person agreed to share it' : 'Tap when the person has agreed to share it'}
          icon={consent ? 'checkmark-circle' : 'ellipse-outline'}
          on={consent}
          onPress={() => change({ consent: !consent })}
        />
      )}
    </BottomSheet>
  );
}
