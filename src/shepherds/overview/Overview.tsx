import { LinearGradient } from 'expo-linear-gradient';
import { useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { useDay } from '#/core/clock';
import { plural } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useRows } from '#/core/rows';
import { GOLD, themed, useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { fmt, num, ugx } from '#/shepherds/format';
import { METRICS } from '#/shepherds/forms';
import { KIND_ORDER, KINDS, type Kind } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { KindTile } from '#/shepherds/kit/KindTile';
import { Label } from '#/shepherds/kit/Label';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { PeriodPicker } from '#/shepherds/kit/PeriodPicker';
import { TabPage } from '#/shepherds/kit/TabPage';
import { TintTile } from '#/shepherds/kit/TintTile';
import { FiguresHero } from '#/shepherds/overview/FiguresHero';
import { type Alert, alertsOf, complianceOf, type Figures, shareOf } from '#/shepherds/overview/figures';
import { PublishSheet } from '#/shepherds/overview/PublishSheet';
import { Trend } from '#/shepherds/overview/Trend';
import { useFigures } from '#/shepherds/overview/useFigures';
import { readFollowUps } from '#/shepherds/people/data';
import { lastMonth, type PeriodKey, periodLabel } from '#/shepherds/periods';

const PERIODS: { key: PeriodKey; label: string }[] = [
  { key: 'week', label: 'This week' },
  { key: 'month', label: 'This month' },
  { key: 'quarter', label: 'Quarter' },
  { key: 'year', label: 'This year' },
  { key: 'custom', label: 'Custom' },
];
const KIND_CHIPS: { key: Kind | 'all'; label: string; icon: IconName }[] = [
  { key: 'all', label: 'Whole church', icon: 'globe-outline' },
  ...KIND_ORDER.map((key) => ({ key, label: KINDS[key].short, icon: KINDS[key].icon })),
];
const TINTS: Record<string, string> = {
  souls: '#C0392B',
  first_time: '#7B1E83',
  baptisms: '#2E5AAC',
  foundation_done: '#1F8A70',
  volunteers: '#B07600',
  integrated: '#5B1260',
  people_reached: '#E0661B',
  recommitments: '#C2185B',
};
const TILES: { key: string; label: string; icon: IconName }[] = [
  ...METRICS.slice(1),
  { key: 'integrated', label: 'New members integrated', icon: 'git-merge' },
  { key: 'people_reached', label: 'People reached', icon: 'megaphone' },
  { key: 'recommitments', label: 'Recommitments', icon: 'refresh' },
];

interface Shown {
  figures: Figures;
  title: string;
  period: string;
}

/** The leaders' dashboard: figures of approved reports, and what needs attention. */
export function Overview() {
  const styles = useStyles();
  const ui = useUi();
  const { rights, showReports, showTab, chooseUnit } = useArea();
  const [period, setPeriod] = useState<PeriodKey>('month');
  const [custom, setCustom] = useState(lastMonth);
  const [kind, setKind] = useState<Kind | null>(null);
  const [publishing, setPublishing] = useState(false);
  const today = useDay();
  const label = periodLabel(period, custom, today);
  const { data, error, loading, reload } = useFigures(period, custom, kind);
  // The follow-ups are read after the figures, which everybody waits for.
  const { data: follow } = useRows(['sc', 'people', 'follow-ups'], readFollowUps, {
    when: data !== null || error !== null,
  });

  // Other figures stay, under their own title, until the asked ones are there.
  const last = useRef<Shown | null>(null);
  if (data)
    last.current = {
      figures: data,
      title: `${label}\u00a0· ${kind ? KINDS[kind].short : 'Whole church'}`,
      period: label,
    };
  const shown = last.current;

  const go = (to: Alert['to']) => (to === 'people' ? showTab('people') : showReports({ who: to }));
  const behind = () =>
    showReports({ who: 'all', status: 'approved', kind: kind ?? 'all', range: period, custom });
  return (
    <TabPage>
      {error ? (
        <Panel>
          <Nothing icon="alert-circle-outline" title="Could not load the dashboard" text={error}>
            <Btn small kind="ghost" title="Try again" turns={loading} onPress={reload} />
          </Nothing>
        </Panel>
      ) : (
        <>
          <PeriodPicker
            items={PERIODS}
            value={period}
            custom={custom}
            onChange={(next, pair) => {
              setPeriod(next as PeriodKey);
              setCustom(pair);
            }}
          />
          <Chips
            row
            label="Ministry"
            items={KIND_CHIPS}
            value={kind ?? 'all'}
            onPick={(next) => setKind(next === 'all' ? null : next)}
          />
          {!shown && <Skeleton />}
          {shown && (
            <View style={[styles.page, !data && styles.old]}>
              <FiguresHero figures={shown.figures} title={shown.title} />
              <Alerts alerts={alertsOf(shown.figures, follow)} onGo={go} />
              <Tiles figures={shown.figures} onReports={behind} />
              {rights.isFinance && shown.figures.collections !== null && (
                <Panel
                  kicker="Restricted&nbsp;· finance"
                  icon="lock-closed"
                  title={ugx(shown.figures.collections)}
                >
                  <Text style={ui.mute}>
                    Collections recorded for {shown.period}&nbsp;·{' '}
                    {shown.figures.collections_unverified
                      ? `${shown.figures.collections_unverified} not yet verified by finance`
                      : 'all verified'}
                    .
                  </Text>
                </Panel>
              )}
              <Panel kicker="Trend" title="Attendance & souls won">
                <Trend weeks={shown.figures.weeks} />
              </Panel>
              <Compliance figures={shown.figures} />
              <Ministries figures={shown.figures} />
            </View>
          )}
          <View style={styles.buttons}>
            <Btn icon="add-circle" title="Submit a report" onPress={chooseUnit} style={styles.button} />
            {rights.isTop && (
              <Btn
                kind="dark"
                icon="megaphone"
                title="Publish highlights"
                onPress={() => setPublishing(true)}
                style={styles.button}
              />
            )}
          </View>
          <Text style={[ui.mute, styles.centre]}>Only approved reports count in these figures.</Text>
        </>
      )}
      {publishing && <PublishSheet period={period} custom={custom} onClose={() => setPublishing(false)} />}
    </TabPage>
  );
}

function Alerts({ alerts, onGo }: { alerts: Alert[]; onGo(to: Alert['to']): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  if (!alerts.length) return null;
  return (
    <Panel title="Needs attention" icon="notifications">
      {alerts.map(({ icon, tint, text, to }) => (
        <Press
          key={text}
          role={to ? 'button' : undefined}
          disabled={!to}
          onPress={() => onGo(to)}
          style={styles.line}
        >
          <TintTile icon={icon} tint={tint} />
          <Text style={[ui.body, styles.grow]}>{text}</Text>
          {to && <Icon name="chevron-forward" size={18} color={colors.mute} />}
        </Press>
      ))}
    </Panel>
  );
}

function Tiles({ figures, onReports }: { figures: Figures; onReports(): void }) {
  const styles = useStyles();
  const { showTab } = useArea();
  const { totals, unique_people, listed_reports, new_oc_units, new_campus_units } = figures;
  return (
    <View style={styles.tiles}>
      {TILES.map(({ key, label, icon }) => (
        <Tile
          key={key}
          icon={icon}
          tint={TINTS[key] ?? GOLD}
          figure={fmt(totals[key])}
          label={label}
          hint="Shows the approved reports behind this figure"
          onPress={onReports}
        />
      ))}
      <Tile
        icon="finger-print"
        tint="#2E5AAC"
        figure={fmt(unique_people)}
        label="Unique people"
        note={`from attendance lists in ${plural(num(listed_reports), 'report')}\u00a0· not the same as visits`}
        onPress={() => showTab('people')}
      />
      <Tile
        icon="git-branch"
        tint="#1F8A70"
        figure={`${fmt(new_oc_units)}\u00a0· ${fmt(new_campus_units)}`}
        label="New OCs&nbsp;· campuses"
        note="registered in this period"
        onPress={() => showTab('units')}
      />
    </View>
  );
}

interface TileProps {
  icon: IconName;
  tint: string;
  figure: string;
  label: string;
  note?: string;
  hint?: string;
  onPress(): void;
}

function Tile({ icon, tint, figure, label, note, hint, onPress }: TileProps) {
  const styles = useStyles();
  const ui = useUi();
  return (
    <Press
      aria-label={`${label}: ${figure}`}
      accessibilityHint={hint}
      onPress={onPress}
      style={[ui.card, styles.tile]}
      held={ui.pressed}
    >
      <View style={styles.line}>
        <TintTile icon={icon} tint={tint} />
        <Text style={[styles.figure, styles.grow]}>{figure}</Text>
      </View>
      <Text maxFontSizeMultiplier={1.2} style={styles.label}>
        {label}
      </Text>
      {note && <Text style={ui.mute}>{note}</Text>}
    </Press>
  );
}

const MOST_OVERDUE = 8;

function Compliance({ figures }: { figures: Figures }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { units, open } = useArea();
  const { compliance, overdue } = figures;
  const percent = complianceOf(compliance);
  const fill =
    percent >= 80
      ? (['#3BB273', '#1F8A4C'] as const)
      : percent >= 50
        ? (['#FFD27A', GOLD] as const)
        : (['#FF8A7A', '#C0392B'] as const);
  return (
    <Panel
      kicker="Reporting compliance"
      icon="checkmark-done"
      title={`${percent}% of OCs and campuses reported this week`}
    >
      <View style={styles.track}>
        <LinearGradient
          colors={fill}
          start={[0, 0]}
          end={[1, 0]}
          style={[styles.fill, { width: `${percent}%` }]}
        />
      </View>
      <Text style={ui.mute}>
        {compliance.in} of {compliance.due} sent a report in the last 7 days.
      </Text>
      {overdue.length > 0 && <Label>Not yet reported</Label>}
      {overdue.slice(0, MOST_OVERDUE).map(({ id, kind, name, last }) => {
        const unit = units.find((each) => each.id === id);
        return (
          <Press
            key={id}
            disabled={!unit}
            onPress={() => unit && open({ sheet: 'unit', unit })}
            style={styles.line}
          >
            <KindTile kind={kind} size={28} />
            <Text numberOfLines={2} style={[ui.body, styles.grow]}>
              {name}
            </Text>
            <Text style={ui.mute}>{last ? `last ${phoneDate(last)}` : 'never'}</Text>
          </Press>
        );
      })}
      {overdue.length > MOST_OVERDUE && <Text style={ui.mute}>+{overdue.length - MOST_OVERDUE} more</Text>}
      {overdue.length === 0 && compliance.due > 0 && (
        <Text style={[ui.strong, { color: colors.success }]}>
          Every OC and campus has reported. Well done.
        </Text>
      )}
    </Panel>
  );
}

function Ministries({ figures }: { figures: Figures }) {
  const styles = useStyles();
  const ui = useUi();
  const { by_kind, units, totals } = figures;
  const kinds = KIND_ORDER.filter((kind) => by_kind[kind] || num(units[kind]));
  return (
    <Panel kicker="By ministry" title="Where the impact came from" icon="pie-chart">
      {kinds.map((kind) => {
        const attendance = num(by_kind[kind]?.attendance);
        const share = shareOf(attendance, num(totals.attendance));
        return (
          <View key={kind} style={styles.ministry}>
            <View style={styles.line}>
              <KindTile kind={kind} size={34} />
              <View style={styles.grow}>
                <Text style={ui.strong}>{KINDS[kind].short}</Text>
                <Text style={ui.mute}>{plural(num(units[kind]), 'unit')}</Text>
              </View>
              <Text style={ui.strong}>{fmt(attendance)}</Text>
            </View>
            <View style={[styles.track, styles.thin]}>
              <View style={[styles.fill, { width: `${share}%`, backgroundColor: KINDS[kind].tint }]} />
            </View>
          </View>
        );
      })}
      {kinds.length === 0 && (
        <Nothing
          icon="analytics-outline"
          title="No ministry units yet"
          text="Add your OCs, Embral campuses and services under Units, then reports will flow in here."
        />
      )}
    </Panel>
  );
}

function Skeleton() {
  const styles = useStyles();
  return (
    <View role="progressbar" aria-label="Loading" style={styles.page}>
      <View style={[styles.block, { height: 170 }]} />
      <View style={styles.tiles}>
        {[0, 1, 2, 3].map((at) => (
          <View key={at} style={[styles.block, styles.tile, { height: 86 }]} />
        ))}
      </View>
      <View style={[styles.block, { height: 200 }]} />
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { gap: 14 },
  old: { opacity: 0.55 },
  grow: { flex: 1, minWidth: 0 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 40 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  // Two to a row, however narrow the phone.
  tile: { flexGrow: 1, flexBasis: '44%', gap: 4, padding: 14 },
  figure: { color: colors.ink, fontSize: 22, lineHeight: 28, fontWeight: '800' },
  label: { color: colors.ink, fontSize: 13.5, lineHeight: 18, fontWeight: '600' },
  track: { height: 10, borderRadius: 5, overflow: 'hidden', backgroundColor: colors.raised },
  thin: { height: 6 },
  fill: { height: '100%', borderRadius: 5 },
  ministry: { gap: 6 },
  // Beside each other where both can be read.
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  button: { flexGrow: 1, flexBasis: 190 },
  centre: { textAlign: 'center' },
  block: { borderRadius: 18, backgroundColor: colors.raised, opacity: 0.8 },
}));
