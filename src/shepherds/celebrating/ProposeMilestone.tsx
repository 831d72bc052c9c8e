import { useState } from 'react';
import { Text } from 'react-native';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { Field, useUi } from '#/core/kit';
import { useClosing } from '#/core/navigation';
import { BottomSheet } from '#/core/sheets';
import { Spoken } from '#/platform/errors';
import { MILESTONES, type MilestoneKind } from '#/shepherds/celebrating/celebrated';
import { propose } from '#/shepherds/celebrating/data';
import { digits } from '#/shepherds/format';
import { Btn } from '#/shepherds/kit/Btn';
import { Chip } from '#/shepherds/kit/Chip';
import { Problem } from '#/shepherds/kit/Problem';

const KINDS = (Object.keys(MILESTONES) as MilestoneKind[]).map((key) => ({ key, ...MILESTONES[key] }));

/** A leader tells of something to celebrate; senior leadership shows it to the church. */
export function ProposeMilestone({ onClose }: { onClose(): void }) {
  const ui = useUi();
  const [kind, setKind] = useState<MilestoneKind>('milestone');
  const [title, setTitle] = useState('');
  const [body, setBody] = useState('');
  const [figure, setFigure] = useState('');
  const [consent, setConsent] = useState(false);
  const close = useClosing(onClose);
  const send = useAction(async () => {
    if (!title.trim()) throw new Spoken('Give it a title.');
    await propose({
      kind,
      title: title.trim(),
      body: body.trim() || null,
      figure: figure ? Number(figure) : null,
      consent,
    });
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
      <Chips label="Kind" items={KINDS} value={kind} onPick={(next) => next && setKind(next)} />
      <Field
        label="Title"
        placeholder="e.g. Kikoni OC launched a new OC"
        maxLength={300}
        value={title}
        onChangeText={setTitle}
      />
      <Field
        label="A few words (optional)"
        multiline
        maxLength={10_000}
        value={body}
        onChangeText={setBody}
      />
      <Field
        label="Number to celebrate (optional)"
        placeholder="e.g. 34 baptized"
        inputMode="numeric"
        value={figure}
        onChangeText={(text) => setFigure(digits(text))}
      />
      {kind === 'testimony' && (
        <Chip
          text={consent ? 'The person agreed to share it' : 'Tap when the person has agreed to share it'}
          icon={consent ? 'checkmark-circle' : 'ellipse-outline'}
          on={consent}
          onPress={() => setConsent(!consent)}
        />
      )}
    </BottomSheet>
  );
}
