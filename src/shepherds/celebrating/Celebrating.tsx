import { useState } from 'react';
import { Text, View } from 'react-native';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { dayKey } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Card, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useRows } from '#/core/rows';
import { Switch } from '#/core/Switch';
import { rightsOf, useStanding } from '#/core/standing';
import { GOLD, themed } from '#/core/theme';
import { CountUp } from '#/shepherds/celebrating/CountUp';
import { TILES } from '#/shepherds/celebrating/celebrated';
import { CELEBRATED, readCelebrated, readLive, showLive, unpublish } from '#/shepherds/celebrating/data';
import { Milestones } from '#/shepherds/celebrating/Milestones';
import { ThanksHero } from '#/shepherds/celebrating/ThanksHero';
import { Btn } from '#/shepherds/kit/Btn';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { PeriodPicker } from '#/shepherds/kit/PeriodPicker';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { lastMonth } from '#/shepherds/periods';

const PERIODS = [
  { key: 'week', label: 'This week' },
  { key: 'month', label: 'This month' },
  { key: 'quarter', label: 'This quarter' },
  { key: 'year', label: 'This year' },
  { key: 'custom', label: 'Choose dates' },
];

/** What the whole church sees of its ministry: figures, and milestones. Draws no frame of its own. */
export function Celebrating() {
  const styles = useStyles();
  const ui = useUi();
  const rights = rightsOf(useStanding());
  const all = useRows(CELEBRATED, readCelebrated, { keep: true });
  const [period, setPeriod] = useState('month');
  const [custom, setCustom] = useState(lastMonth);
  const [chosen, setChosen] = useState(0);
  const live = all.data?.live === true;
  const running = useRows(
    ['sc', 'celebrating', 'live', period, ...(period === 'custom' ? custom : [])],
    () => readLive(period, custom),
    { when: live, keep: period !== 'custom' },
  );
  const act = useAction(async (id: string) => {
    await unpublish(id);
    setChosen(0);
  });

  if (!all.data) return all.error ? <Unread text={all.error} onRetry={all.reload} /> : <SkeletonRows />;
  const { highlights, milestones } = all.data;
  const shown = highlights[Math.min(chosen, highlights.length - 1)];
  const figures = live ? running.data : shown?.metrics;
  const named =
    period === 'custom'
      ? `${phoneDate(custom[0])} – ${phoneDate(custom[1], 'year')}`
      : PERIODS.find(({ key }) => key === period)!.label;
  return (
    <View style={styles.page}>
      {rights.isTop && <LiveSwitch on={live} />}
      {live && (
        <PeriodPicker
          items={PERIODS}
          value={period}
          custom={custom}
          onChange={(next, pair) => {
            setPeriod(next);
            setCustom(pair);
          }}
        />
      )}
      {!live && highlights.length > 1 && (
        <Chips
          row
          label="Highlights"
          items={highlights.map(({ label }, key) => ({ key, label }))}
          value={highlights.indexOf(shown!)}
          onPick={(key) => setChosen(key ?? 0)}
        />
      )}
      {figures && (
        <>
          {live && running.error && (
            <Problem text={`${running.error} These are the last figures.`} onRetry={running.reload} />
          )}
          <ThanksHero figures={figures} title={live ? named : shown!.label} />
          <View style={styles.tiles}>
            {TILES.map(({ key, label, icon }) => (
              <Card key={key} style={styles.tile}>
                <View style={styles.sign}>
                  <Icon name={icon} size={19} color={GOLD} />
                </View>
                <CountUp value={figures[key]} style={styles.figure} />
                <Text style={ui.mute}>{label}</Text>
              </Card>
            ))}
          </View>
          <Text style={[ui.mute, styles.centre]}>
            {live
              ? `Approved reports from ${phoneDate(figures.from ?? dayKey())} to ${
                  period === 'custom' ? phoneDate(custom[1]) : 'today'
                }${figures.updated ? `\u00a0· updated ${phoneDate(figures.updated)}` : ''}`
              : `${phoneDate(shown!.from_date, 'year')} – ${phoneDate(shown!.to_date, 'year')}\u00a0· published ${phoneDate(shown!.published_at)}`}
            {'\u00a0· verified and approved by church leadership'}
          </Text>
        </>
      )}
      {!live && figures && shown && rights.isTop && (
        <Press
          // The next one takes its place.
          key={shown.id}
          disabled={act.busy}
          onPress={() => void act.go(shown.id)}
          style={styles.link}
        >
          <Text style={ui.error}>Unpublish “{shown.label}”</Text>
        </Press>
      )}
      <Problem text={act.error} />
      {!figures &&
        (live ? (
          running.error ? (
            <Unread text={running.error} onRetry={running.reload} />
          ) : (
            <SkeletonRows count={3} />
          )
        ) : (
          <Panel>
            <Nothing
              icon="ribbon-outline"
              title="Celebrating God’s Goodness"
              text="When church leadership shares the approved ministry figures, they will be celebrated here: souls won, baptisms, new communities and more."
            />
          </Panel>
        ))}
      <Milestones milestones={milestones} rights={rights} />
    </View>
  );
}

function Unread({ text, onRetry }: { text: string; onRetry(): void }) {
  return (
    <Panel>
      <Nothing icon="alert-circle-outline" title="Could not load the figures" text={text}>
        <Btn small kind="ghost" title="Try again" onPress={onRetry} />
      </Nothing>
    </Panel>
  );
}

/** Lets the church see figures as reports are approved. */
function LiveSwitch({ on }: { on: boolean }) {
  const turn = useAction(showLive);
  return (
    <Panel>
      <Switch
        label="Show live totals to the church"
        note="When on, the church sees this week, month, quarter and year from approved reports as they are approved. When off, only totals you publish show."
        on={on}
        disabled={turn.busy}
        onChange={(next) => void turn.go(next)}
      />
      <Problem text={turn.error} />
    </Panel>
  );
}

const useStyles = themed(({ colors }) => ({
  page: { gap: 14 },
  grow: { flex: 1, minWidth: 0, gap: 2 },
  tiles: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  // Two to a row, however narrow the phone.
  tile: { flexGrow: 1, flexBasis: '44%', gap: 4, padding: 14 },
  sign: {
    width: 36,
    height: 36,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: 'rgba(249,178,51,0.16)',
  },
  figure: { color: colors.ink, fontSize: 24, lineHeight: 31, fontWeight: '800' },
  centre: { textAlign: 'center' },
  link: { alignSelf: 'center', minHeight: 44, justifyContent: 'center', paddingHorizontal: 16 },
}));
