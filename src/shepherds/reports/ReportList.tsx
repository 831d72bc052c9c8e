import { memo, useCallback, useEffect, useMemo, useRef, useState } from 'react';
import { type FlatList, Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Chips, PartSwitch } from '#/core/Choice';
import { useDay } from '#/core/clock';
import { dotted, plural } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Card, Press, useUi } from '#/core/kit';
import { useClosing, useIsActive } from '#/core/navigation';
import { useRows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { GOLD, themed, useTheme } from '#/core/theme';
import { shareText } from '#/platform/share';
import { useArea } from '#/shepherds/area';
import { PAGE, readAwaiting, readableReports, readReport, readReports } from '#/shepherds/data';
import { niceDate } from '#/shepherds/format';
import { activityLabel, KIND_ORDER, KINDS, kindOf } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { KindTile } from '#/shepherds/kit/KindTile';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { PeriodPicker } from '#/shepherds/kit/PeriodPicker';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { StatusPill } from '#/shepherds/kit/StatusPill';
import { TabList } from '#/shepherds/kit/TabPage';
import { lastMonth, periodRange } from '#/shepherds/periods';
import type { Draft } from '#/shepherds/report/draft';
import { belongs, csvOf, fits, headline, type Known, type Part, soulsOf } from '#/shepherds/reports/list';
import type { Report, ReportFilter, Unit, Whose } from '#/shepherds/types';

const KIND_CHIPS = [
  { key: 'all', label: 'All ministries' },
  ...KIND_ORDER.map((key) => ({ key, label: KINDS[key].short, icon: KINDS[key].icon })),
];
const STATUS_CHIPS: { key: ReportFilter['status']; label: string }[] = [
  { key: 'any', label: 'Any status' },
  { key: 'approved', label: 'Approved' },
  { key: 'submitted', label: 'Awaiting' },
  { key: 'returned', label: 'Returned' },
  { key: 'draft', label: 'Drafts' },
  { key: 'late', label: 'Late' },
];
const RANGE_CHIPS = [
  { key: 'all', label: 'Any date' },
  { key: 'week', label: 'This week' },
  { key: 'month', label: 'This month' },
  { key: 'quarter', label: 'Quarter' },
  { key: 'year', label: 'This year' },
  { key: 'custom', label: 'Custom' },
];
const QUEUE = [
  { key: 'pending', label: 'Pending', icon: 'time' },
  { key: 'approved', label: 'Approved', icon: 'checkmark-circle' },
  { key: 'returned', label: 'Returned', icon: 'arrow-undo' },
] as const;
const EMPTY_QUEUE: Record<Part, string> = {
  pending: 'Nothing waiting for you',
  approved: 'None approved by you yet',
  returned: 'None returned by you',
};

const USUAL: ReportFilter = { who: 'all', kind: 'all', status: 'any', range: 'all' };

/** The reports that a leader may read, and those to approve. */
export function ReportList({ filter }: { filter: Partial<ReportFilter> | null }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { me, units, nameOf, open, chooseUnit } = useArea();
  const [{ who, kind, status, range, custom = lastMonth() }, setFilter] = useState({ ...USUAL, ...filter });
  const [wide, setWide] = useState(false);
  const [part, setPart] = useState<Part>('pending');
  const [search, setSearch] = useState('');
  const [pages, setPages] = useState(1);
  const list = useRef<FlatList<Report>>(null);
  const change = (more: Partial<ReportFilter>) => setFilter((before) => ({ ...before, ...more }));
  useEffect(() => {
    if (!filter) return;
    // Whatever narrowed the list before could hide the reports that the member was sent here for.
    setFilter({ ...USUAL, ...filter });
    list.current?.scrollToOffset({ offset: 0, animated: false });
    setPart('pending');
    setSearch('');
    if (filter.kind !== undefined || filter.range !== undefined) setWide(true);
  }, [filter]);

  const days = periodRange(range, custom, useDay());
  // Further reports may have been sent while another tab was in front.
  const when = useIsActive();
  // Whoever is given a further unit reads its reports too.
  const read = useRows(
    ['sc', 'reports', units.length, { days, pages }],
    async () => ({ days, pages, reports: await readReports(readableReports(me, units), days, pages) }),
    { keep: !days && pages === 1, stays: true, when },
  );
  const waiting = useRows(['sc', 'awaiting'], readAwaiting, { when });
  const { reports = [], pages: got = 1 } = read.data ?? {};
  // Those of other days stay in sight until the asked ones are there, but are neither counted nor exported.
  const asked = read.data !== null && String(read.data.days) === String(days);
  const lacksOlder = asked && pages > got;

  const known = useMemo<Known>(() => {
    const byId = new Map(units.map((unit) => [unit.id, unit]));
    return { me, nameOf, unitOf: ({ unit_id }) => byId.get(unit_id), awaiting: new Set(waiting.data) };
  }, [me, units, nameOf, waiting.data]);
  const shown = useMemo(
    () =>
      reports.filter(
        (report) => belongs(report, who, part, known) && fits(report, { kind, status, search }, known),
      ),
    [reports, who, part, kind, status, search, known],
  );
  const inQueue = (key: Part) =>
    asked ? reports.filter((report) => belongs(report, 'approve', key, known)).length : 0;

  const narrowed = wide || kind !== 'all' || status !== 'any' || range !== 'all';
  const onOpen = useCallback((report: Report) => open({ sheet: 'report', report }), [open]);
  return (
    <TabList
      ref={list}
      data={shown}
      keyExtractor={(report) => report.id}
      extraData={known}
      renderItem={({ item }) => (
        <Row
          report={item}
          unit={known.unitOf(item)}
          author={nameOf(item.created_by)}
          old={!asked}
          onOpen={onOpen}
        />
      )}
      head={
        <>
          <Unsent />
          <Chips
            label="Whose reports"
            items={[
              {
                key: 'approve',
                label: known.awaiting.size
                  ? `For my approval\u00a0· ${known.awaiting.size}`
                  : 'For my approval',
              },
              { key: 'mine', label: 'My reports' },
              { key: 'all', label: 'All reports' },
            ]}
            value={who}
            onPick={(next) => next && change({ who: next as Whose })}
          />
          {who === 'approve' ? (
            <PartSwitch
              gold
              items={QUEUE.map(({ key, label, icon }) => {
                const count = inQueue(key);
                return {
                  key,
                  label: count ? `${label} (${count})` : label,
                  icon: key === part ? icon : (`${icon}-outline` as const),
                };
              })}
              value={part}
              onPick={setPart}
            />
          ) : (
            <Btn icon="add-circle" title="Submit a report" onPress={chooseUnit} />
          )}
          <SearchBox
            label="Search OC, campus, branch or shepherd"
            value={search}
            onChangeText={setSearch}
            end={
              <Press
                aria-label="More filters"
                aria-expanded={wide}
                onPress={() => setWide(!wide)}
                style={styles.more}
              >
                <Icon
                  name={wide ? 'options' : 'options-outline'}
                  size={22}
                  color={narrowed ? GOLD : colors.mute}
                />
              </Press>
            }
          />
          {wide && (
            <View style={styles.filters}>
              <Chips
                row
                label="Ministry"
                items={KIND_CHIPS}
                value={kind}
                onPick={(next) => change({ kind: next ?? 'all' })}
              />
              <Chips
                row
                label="Status"
                items={STATUS_CHIPS}
                value={status}
                onPick={(next) => change({ status: next ?? 'any' })}
              />
              <PeriodPicker
                items={RANGE_CHIPS}
                value={range}
                custom={custom}
                onChange={(next, pair) => {
                  setPages(1);
                  change({ range: next, custom: pair });
                }}
              />
              <View style={styles.count}>
                <Heard style={[ui.mute, styles.grow]}>
                  {dotted(
                    asked && plural(shown.length, 'report'),
                    days && `${niceDate(days[0])} – ${niceDate(days[1])}`,
                  )}
                </Heard>
                <Btn
                  small
                  kind="ghost"
                  icon="share-outline"
                  title="Export"
                  disabled={!asked || shown.length === 0}
                  onPress={() => void shareText(csvOf(shown, known), 'Rivaderir Evavar reports')}
                />
              </View>
            </View>
          )}
          <Problem text={(lacksOlder ? null : read.error) ?? waiting.error} />
        </>
      }
      empty={
        asked ? (
          <Panel>
            {search.trim() ? (
              <Nothing
                icon="document-text-outline"
                title="No reports found"
                text="Try another name, or clear the search."
              />
            ) : who === 'approve' ? (
              <Nothing
                icon="checkmark-done-outline"
                title={EMPTY_QUEUE[part]}
                text="Reports sent to you for approval appear here."
              />
            ) : (
              <Nothing
                icon="document-text-outline"
                title="No reports yet"
                text="Reports from your ministry units appear here once they are written."
              />
            )}
          </Panel>
        ) : read.error ? null : (
          <SkeletonRows />
        )
      }
      end={
        asked &&
        reports.length >= got * PAGE && (
          <View style={styles.older}>
            <Text style={ui.mute}>These are the newest {reports.length} reports.</Text>
            <Problem text={lacksOlder ? read.error : null} />
            <Btn
              small
              kind="ghost"
              title="Show older ones"
              turns={read.loading}
              onPress={lacksOlder ? read.reload : () => setPages(pages + 1)}
            />
          </View>
        )
      }
    />
  );
}

/** Reports that were begun on this phone and never stored. */
function Unsent() {
  const styles = useStyles();
  const ui = useUi();
  const { units } = useArea();
  const [drafts] = useKept(member.reportDrafts);
  if (!drafts.length) return null;
  return (
    <Panel icon="phone-portrait-outline" title="Only on this phone, not sent yet">
      {drafts.map((draft) => {
        const unit = units.find(({ id }) => id === draft.unit);
        return (
          <View key={draft.id} style={styles.count}>
            <View style={styles.grow}>
              <Text numberOfLines={2} style={ui.body}>
                {unit?.name ?? 'Report'}
              </Text>
              <Text style={ui.mute}>{niceDate(draft.date)}</Text>
            </View>
            <GoOn draft={draft} />
          </View>
        );
      })}
    </Panel>
  );
}

function GoOn({ draft }: { draft: Draft }) {
  const { offer } = useArea();
  const active = useIsActive();
  // The read may take long, and the member be at something else by then.
  const show = useClosing((report?: Report) => active && offer({ sheet: 'form', draft, report }));
  const goOn = useAction(async () => {
    const report = draft.report ? await readReport(draft.report).catch(() => null) : null;
    show(report ?? undefined);
  });
  return <Btn small kind="ghost" title="Go on" turns={goOn.busy} onPress={() => void goOn.go()} />;
}

interface RowProps {
  report: Report;
  unit?: Unit;
  author?: string;
  /** Of the days that were asked for before. */
  old: boolean;
  onOpen(report: Report): void;
}

const Row = memo(function Row({ report, unit, author = 'Member', old, onOpen }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { kind, activity_type, activity_date, status, late } = report;
  const souls = soulsOf(report);
  return (
    <Card onPress={() => onOpen(report)} style={[styles.row, old && styles.old]}>
      <KindTile kind={kind} />
      <View style={styles.words}>
        <Text numberOfLines={2} style={ui.strong}>
          {unit?.name ?? kindOf(kind).label}
        </Text>
        <Text style={ui.mute}>
          {activityLabel(kind, activity_type)}&nbsp;· {niceDate(activity_date)}&nbsp;· {author}
        </Text>
        <View style={styles.facts}>
          <StatusPill status={status} />
          {late && <Late />}
          <Text style={styles.figure}>{headline(report)}</Text>
          {souls && <Text style={styles.figure}>{souls}</Text>}
        </View>
      </View>
      <Icon name="chevron-forward" size={18} color={colors.mute} />
    </Card>
  );
});

export function Late() {
  const styles = useStyles();
  return <Text style={styles.late}>LATE</Text>;
}

const useStyles = themed(({ colors }) => ({
  grow: { flex: 1, minWidth: 0 },
  more: { width: 46, height: 46, alignItems: 'center', justifyContent: 'center' },
  filters: { gap: 14 },
  count: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 14 },
  old: { opacity: 0.55 },
  words: { flex: 1, minWidth: 0, gap: 3 },
  facts: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8, marginTop: 2 },
  figure: { color: colors.ink, fontSize: 13, lineHeight: 18, fontWeight: '700' },
  late: {
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: 'rgba(192,57,43,0.14)',
    color: colors.danger,
    fontSize: 11,
    lineHeight: 16,
    fontWeight: '800',
  },
  older: { alignItems: 'center', gap: 10, paddingVertical: 8 },
}));
