import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { AddToRoster, NEW_DUTY } from '#/church/serving/AddToRoster';
import { removeDuty, setStatus } from '#/church/serving/data';
import { planReminders } from '#/church/serving/reminders';
import { byDay, type Duty, dutyName, niceDay, teamName } from '#/church/serving/roster';
import { refreshRoster, useRoster } from '#/church/serving/useRoster';
import { Avatar } from '#/core/Avatar';
import { useAction, useRowAction } from '#/core/async';
import { Failure } from '#/core/Failure';
import { Icon } from '#/core/Icon';
import { Button, Card, IconButton, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { Answer } from '#/core/Page';
import { RED, size, themed, useTheme } from '#/core/theme';
import { useBegun } from '#/core/typed';

/** The member's own duties, and who serves on the next days. Leaders put it together here. */
export function ServingRoster({ me, leader }: { me: string; leader: boolean }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const roster = useRoster();
  const [duty, setDuty] = useBegun('duty', NEW_DUTY);
  // By itself it opens only with somebody picked: it takes whoever comes for their own duties down to it.
  const [adding, setAdding] = useState(duty.member !== null);
  const mine = roster.data?.filter(({ user_id }) => user_id === me) ?? null;
  const fresh = roster.data !== null && !roster.loading && !roster.error;
  useEffect(() => {
    // What the phone remembers, or half an answer, must not cancel anything.
    if (fresh && mine) planReminders(mine);
  }, [fresh, roster.data]);

  return (
    <>
      <Card style={styles.card}>
        <View style={styles.head}>
          <Icon name="calendar" size={20} color={colors.accent} />
          <Text role="heading" style={ui.strong}>
            My serving
          </Text>
        </View>
        <ListState
          of={{ ...roster, data: mine }}
          empty="You’re not on the roster in the next 4 weeks. When a leader adds you, it shows here and you get a reminder the evening before."
        />
        {mine?.map((duty) => (
          <Mine key={duty.id} duty={duty} />
        ))}
      </Card>
      {roster.data && roster.data.length > 0 && <Everybody duties={roster.data} leader={leader} />}
      {leader &&
        (adding ? (
          <Answer>
            <AddToRoster
              duty={duty}
              onChange={setDuty}
              onClose={() => {
                setDuty(NEW_DUTY);
                setAdding(false);
              }}
            />
          </Answer>
        ) : (
          <Button title="+ Add someone to the roster" outline onPress={() => setAdding(true)} />
        ))}
    </>
  );
}

function Mine({ duty }: { duty: Duty }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const away = duty.status === 'swap';
  const change = useAction(async () => {
    await setStatus(duty.id, away ? 'on' : 'swap');
    refreshRoster();
  });
  return (
    <View style={[styles.mine, away && { borderColor: colors.danger }]}>
      <Text style={ui.strong}>{dutyName(duty)}</Text>
      <Text style={ui.mute}>{niceDay(duty.day)}</Text>
      {away && <Text style={ui.error}>You asked for a swap. A leader will sort it out.</Text>}
      <Failure text={change.error} />
      <Button
        title={away ? 'I can now' : 'Can’t make it'}
        outline
        turns={change.busy}
        onPress={() => void change.go()}
        style={styles.change}
      />
    </View>
  );
}

function Everybody({ duties, leader }: { duties: Duty[]; leader: boolean }) {
  const styles = useStyles();
  const ui = useUi();
  const remove = useRowAction(async (id: string) => {
    await removeDuty(id);
    refreshRoster();
  });
  return (
    <Card style={styles.card}>
      <Text role="heading" style={ui.strong}>
        Who’s serving
      </Text>
      <Failure text={remove.error} />
      {byDay(duties).map(({ day, teams }) => (
        <View key={day} style={styles.day}>
          <Text style={styles.kicker}>{niceDay(day).toUpperCase()}</Text>
          {teams.map(({ ministry, people }) => (
            <View key={ministry} style={styles.team}>
              <Text style={styles.teamName}>{teamName(ministry)}</Text>
              {people.map((duty) => (
                <Person
                  key={duty.id}
                  duty={duty}
                  onRemove={leader ? () => void remove.go(duty.id) : undefined}
                />
              ))}
            </View>
          ))}
        </View>
      ))}
    </Card>
  );
}

function Person({ duty, onRemove }: { duty: Duty; onRemove?(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const name = duty.name || 'Member';
  return (
    <View style={[styles.person, onRemove && styles.removable]}>
      <Avatar path={duty.avatar_path} name={name} size={26} />
      <View style={styles.grow}>
        <Text style={ui.body}>
          {name}
          {duty.role && <Text style={ui.mute}>&nbsp;· {duty.role}</Text>}
        </Text>
        {duty.status === 'swap' && <Text style={styles.swap}>NEEDS SWAP</Text>}
      </View>
      {onRemove && (
        <IconButton
          icon="close-circle"
          label={`Remove ${name}`}
          color={colors.mute}
          onPress={onRemove}
          bare
          style={styles.remove}
        />
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  card: { gap: 12 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  mine: {
    gap: 4,
    padding: 14,
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: colors.line,
    backgroundColor: colors.raised,
  },
  change: { marginTop: 8 },
  day: { gap: 8, paddingTop: 12, borderTopWidth: 1, borderTopColor: colors.line },
  kicker: { color: colors.link, fontSize: size.small, lineHeight: 17, fontWeight: '800', letterSpacing: 0.8 },
  team: { gap: 4 },
  teamName: { color: colors.mute, fontSize: size.note, lineHeight: 19, fontWeight: '700' },
  person: { flexDirection: 'row', alignItems: 'center', gap: 10, minHeight: 34 },
  removable: { minHeight: 44 },
  grow: { flex: 1 },
  swap: { color: RED, fontSize: size.tiny, lineHeight: 15, fontWeight: '800', letterSpacing: 0.8 },
  remove: { marginRight: -10 },
}));
