import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { Text, View } from 'react-native';
import { Board } from '#/church/groups/Board';
import { type GroupMember, type HomeGroup, readBoard, readPeople } from '#/church/groups/data';
import { useAccount } from '#/core/account';
import { useAction } from '#/core/async';
import { PartSwitch } from '#/core/Choice';
import { openLink } from '#/core/contact';
import { Failure } from '#/core/Failure';
import { plural } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Card, IconButton, Press } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { type GoTo, useIsActive } from '#/core/navigation';
import { PersonRow } from '#/core/PersonRow';
import { type Rows, refreshRows, useRows } from '#/core/rows';
import { GOLD, size, themed, useTheme } from '#/core/theme';

const EVERY = 20_000;
const TABS = [
  { key: 'board', label: 'Group board' },
  { key: 'people', label: 'Members' },
] as const;

interface Props {
  group: HomeGroup;
  goTo: GoTo;
  leader: boolean;
  onBack(): void;
  onJoin(): Promise<void>;
  onLeave(): Promise<void>;
}

/** One home group; its board and members are for those who belong to it, and for leaders. */
export function CommunityPage({ group, goTo, leader, onBack, onJoin, onLeave }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const change = useAction(group.mine ? onLeave : onJoin);
  return (
    <>
      <Press onPress={onBack} style={styles.back}>
        <Icon name="chevron-back" size={18} color={colors.link} />
        <Text style={styles.backText}>All communities</Text>
      </Press>
      <Banner group={group} goTo={goTo} busy={change.busy} onChange={() => void change.go()} />
      <Failure text={change.error} />
      {(group.mine || leader) && <Inside group={group} goTo={goTo} leader={leader} />}
    </>
  );
}

interface BannerProps extends Pick<Props, 'group' | 'goTo'> {
  busy: boolean;
  onChange(): void;
}

function Banner({ group, goTo, busy, onChange }: BannerProps) {
  const styles = useStyles();
  const [account] = useAccount();
  const { name, place, meets, about, leader_id, leader_name, members, mine } = group;
  const fact = (icon: IconName, text: string) => (
    <View style={styles.fact}>
      <Icon name={icon} size={17} color={GOLD} />
      <Text style={styles.factText}>{text}</Text>
    </View>
  );
  const join = account ? 'Join this community' : 'Sign in to join';
  return (
    <View style={styles.banner}>
      <LinearGradient colors={['#22042A', '#5B1260']} start={[0, 0]} end={[1, 1]} style={styles.ground} />
      <Text style={styles.kicker}>ORVANE COMMUNITY</Text>
      <Text role="heading" style={styles.name}>
        {name}
      </Text>
      {place && fact('location', place)}
      {meets && fact('time', meets)}
      {leader_name &&
        (leader_id ? (
          <Press onPress={() => goTo('profile', { id: leader_id })} style={styles.leader}>
            {fact('person', `Led by ${leader_name}`)}
          </Press>
        ) : (
          fact('person', `Led by ${leader_name}`)
        ))}
      {about && <Text style={styles.about}>{about}</Text>}
      <View style={styles.foot}>
        {mine ? (
          <Button
            title="Leave"
            outline
            color="#FFFFFF"
            turns={busy}
            onPress={onChange}
            style={styles.leave}
          />
        ) : (
          <Button title={join} turns={busy} onPress={onChange} style={styles.join} />
        )}
        <Text style={styles.factText}>{plural(members, 'member')}</Text>
      </View>
    </View>
  );
}

function Inside({ group, goTo, leader }: Pick<Props, 'group' | 'goTo' | 'leader'>) {
  const [tab, setTab] = useState<'board' | 'people'>('board');
  const polled = { when: useIsActive(), every: EVERY };
  const board = useRows(['group-board', group.id], () => readBoard(group.id), { ...polled, keep: true });
  const people = useRows(['group-people', group.id], () => readPeople(group.id), polled);
  // A leader stays in here while they join or leave.
  const belonged = useRef(group.mine);
  useEffect(() => {
    if (belonged.current === group.mine) return;
    belonged.current = group.mine;
    refreshRows(['group-board', group.id]);
    refreshRows(['group-people', group.id]);
  }, [group.mine]);
  return (
    <>
      <PartSwitch items={TABS} value={tab} onPick={setTab} />
      {tab === 'board' ? (
        <Board group={group.id} messages={board} leader={leader} />
      ) : (
        <People people={people} goTo={goTo} />
      )}
    </>
  );
}

function People({ people, goTo }: { people: Rows<GroupMember[]>; goTo: GoTo }) {
  const styles = useStyles();
  return (
    <Card style={styles.people}>
      <ListState of={people} empty="Nobody has joined yet." />
      {people.data?.map(({ id, name, avatar_path, phone }) => (
        <View key={id} style={styles.person}>
          <PersonRow
            card={{ name, avatar_path }}
            size={32}
            line=""
            onPress={() => goTo('profile', { id })}
            style={styles.face}
          />
          {phone && (
            <IconButton icon="call" label={`Call ${name}`} onPress={() => openLink(`tel:${phone}`)} />
          )}
        </View>
      ))}
    </Card>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  back: { flexDirection: 'row', alignSelf: 'flex-start', alignItems: 'center', gap: 4, minHeight: 44 },
  backText: { color: colors.link, fontSize: size.body, fontWeight: '700' },
  banner: {
    overflow: 'hidden',
    gap: 8,
    padding: 20,
    borderRadius: 22,
    backgroundColor: '#3A0A3E',
    ...soft.up(3),
  },
  ground: { position: 'absolute', top: 0, right: 0, bottom: 0, left: 0 },
  kicker: { color: GOLD, fontSize: size.tiny, lineHeight: 16, fontWeight: '800', letterSpacing: 1.4 },
  name: { color: '#FFFFFF', fontSize: size.big, lineHeight: 30, fontWeight: '800' },
  fact: { flexDirection: 'row', alignItems: 'center', gap: 9 },
  factText: { flexShrink: 1, color: '#E9DBEC', fontSize: size.note, lineHeight: 20, fontWeight: '600' },
  leader: { justifyContent: 'center', minHeight: 44, marginVertical: -10 },
  about: { color: '#DCC6E0', fontSize: size.body, lineHeight: 22 },
  foot: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 14, marginTop: 6 },
  join: { boxShadow: 'none' },
  leave: { borderColor: 'rgba(255,255,255,0.4)', boxShadow: 'none' },
  people: { gap: 2 },
  person: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  face: { flex: 1 },
}));
