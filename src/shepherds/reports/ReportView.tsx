import { type ReactNode, useState } from 'react';
import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { dotted } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Field, useUi } from '#/core/kit';
import { LENGTHS } from '#/core/lengths';
import { phoneDate } from '#/core/months';
import { useClosing } from '#/core/navigation';
import { changeRows, useRows } from '#/core/rows';
import { BottomSheet } from '#/core/sheets';
import { GOLD, themed, useTheme } from '#/core/theme';
import { useEntered } from '#/core/typed';
import { Spoken } from '#/platform/errors';
import { useArea } from '#/shepherds/area';
import {
  areaChanged,
  canReview,
  deleteReport,
  type LogEntry,
  readCollection,
  readLog,
  readReport,
  reopen,
  review,
  verifyCollection,
} from '#/shepherds/data';
import { niceDate, num, showTime, ugx } from '#/shepherds/format';
import { collectionSum, FINANCE, FINANCE_LINES, filledFields, formOf } from '#/shepherds/forms';
import { activityLabel } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { ConfirmInPlace } from '#/shepherds/kit/ConfirmInPlace';
import { Label } from '#/shepherds/kit/Label';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Problem } from '#/shepherds/kit/Problem';
import { StatusPill } from '#/shepherds/kit/StatusPill';
import { KeyTotals } from '#/shepherds/report/KeyTotals';
import { changesOf, stepName, writerOf } from '#/shepherds/reports/history';
import { Late } from '#/shepherds/reports/ReportList';
import { type Collection, ours, type Report } from '#/shepherds/types';

interface Props {
  report: Report;
  /** Only to read what was just sent: nothing that senior leadership or finance do. */
  plain?: boolean;
}

/** One report as it is read, reviewed and corrected. */
export function ReportView({ report: given, plain }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { me, rights, units, nameOf, open, close } = useArea();
  const closeWhenDone = useClosing(close);
  const { data: read } = useRows(['sc', 'report', given.id], async () => ({
    report: await readReport(given.id),
  }));
  const [answer, setAnswer] = useState<Report | null>(null);
  const report = [given, read?.report, answer].reduce<Report>(
    (newest, each) => (each && each.updated_at > newest.updated_at ? each : newest),
    given,
  );
  const { id, kind, status, data, notes, activity_date, start_time, end_time, review_note } = report;
  const { data: may } = useRows(['sc', 'review', report.unit_id], async () => ({
    may: await canReview(report.unit_id),
  }));
  const { data: money } = useRows(['sc', 'money', id], async () => ({ row: await readCollection(id) }), {
    when: kind === 'service',
  });
  const log = useRows(['sc', 'log', id], () => readLog(id)).data ?? [];

  const unit = units.find((each) => each.id === report.unit_id);
  const mine = report.created_by === me || ours(unit, me);
  const reviews = status === 'submitted' && may?.may && ![report.created_by, writerOf(log)].includes(me);
  const isTop = rights.isTop && !plain;
  const isFinance = rights.isFinance && !plain;

  const [note, setNote, sending] = useEntered(`review ${id}`, '');
  const [under, setUnder] = useState('');
  const act = useAction(async (name: string, run: () => Promise<Report | Collection>) => {
    setUnder(name);
    try {
      const result = await run();
      if ('status' in result) setAnswer(result);
      else changeRows(['sc', 'money', id], () => ({ row: result }));
    } finally {
      // What is refused may have been decided by somebody else meanwhile.
      areaChanged();
    }
  });
  const doing = (name: string) => ({ busy: act.busy && under === name, disabled: act.busy });
  const decide = (approve: boolean) =>
    void act.go(approve ? 'approve' : 'return', async () => {
      if (!approve && !note.trim()) throw new Spoken('Write what needs correcting, so the shepherd knows.');
      const reviewed = await sending(() => review(report, approve, note));
      setNote('');
      return reviewed;
    });

  if (read && !read.report)
    return (
      <BottomSheet title={unit?.name ?? 'Report'} onClose={() => close('report')}>
        <Nothing
          icon="document-text-outline"
          title="This report is no longer here"
          text="It was deleted, or its author is writing it anew."
        />
      </BottomSheet>
    );

  const when = [
    activityLabel(kind, report.activity_type),
    niceDate(activity_date),
    start_time && [start_time, end_time].filter(Boolean).map(showTime).join('–'),
    unit?.code,
  ].filter(Boolean);
  return (
    <BottomSheet
      title={unit?.name ?? 'Report'}
      onClose={() => close('report')}
      foot={<Problem text={act.error} />}
    >
      <View style={styles.status}>
        <StatusPill status={status} />
        {report.late && <Late />}
        <Text style={ui.mute}>{dotted(...when)}</Text>
      </View>
      <KeyTotals data={data} />
      {review_note && (
        <Remark
          good={status === 'approved'}
          text={`${nameOf(report.reviewed_by) ?? 'Supervisor'}: ${review_note}`}
        />
      )}
      {formOf(kind).map((page) => {
        const filled = filledFields(page, data, notes);
        if (!filled.length) return null;
        return (
          <Block key={page.title} icon={page.icon} title={page.title}>
            {filled.map(({ key, label, value, type }) =>
              type === 'note' ? (
                <View key={key} style={styles.note}>
                  <Label>{label}</Label>
                  <Text style={ui.body}>{value}</Text>
                </View>
              ) : (
                <Line key={key} label={label} value={value} />
              ),
            )}
          </Block>
        );
      })}
      {money?.row && (
        <Money row={money.row}>
          {isFinance && !money.row.verified_at && (
            <Btn
              small
              kind="dark"
              icon="shield-checkmark"
              title="Verify collections"
              {...doing('verify')}
              onPress={() => void act.go('verify', () => verifyCollection(money.row!))}
            />
          )}
        </Money>
      )}
      <History log={log} />
      {reviews && (
        <>
          <Field
            label="Note to the shepherd (needed when returning)"
            placeholder="e.g. Please add the number of first-time guests"
            multiline
            maxLength={LENGTHS.sc_reports.review_note}
            value={note}
            onChangeText={setNote}
          />
          <View style={styles.pair}>
            <Btn
              small
              kind="danger"
              icon="arrow-undo"
              title="Return for correction"
              {...doing('return')}
              onPress={() => decide(false)}
              style={styles.choice}
            />
            <Btn
              small
              kind="good"
              icon="checkmark-circle"
              title="Approve report"
              {...doing('approve')}
              onPress={() => decide(true)}
              style={styles.choice}
            />
          </View>
        </>
      )}
      {mine && (status === 'draft' || status === 'returned') && (
        <Btn
          icon="create"
          title={status === 'draft' ? 'Continue this report' : 'Correct and send again'}
          onPress={() => open({ sheet: 'form', report })}
        />
      )}
      {isTop && status === 'approved' && (
        <Btn
          kind="ghost"
          icon="lock-open"
          title="Reopen for correction"
          {...doing('reopen')}
          onPress={() => void act.go('reopen', () => reopen(id))}
        />
      )}
      {isTop && (
        <ConfirmInPlace
          title="Delete report"
          question="Delete this report for good? Its figures leave every total."
          run={async () => {
            await deleteReport(id);
            areaChanged();
            closeWhenDone('report');
          }}
        />
      )}
    </BottomSheet>
  );
}

function Remark({ good, text }: { good: boolean; text: string }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const color = good ? colors.success : colors.danger;
  return (
    <View style={[styles.remark, good && styles.good]}>
      <Icon name="chatbubble-ellipses" size={18} color={color} />
      <Text style={[ui.body, styles.half, { color }]}>{text}</Text>
    </View>
  );
}

interface BlockProps {
  icon: IconName;
  title: string;
  right?: ReactNode;
  children?: ReactNode;
}

function Block({ icon, title, right, children }: BlockProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.block}>
      <View style={styles.head}>
        <Icon name={icon} size={18} color={GOLD} />
        <Text role="heading" style={[ui.strong, styles.half]}>
          {title}
        </Text>
        {right}
      </View>
      {children}
    </View>
  );
}

function Line({ label, value, strong }: { label: string; value: string; strong?: boolean }) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <View style={styles.line}>
      <Text style={[strong ? ui.strong : ui.mute, styles.half]}>{label}</Text>
      <Text style={[strong ? ui.strong : ui.body, styles.value]}>{value}</Text>
    </View>
  );
}

function Money({ row, children }: { row: Collection; children?: ReactNode }) {
  const ui = useUi();
  const total = collectionSum(row);
  const { banked, verified_at, variance_note, counted_by, handed_over_by } = row;
  return (
    <Block icon="lock-closed" title="Collections" right={verified_at && <StatusPill status="approved" />}>
      {FINANCE_LINES.filter((key) => num(row[key]) !== 0).map((key) => (
        <Line key={key} label={FINANCE[key]} value={ugx(row[key])} />
      ))}
      <Line strong label="Total" value={ugx(total)} />
      {banked !== null && <Line label="Banked" value={ugx(banked)} />}
      {banked !== null && banked !== total && (
        <Text style={ui.error}>
          Variance {ugx(total - banked)}
          {variance_note ? `\u00a0· ${variance_note}` : ''}
        </Text>
      )}
      {counted_by && (
        <Text style={ui.mute}>
          Counted by {counted_by}
          {handed_over_by ? `\u00a0· handed over to ${handed_over_by}` : ''}
        </Text>
      )}
      {children}
    </Block>
  );
}

function History({ log }: { log: LogEntry[] }) {
  const styles = useStyles();
  const ui = useUi();
  const { nameOf } = useArea();
  return (
    <Block icon="time" title="History">
      {log.map((entry) => (
        <View key={entry.id} style={styles.entry}>
          <View style={styles.dot} />
          <View style={styles.half}>
            <Text style={ui.body}>
              {stepName(entry.action)}&nbsp;· {nameOf(entry.actor) ?? 'Leader'}
            </Text>
            <Text style={ui.mute}>
              {phoneDate(entry.at, 'time')}
              {entry.note ? `\u00a0· “${entry.note}”` : ''}
            </Text>
            {changesOf(entry).map((change) => (
              <Text key={change} style={ui.mute}>
                {change}
              </Text>
            ))}
          </View>
        </View>
      ))}
    </Block>
  );
}

const useStyles = themed(({ colors }) => ({
  status: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  remark: {
    flexDirection: 'row',
    gap: 10,
    padding: 12,
    borderRadius: 14,
    backgroundColor: 'rgba(192,57,43,0.12)',
  },
  good: { backgroundColor: 'rgba(31,138,76,0.14)' },
  block: { gap: 8, padding: 14, borderRadius: 16, backgroundColor: colors.raised },
  head: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  half: { flex: 1, minWidth: 0 },
  note: { gap: 3 },
  line: { flexDirection: 'row', alignItems: 'baseline', gap: 14 },
  value: { maxWidth: '60%', textAlign: 'right', fontWeight: '700' },
  entry: { flexDirection: 'row', gap: 10 },
  dot: { width: 9, height: 9, marginTop: 7, borderRadius: 5, backgroundColor: GOLD },
  // Beside each other where both can be read.
  pair: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  choice: { flexGrow: 1, flexBasis: 210 },
}));
