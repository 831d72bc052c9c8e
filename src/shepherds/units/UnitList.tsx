import { memo, useMemo, useState } from 'react';
import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { useAction } from '#/core/async';
import { Chips } from '#/core/Choice';
import { dotted } from '#/core/format';
import { Heard } from '#/core/Heard';
import { Icon } from '#/core/Icon';
import { Around, Press, useUi } from '#/core/kit';
import { phoneDate } from '#/core/months';
import { useMeant } from '#/core/taps';
import { GOLD, themed, useTheme } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { areaChanged } from '#/shepherds/data';
import { KIND_ORDER, KINDS, type Kind } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { goldInk } from '#/shepherds/kit/goldInk';
import { KindTile } from '#/shepherds/kit/KindTile';
import { Label } from '#/shepherds/kit/Label';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { Problem } from '#/shepherds/kit/Problem';
import { StatusPill } from '#/shepherds/kit/StatusPill';
import { TabList } from '#/shepherds/kit/TabPage';
import type { Leader, Unit } from '#/shepherds/types';
import { importGroups } from '#/shepherds/units/data';
import { imported, linesOf } from '#/shepherds/units/unit';

/** The ministry units by kind. */
export function UnitList() {
  const styles = useStyles();
  const ui = useUi();
  const { units, people, rights, open } = useArea();
  const [kind, setKind] = useState<Kind | null>(null);
  const [said, setSaid] = useState('');
  const lines = useMemo(() => linesOf(units, kind), [units, kind]);
  const leaders = useMemo(() => new Map(people.map((leader) => [leader.id, leader])), [people]);
  const take = useAction(async () => {
    setSaid('');
    try {
      setSaid(imported(await importGroups(units)));
    } finally {
      areaChanged();
    }
  });
  return (
    <TabList
      data={lines}
      keyExtractor={(line) => ('unit' in line ? line.unit.id : line.heading)}
      extraData={leaders}
      renderItem={({ item }) =>
        'unit' in item ? (
          <Row
            unit={item.unit}
            shepherd={leaders.get(item.unit.shepherd_id ?? '')}
            onOpen={(unit) => open({ sheet: 'unit', unit })}
            onReport={(unit) => open({ sheet: 'form', unit: unit.id })}
          />
        ) : (
          <View style={styles.heading}>
            <KindTile kind={item.heading} size={28} />
            <View style={styles.words}>
              <Label>{KINDS[item.heading].many}</Label>
            </View>
            <Text style={ui.mute}>{item.count}</Text>
          </View>
        )
      }
      head={
        <>
          <Chips
            row
            label="Kind"
            items={[
              { key: 'all', label: `All\u00a0· ${units.length}` },
              ...KIND_ORDER.map((key) => ({ key, label: KINDS[key].short, icon: KINDS[key].icon })),
            ]}
            value={kind ?? 'all'}
            onPick={(key) => setKind(key === 'all' ? null : (key as Kind))}
          />
          {rights.canManage && (
            <View style={styles.buttons}>
              <Btn
                small
                icon="add-circle"
                title="Add a unit"
                onPress={() => open({ sheet: 'editUnit', kind: kind ?? 'oc' })}
                style={styles.button}
              />
              <Btn
                small
                kind="ghost"
                icon="download"
                title="Import OCs"
                busy={take.busy}
                onPress={() => void take.go()}
                style={styles.button}
              />
            </View>
          )}
          <Problem text={take.error} />
          {said ? <Heard style={ui.mute}>{said}</Heard> : null}
        </>
      }
      empty={
        <Panel>
          <Nothing
            icon="grid-outline"
            title="No units yet"
            text={
              rights.canManage
                ? 'Add your Orvane Communities, Embral campuses, services and departments. Each gets its own ID and shepherd.'
                : 'Your coordinator will add your ministry unit here.'
            }
          />
        </Panel>
      }
    />
  );
}

interface RowProps {
  unit: Unit;
  shepherd?: Leader;
  onOpen(unit: Unit): void;
  onReport(unit: Unit): void;
}

const Row = memo(
  function Row({ unit, shepherd, onOpen, onReport }: RowProps) {
    const styles = useStyles();
    const ui = useUi();
    const { colors } = useTheme();
    const { latest } = unit;
    const open = () => onOpen(unit);
    return (
      <Around
        onPress={open}
        style={[ui.card, styles.card, !unit.active && styles.inactive]}
        held={ui.pressed}
      >
        <View style={[styles.line, styles.top]}>
          <Text style={styles.code}>{unit.code}</Text>
          {!unit.active && <Text style={[styles.code, { color: colors.danger }]}>INACTIVE</Text>}
          {unit.locked && <Icon name="lock-closed" size={13} color={GOLD} />}
          <View style={[styles.line, styles.latest]}>
            <Text numberOfLines={1} style={ui.mute}>
              {latest ? phoneDate(latest.activity_date) : 'No reports'}
            </Text>
            {latest && <StatusPill status={latest.status} />}
          </View>
        </View>
        <Text role="button" onPress={useMeant(open)} numberOfLines={2} style={ui.strong}>
          {unit.name}
        </Text>
        <View style={styles.line}>
          <View style={[styles.words, styles.about]}>
            <Text numberOfLines={2} style={ui.mute}>
              {dotted(unit.area, unit.meets) || ' '}
            </Text>
            <View style={styles.line}>
              {shepherd ? (
                <Avatar path={shepherd.avatar_path} name={shepherd.name} size={22} />
              ) : (
                <Icon name="person-outline" size={18} color={colors.mute} />
              )}
              <Text numberOfLines={2} style={[ui.mute, styles.words]}>
                {shepherd?.name ?? 'No shepherd yet'}
              </Text>
            </View>
          </View>
          <Press aria-label={`Report on ${unit.name}`} onPress={() => onReport(unit)} style={styles.report}>
            <Icon name="add" size={16} color={colors.onGold} />
            <Text style={styles.reportText}>Report</Text>
          </Press>
        </View>
      </Around>
    );
  },
  (before, after) => before.unit === after.unit && before.shepherd === after.shepherd,
);

const useStyles = themed(({ colors, dark }) => ({
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  button: { flexGrow: 1 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 10, marginTop: 8 },
  words: { flex: 1, minWidth: 0 },
  card: { gap: 2, padding: 14 },
  top: { flexWrap: 'wrap' },
  latest: { marginLeft: 'auto' },
  about: { gap: 4 },
  inactive: { opacity: 0.55 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 7 },
  code: { color: goldInk(dark), fontSize: 11.5, lineHeight: 15, fontWeight: '800' },
  report: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    minHeight: 40,
    alignSelf: 'flex-end',
    paddingHorizontal: 14,
    borderRadius: 20,
    backgroundColor: GOLD,
  },
  reportText: { color: colors.onGold, fontSize: 13.5, fontWeight: '800' },
}));
