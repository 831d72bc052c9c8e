import { memo, useMemo, useRef, useState } from 'react';
import { Text, useWindowDimensions, View } from 'react-native';
import { Avatar } from '#/core/Avatar';
import { Chips } from '#/core/Choice';
import { dotted, plural } from '#/core/format';
import { Card, useUi } from '#/core/kit';
import { useRows } from '#/core/rows';
import { themed } from '#/core/theme';
import { useArea } from '#/shepherds/area';
import { Btn } from '#/shepherds/kit/Btn';
import { goldInk } from '#/shepherds/kit/goldInk';
import { Label } from '#/shepherds/kit/Label';
import { MemberPicker } from '#/shepherds/kit/leaders';
import { Nothing } from '#/shepherds/kit/Nothing';
import { Panel } from '#/shepherds/kit/Panel';
import { Problem } from '#/shepherds/kit/Problem';
import { SkeletonRows } from '#/shepherds/kit/SkeletonRows';
import { TabList } from '#/shepherds/kit/TabPage';
import { Appoint } from '#/shepherds/leaders/Appoint';
import { readDirectory } from '#/shepherds/leaders/data';
import { type Appointed, type Appointment, appointmentOf, linesOf } from '#/shepherds/leaders/directory';
import { ROLES, type Role, roleTitle } from '#/shepherds/roles';

const EVERYONE = '';

/** The appointed leaders by level. Senior leadership appoints them here. */
export function LeaderList() {
  const styles = useStyles();
  const { rights } = useArea();
  const { data: leaders, error, reload } = useRows(['sc', 'leaders'], readDirectory, { keep: true });
  const [role, setRole] = useState<Role | null>(null);
  const [picking, setPicking] = useState(false);
  const searched = useRef('');
  const [edited, setEdited] = useState<Appointment | null>(null);
  const lines = useMemo(() => linesOf(leaders ?? [], role), [leaders, role]);
  const roles = useMemo(
    () => (Object.keys(ROLES) as Role[]).filter((key) => leaders?.some((leader) => leader.role === key)),
    [leaders],
  );
  // With its last leader a role loses its chip.
  if (role && !roles.includes(role)) setRole(null);
  const problem = <Problem text={error} onRetry={reload} />;
  return (
    <>
      <TabList
        data={lines}
        keyExtractor={(line) => ('leader' in line ? line.leader.user_id : line.heading)}
        renderItem={({ item }) =>
          'leader' in item ? (
            <Row leader={item.leader} onEdit={rights.isTop ? setEdited : undefined} />
          ) : (
            <View style={styles.heading}>
              <Label>{item.heading}</Label>
            </View>
          )
        }
        head={
          leaders && (
            <>
              {/* Offered only when the list was read: otherwise an appointed leader could be appointed anew. */}
              {rights.isTop && (
                <Btn icon="person-add" title="Appoint a leader" onPress={() => setPicking(true)} />
              )}
              <Chips
                row
                label="Role"
                items={[
                  { key: EVERYONE, label: `Everyone\u00a0· ${leaders.length}` },
                  ...roles.map((key) => ({ key, label: ROLES[key] })),
                ]}
                value={role ?? EVERYONE}
                onPick={(key) => setRole((key || null) as Role | null)}
              />
              {problem}
            </>
          )
        }
        empty={
          leaders?.length ? null : leaders ? (
            <Panel>
              <Nothing
                icon="people-outline"
                title="No leaders appointed yet"
                text={
                  rights.isTop
                    ? 'Appoint the senior pastor, coordinators and shepherds, and set who each one reports to.'
                    : 'Senior leadership appoints leaders here.'
                }
              />
            </Panel>
          ) : error ? (
            problem
          ) : (
            <SkeletonRows />
          )
        }
      />
      {picking && (
        <MemberPicker
          title="Who are you appointing?"
          searched={searched}
          onClose={() => setPicking(false)}
          onPick={(card) => {
            setPicking(false);
            setEdited(appointmentOf(card, leaders ?? []));
          }}
        />
      )}
      {edited && (
        <Appoint
          leader={edited}
          listed={leaders?.some(({ user_id }) => user_id === edited.user_id) ?? false}
          onClose={() => setEdited(null)}
        />
      )}
    </>
  );
}

interface RowProps {
  leader: Appointed;
  onEdit?(leader: Appointed): void;
}

const Row = memo(function Row({ leader, onEdit }: RowProps) {
  const styles = useStyles();
  const ui = useUi();
  const { width, fontScale } = useWindowDimensions();
  const { name, avatar_path, role, title, ministry, supervisor_name, active, units } = leader;
  return (
    <Card onPress={onEdit && (() => onEdit(leader))} style={[styles.card, !active && styles.inactive]}>
      <Avatar path={avatar_path} name={name} size={46} />
      <View style={styles.words}>
        <Text numberOfLines={2} style={ui.strong}>
          {name}
        </Text>
        <Text numberOfLines={2} style={styles.role}>
          {dotted(title || roleTitle(role), ministry)}
        </Text>
        {supervisor_name && (
          <Text numberOfLines={2} style={ui.mute}>
            Reports to {supervisor_name}
          </Text>
        )}
      </View>
      <View style={[styles.side, width < 400 * fontScale && styles.below]}>
        {units > 0 && (
          <>
            <Text style={ui.strong}>{plural(units, 'unit')}</Text>
            <Text style={ui.mute}>{leader.submitted_30} reports&nbsp;· 30d</Text>
          </>
        )}
        {leader.outstanding > 0 && <Text style={styles.overdue}>{leader.outstanding} overdue</Text>}
      </View>
    </Card>
  );
});

const useStyles = themed(({ colors, dark }) => ({
  heading: { marginTop: 8 },
  card: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 12,
    rowGap: 2,
    padding: 14,
  },
  inactive: { opacity: 0.5 },
  words: { flex: 1, minWidth: 0, gap: 1 },
  role: { color: goldInk(dark), fontSize: 13.5, lineHeight: 19, fontWeight: '700' },
  side: { alignItems: 'flex-end', gap: 2 },
  // On a narrow phone the figures stand under the name, which has the whole width.
  below: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    columnGap: 8,
    width: '100%',
    paddingLeft: 58,
  },
  overdue: {
    paddingHorizontal: 8,
    paddingVertical: 2,
    borderRadius: 9,
    overflow: 'hidden',
    backgroundColor: 'rgba(192,57,43,0.14)',
    color: colors.danger,
    fontSize: 12,
    lineHeight: 17,
    fontWeight: '800',
  },
}));
