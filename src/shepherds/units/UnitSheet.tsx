import { Text, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { dotted, plural } from '#/core/format';
import { useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { BottomSheet } from '#/core/sheets';
import { themed } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { fmt, niceDate } from '#/shepherds/format';
import { kindOf } from '#/shepherds/kinds';
import { Btn } from '#/shepherds/kit/Btn';
import { KindTile } from '#/shepherds/kit/KindTile';
import { Label } from '#/shepherds/kit/Label';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { StatusPill } from '#/shepherds/kit/StatusPill';
import type { Unit } from '#/shepherds/types';
import { readRecent } from '#/shepherds/units/data';
import { usualAttendance } from '#/shepherds/units/unit';

/** One unit at a glance: who leads it, and how it goes. */
export function UnitSheet({ unit }: { unit: Unit }) {
  const styles = useStyles();
  const ui = useUi();
  const { people, rights, open, close } = useArea();
  const { data: reports, error } = useRows(['sc', 'recent', unit.id], () => readRecent(unit.id));
  const usual = usualAttendance(reports ?? []);
  const leaders = (
    [
      ['Shepherd', unit.shepherd_id],
      ['Assistant', unit.assistant_id],
      ['Supervisor', unit.supervisor_id],
    ] as const
  ).flatMap(([label, who]) => {
    const leader = people.find(({ id }) => id === who);
    return leader ? [{ label, ...leader }] : [];
  });
  return (
    <BottomSheet
      title={unit.name}
      onClose={() => close('unit')}
      foot={
        <View style={styles.foot}>
          {rights.canManage && (
            <Btn
              kind="ghost"
              icon="create"
              title="Edit unit"
              onPress={() => open({ sheet: 'editUnit', unit })}
              style={styles.button}
            />
          )}
          <Btn
            icon="add-circle"
            title="Write a report"
            onPress={() => open({ sheet: 'form', unit: unit.id })}
            style={styles.button}
          />
        </View>
      }
    >
      <View style={styles.line}>
        <KindTile kind={unit.kind} />
        <View style={styles.grow}>
          <Text style={ui.strong}>
            {unit.code}&nbsp;· {kindOf(unit.kind).label}
          </Text>
          <Text style={ui.mute}>{dotted(unit.area, unit.venue, unit.meets)}</Text>
        </View>
      </View>
      {leaders.map(({ label, id, name, avatar_path }) => (
        <View key={`${label} ${id}`} style={styles.line}>
          <Avatar path={avatar_path} name={name} size={26} />
          <Text style={[ui.body, styles.grow]}>{name}</Text>
          <Text style={ui.mute}>{label}</Text>
        </View>
      ))}
      {usual && (
        <View style={styles.usual}>
          <Text style={styles.figure}>{fmt(usual.average)}</Text>
          <Text style={[ui.mute, styles.grow]}>
            average attendance over the last {plural(usual.reports, 'approved report')}
          </Text>
        </View>
      )}
      <Label>Recent reports</Label>
      {!reports && (error ? <Problem text={error} /> : <SkeletonRows count={2} />)}
      {reports?.length === 0 && <Text style={ui.mute}>No reports yet.</Text>}
      {reports?.map(({ id, activity_date, status, data }) => (
        <View key={id} style={styles.line}>
          <Text style={[ui.body, styles.grow]}>{niceDate(activity_date)}</Text>
          <Text style={ui.strong}>{data.attendance === undefined ? '–' : fmt(data.attendance)}</Text>
          <StatusPill status={status} />
        </View>
      ))}
    </BottomSheet>
  );
}

const useStyles = themed(({ colors }) => ({
  line: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  grow: { flex: 1, minWidth: 0 },
  // Beside each other where both can be read.
  foot: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
  button: { flexGrow: 1 },
  usual: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 14,
    padding: 14,
    borderRadius: 16,
    backgroundColor: colors.raised,
  },
  figure: { color: colors.ink, fontSize: 32, lineHeight: 40, fontWeight: '800' },
}));
