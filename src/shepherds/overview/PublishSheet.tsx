import { useState } from 'react';
import { Text } from 'react-native';
import { useAction } from '#/core/async';
import { Heard } from '#/core/Heard';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { BottomSheet } from '#/core/sheets';
import { useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Btn } from '#/shepherds/kit/Btn';
import { Problem } from '#/shepherds/kit/Problem';
import { publish } from '#/shepherds/overview/data';
import { type Days, type PeriodKey, periodFrom, periodLabel, periodRange } from '#/shepherds/periods';

interface Props {
  period: PeriodKey;
  custom: Days;
  onClose(): void;
}

/** Shares the figures of the whole church with every member. */
export function PublishSheet({ period, custom, onClose }: Props) {
  const ui = useUi();
  const { colors } = useTheme();
  const [days] = useState(() => periodRange(period, custom)!);
  const [title, setTitle, sending] = useEntered(`highlights ${days}`, periodLabel(period, custom));
  const [done, setDone] = useState(false);
  const send = useAction(async () => {
    // Left open into a new month, the sheet still names the one before: all of that is published.
    await sending(() => publish(title, periodFrom(days[0], period, custom)));
    setDone(true);
  });
  return (
    <BottomSheet title="Publish Orvane Highlights" held={send.busy} onClose={onClose}>
      <Text style={ui.body}>
        This shares church-wide totals of approved reports with every member: attendance, souls won, baptisms,
        first-time guests, Foundation School graduates, volunteers, outreach, OCs and campuses. No names,
        contacts, giving or pastoral details are ever published.
      </Text>
      <Field
        label="Title people will see"
        maxLength={LENGTHS.sc_highlights.label}
        editable={!done}
        value={title}
        onChangeText={setTitle}
      />
      <Problem text={send.error} />
      {done ? (
        <>
          <Heard style={[ui.strong, { color: colors.success }]}>
            Published. The church family can now see these totals under Orvane Highlights. 🙌
          </Heard>
          <Btn title="Done" onPress={onClose} />
        </>
      ) : (
        <Btn icon="megaphone" title="Publish to the church" busy={send.busy} onPress={() => void send.go()} />
      )}
    </BottomSheet>
  );
}
