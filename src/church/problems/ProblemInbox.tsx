import { useState } from 'react';
import { Text, View } from 'react-native';
import { markFixed, readReports } from '#/church/problems/data';
import { Big, Shot } from '#/church/problems/Shot';
import { Told } from '#/church/problems/Told';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { Failure } from '#/core/Failure';
import { Form } from '#/core/Held';
import { Icon } from '#/core/Icon';
import { Button, Card, Input, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { LENGTHS } from '#/core/lengths';
import { useClosing } from '#/core/navigation';
import { refreshRows, useRows } from '#/core/rows';
import { size, themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';

const KEY = ['problems'] as const;
const FILTERS = [
  { key: 'open', label: 'Open' },
  { key: 'fixed', label: 'Fixed' },
] as const;
const EMPTY = { open: 'No open problems. 🎉', fixed: 'Nothing marked fixed yet.' };

/** What members reported, for the leaders who look after the app. */
export function ProblemInbox() {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const reports = useRows(KEY, readReports);
  const [filter, setFilter] = useState<keyof typeof EMPTY>('open');
  const [fixing, setFixing] = useState<string | null>(null);
  const [big, setBig] = useState<string | null>(null);
  const shown = reports.data?.filter(({ fixed_at }) => (fixed_at !== null) === (filter === 'fixed')) ?? null;
  const open = reports.data?.filter(({ fixed_at }) => !fixed_at).length ?? 0;
  return (
    <Card style={styles.card}>
      <View style={styles.head}>
        <Icon name="construct" size={20} color={colors.accent} />
        <Text role="heading" style={ui.strong}>
          Problem reports{open > 0 && ` (${open} open)`}
        </Text>
      </View>
      <Chips items={FILTERS} value={filter} onPick={(picked) => picked && setFilter(picked)} />
      <ListState of={{ ...reports, data: shown }} empty={EMPTY[filter]} />
      {shown?.map((report) => (
        <View key={report.id} style={styles.report}>
          <View style={styles.told}>
            <View style={styles.words}>
              <Text style={ui.strong}>{report.name || 'A member'}</Text>
              <Told report={report} />
              <Text selectable style={ui.body}>
                {report.body}
              </Text>
              {report.info && <Text style={styles.info}>{report.info}</Text>}
              {report.reply && <Text style={ui.body}>Reply: {report.reply}</Text>}
            </View>
            <Shot path={report.shot_path} onOpen={setBig} />
          </View>
          {!report.fixed_at &&
            (fixing === report.id ? (
              <Form>
                <Fix
                  id={report.id}
                  onClose={() => {
                    setFixing(null);
                    // Another leader may have answered it meanwhile.
                    refreshRows(KEY);
                  }}
                />
              </Form>
            ) : (
              <Button title="Mark fixed" icon="checkmark" outline onPress={() => setFixing(report.id)} />
            ))}
        </View>
      ))}
      {big && <Big url={big} onClose={() => setBig(null)} />}
    </Card>
  );
}

function Fix({ id, onClose }: { id: string; onClose(): void }) {
  const styles = useStyles();
  const [reply, setReply, sending] = useEntered(`reply ${id}`, '');
  const close = useClosing(onClose);
  const fix = useAction(async () => {
    await sending(() => markFixed(id, reply));
    close();
    refreshRows(KEY);
  });
  return (
    <View style={styles.fix}>
      <Input
        autoFocus
        aria-label="Short reply"
        placeholder="Short reply (optional), e.g. Fixed — restart the app twice."
        maxLength={LENGTHS.problem_reports.reply}
        multiline
        value={reply}
        onChangeText={setReply}
      />
      <Failure text={fix.error} />
      <View style={styles.buttons}>
        <Button title="Mark fixed" busy={fix.busy} onPress={() => void fix.go()} />
        <Button title="Cancel" outline onPress={onClose} />
      </View>
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  report: { gap: 10, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
  told: { flexDirection: 'row', gap: 12 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  info: { color: colors.mute, fontSize: size.tiny, lineHeight: 16 },
  fix: { gap: 10 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
}));
