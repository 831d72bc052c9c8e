import { type ReactNode, useContext, useEffect, useLayoutEffect, useMemo, useState } from 'react';
import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';
import { quietly } from '#/core/async';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Lazily } from '#/core/Lazily';
import { ActiveContext, type Move, MoveContext, useArrival, useIsActive } from '#/core/navigation';
import type { MoreTarget } from '#/core/places';
import { rightsOf, useStanding } from '#/core/standing';
import { GOLD, size } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { type Area, type Sheet, shareArea, type TabKey, useAreaRows, useSharedArea } from '#/shepherds/area';
import { areaChanged, readReport } from '#/shepherds/data';
import { Header } from '#/shepherds/kit/Header';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { Problem } from '#/shepherds/kit/Problem';
import { TabPage } from '#/shepherds/kit/TabPage';
import { FiguresAhead } from '#/shepherds/overview/useFigures';
import { roleTitle } from '#/shepherds/roles';
import { CHOOSER, PUBLIC_FIGURES, SHEETS, TABS } from '#/shepherds/tabs';
import type { Report, ReportFilter } from '#/shepherds/types';

interface Props {
  target?: MoreTarget | null;
  /** Back to where the member came from. */
  leave(): void;
}

/** The leaders' administration: lets in who has a role, and hosts its tabs and sheets. */
export function ShepherdsCorner({ target, leave }: Props) {
  const standing = useStanding();
  const { account, role, known, error, reload } = standing;
  const me = account?.user.id ?? '';
  const rights = rightsOf(standing);
  const { access, admin } = rights;
  const area = useAreaRows(access);

  useEffect(() => {
    if (access) quietly(TABS[0]!.load);
  }, [access]);

  const [tab, setTab] = useState<TabKey>('overview');
  const [visited, setVisited] = useState<TabKey[]>(['overview']);
  const [filter, setFilter] = useState<Partial<ReportFilter> | null>(null);
  /** The one in front stands last. */
  const [sheets, setSheets] = useState<Sheet[]>([]);
  /** Counts how often the choice of a unit began anew; 0 while none is asked for. */
  const [choosing, setChoosing] = useState(0);
  const [said, say] = useToast(5000);

  const move = useContext(MoveContext);
  /** A notice of the area's own takes no form away: its report lies over them. One that leads elsewhere does. */
  const staying = useMemo<Move>(
    () => ({
      sent: false,
      get broken() {
        return move?.broken;
      },
    }),
    [move],
  );

  const showTab = (key: TabKey) => {
    setVisited((before) => (before.includes(key) ? before : [...before, key]));
    setTab(key);
    if (key !== 'reports') setFilter(null);
  };

  const { data } = area;
  const ownName = account?.profile.name || 'You';
  const shared = useMemo<Area | null>(() => {
    if (!data) return null;
    const names = new Map([
      [me, ownName],
      ...[...data.people, ...(data.named ?? [])].map(({ id, name }): [string, string] => [id, name]),
    ]);
    const showReports = (next: Partial<ReportFilter>) => {
      showTab('reports');
      setFilter(next);
    };
    return {
      me,
      rights,
      units: data.units,
      people: data.people,
      nameOf: (id) => names.get(id ?? ''),
      open: (next) => setSheets((now) => over(now.slice(0, -1), next)),
      offer: (next) => setSheets((now) => (now.length ? now : [next])),
      close(kind, text = '') {
        setSheets((now) => without(now, kind));
        say(text);
      },
      say,
      showTab,
      showReports,
      saved(report, sent) {
        setSheets((now) =>
          sent ? over(without(now, 'form'), { sheet: 'sent', report }) : without(now, 'form'),
        );
        if (!choosing) showReports({ who: 'mine' });
      },
      chooseUnit: () => setChoosing(1),
    };
  }, [data, me, ownName, JSON.stringify(rights), choosing > 0]);
  useLayoutEffect(() => {
    if (shared) shareArea(shared);
  }, [shared]);
  const ready = useSharedArea()?.me === me && data !== null;

  useArrival(
    target,
    ({ report: id }) =>
      id &&
      quietly(async () => {
        const report = await readReport(id);
        // Whatever was begun stays under it.
        if (report) setSheets((now) => over(now, { sheet: 'report', report }));
      }),
    ready,
  );

  const afterSending = ({ unit_id }: Report) => ({
    onDone() {
      setSheets((now) => without(now, 'sent'));
      // A leader who came from the choice of a unit returns to its first page.
      if (choosing) setChoosing(choosing + 1);
    },
    onAnother() {
      setSheets((now) => {
        const others = without(now, 'sent');
        return choosing ? over(others, { sheet: 'form', unit: unit_id, only: true }) : others;
      });
      if (!choosing) setChoosing(1);
    },
  });

  if (!access) {
    return (
      <Frame onBack={leave}>
        {known ? (
          <TabPage>
            <Panel>
              <Nothing
                icon="lock-closed-outline"
                title="For church leaders"
                text="Rivaderir Evavar is the private reporting space for shepherds, coordinators and senior leadership. Ask church leadership to appoint you."
              />
            </Panel>
            <Lazily load={PUBLIC_FIGURES} props={{}} />
          </TabPage>
        ) : (
          <Waiting error={error} onRetry={reload} />
        )}
      </Frame>
    );
  }
  const above = (
    <>
      {ready &&
        sheets.map((sheet) => (
          // Another report takes the place of the one that is open.
          <MoveContext key={keyOf(sheet)} value={sheet.sheet === 'report' ? move : staying}>
            <Lazily
              load={SHEETS[sheet.sheet]}
              props={{
                ...sheet,
                ...(sheet.sheet === 'sent' ? afterSending(sheet.report) : { plain: choosing > 0 }),
              }}
            />
          </MoveContext>
        ))}
      <Toast text={said} />
    </>
  );
  if (choosing && ready) {
    const back = () => {
      setChoosing(0);
      areaChanged();
    };
    return (
      <View style={styles.frame}>
        <Lazily key={choosing} load={CHOOSER} props={{ onBack: back }} />
        {above}
      </View>
    );
  }
  return (
    <Frame
      onBack={leave}
      badge={admin && role === null ? 'App Administrator' : roleTitle(role ?? '')}
      tabs={<TabBar tab={tab} onTab={showTab} />}
    >
      {ready ? (
        TABS.filter(({ key }) => visited.includes(key)).map(({ key, load }) => (
          <MoveContext key={key} value={staying}>
            <Tab front={key === tab}>
              <Lazily load={load} props={key === 'reports' ? { filter } : {}} />
            </Tab>
          </MoveContext>
        ))
      ) : (
        <>
          <FiguresAhead />
          <Waiting error={area.error} onRetry={area.reload} />
        </>
      )}
      {above}
    </Frame>
  );
}

const without = (sheets: Sheet[], kind: Sheet['sheet']) => sheets.filter(({ sheet }) => sheet !== kind);
const over = (sheets: Sheet[], next: Sheet) => [...without(sheets, next.sheet), next];

/** What a sheet shows: another report in the same sheet is another sheet. */
const keyOf = (sheet: Sheet): string => {
  const of = 'report' in sheet ? sheet.report?.id : 'unit' in sheet ? sheet.unit : '';
  return `${sheet.sheet}:${typeof of === 'object' ? of.id : of}`;
};

interface FrameProps {
  onBack(): void;
  badge?: string;
  tabs?: ReactNode;
  children?: ReactNode;
}

function Frame({ onBack, badge, tabs, children }: FrameProps) {
  const role = badge && (
    <View style={styles.badge}>
      <Icon name="shield-checkmark" size={14} color={GOLD} />
      <Text numberOfLines={1} style={styles.role}>
        {badge}
      </Text>
    </View>
  );
  return (
    <View style={styles.frame}>
      <Header kicker="MINISTRY OVERSIGHT" title="Rivaderir Evavar" onBack={onBack} sub={role}>
        {tabs}
      </Header>
      {children}
    </View>
  );
}

function TabBar({ tab, onTab }: { tab: TabKey; onTab(key: TabKey): void }) {
  return (
    <View role="tablist" style={styles.bar}>
      {TABS.map(({ key, label, icon }) => {
        const on = key === tab;
        return (
          <Press key={key} role="tab" aria-selected={on} onPress={() => onTab(key)} style={styles.tab}>
            <Icon name={on ? icon : `${icon}-outline`} size={20} color={on ? GOLD : DIM} />
            <Text maxFontSizeMultiplier={1.15} numberOfLines={1} style={[styles.label, on && styles.current]}>
              {label}
            </Text>
            <View style={[styles.line, on && styles.under]} />
          </Press>
        );
      })}
    </View>
  );
}

/** Keeps its state while another tab is in front. */
function Tab({ front, children }: { front: boolean; children: ReactNode }) {
  const active = useIsActive();
  return (
    <ActiveContext value={active && front}>
      <View style={front ? styles.frame : styles.hidden}>{children}</View>
    </ActiveContext>
  );
}

function Waiting({ error, onRetry }: { error: string | null; onRetry(): void }) {
  return (
    <View style={styles.waiting}>
      {error ? (
        <Problem text={error} onRetry={onRetry} />
      ) : (
        <ActivityIndicator color={GOLD} accessibilityLabel="Loading" />
      )}
    </View>
  );
}

const DIM = 'rgba(255,255,255,0.7)';

const styles = StyleSheet.create({
  frame: { flex: 1 },
  hidden: { display: 'none' },
  badge: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  role: { flexShrink: 1, color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '600' },
  bar: { flexDirection: 'row', width: '100%', maxWidth: 820, alignSelf: 'center' },
  tab: { flex: 1, alignItems: 'center', gap: 3, minHeight: 50, paddingTop: 4 },
  label: { color: DIM, fontSize: size.tiny, lineHeight: 15, fontWeight: '600' },
  current: { color: '#FFFFFF', fontWeight: '800' },
  line: { width: 26, height: 3, marginTop: 'auto', borderTopLeftRadius: 2, borderTopRightRadius: 2 },
  under: { backgroundColor: GOLD },
  waiting: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 28 },
});
