import { useEffect, useState } from 'react';
import { Text, View } from 'react-native';
import { AddCommunity } from '#/church/groups/AddCommunity';
import { CommunityPage } from '#/church/groups/CommunityPage';
import { type HomeGroup, joinGroup, leaveGroup, readGroups } from '#/church/groups/data';
import { useAccount } from '#/core/account';
import { dotted } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Button, Card, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { type GoTo, useBackLayer } from '#/core/navigation';
import { Answer } from '#/core/Page';
import { refreshRows, useRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { GOLD, size, themed } from '#/core/theme';

const KEY = ['home-groups'] as const;

/** The church's home groups; a member's own one opens by itself. */
export function Communities({ goTo }: { goTo: GoTo }) {
  const ui = useUi();
  const [account] = useAccount();
  const leader = account?.profile.is_admin === true;
  const groups = useRows(KEY, readGroups, { keep: true, when: hasBackend });
  const [chosen, setChosen] = useState<string | null>(null);
  const [adding, setAdding] = useState(false);
  const mine = groups.data?.find((group) => group.mine)?.id;
  useEffect(() => {
    if (mine) setChosen((now) => now ?? mine);
  }, [mine]);

  const join = async ({ id }: HomeGroup) => {
    if (!account) return goTo('more', { section: 'member', after: 'communities' });
    await joinGroup(account.user.id, id);
    refreshRows(KEY);
  };
  const leave = async ({ id }: HomeGroup) => {
    if (account) await leaveGroup(account.user.id);
    setChosen((now) => (now === id ? null : now));
    refreshRows(KEY);
  };

  const open = groups.data?.find(({ id }) => id === chosen);
  // A member's own group is where they came in: no list lies behind it.
  useBackLayer(open !== undefined && !open.mine, () => setChosen(null));
  if (open)
    return (
      <CommunityPage
        key={open.id}
        group={open}
        goTo={goTo}
        leader={leader}
        onBack={() => setChosen(null)}
        onJoin={() => join(open)}
        onLeave={() => leave(open)}
      />
    );
  const list = hasBackend ? groups : { ...groups, data: [] };
  return (
    <>
      <Text style={ui.body}>
        Hostel fellowships during the week. Join yours to see when it meets and talk with your group.
      </Text>
      <ListState of={list} />
      {list.data?.length === 0 && (
        <Card>
          <Text style={ui.mute}>Orvane Communities will appear here when the church adds them.</Text>
        </Card>
      )}
      {list.data?.map((group) => (
        <Row key={group.id} group={group} onOpen={() => setChosen(group.id)} />
      ))}
      {leader &&
        (adding ? (
          <Answer>
            <AddCommunity onClose={() => setAdding(false)} onDone={() => refreshRows(KEY)} />
          </Answer>
        ) : (
          <Button title="+ Add an Orvane Community" outline onPress={() => setAdding(true)} />
        ))}
    </>
  );
}

function Row({ group, onOpen }: { group: HomeGroup; onOpen(): void }) {
  const styles = useStyles();
  const ui = useUi();
  const { name, place, meets, mine, members } = group;
  const line = dotted(place, meets);
  return (
    <Card onPress={onOpen} style={styles.row}>
      <View style={styles.badge}>
        <Icon name="home" size={20} color={GOLD} />
      </View>
      <View style={styles.words}>
        <Text style={ui.strong}>{name}</Text>
        {line !== '' && <Text style={ui.mute}>{line}</Text>}
      </View>
      {mine ? <Text style={styles.mine}>MINE</Text> : <Text style={ui.mute}>{members} 👥</Text>}
    </Card>
  );
}

const useStyles = themed(({ colors }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 14, padding: 14 },
  badge: {
    width: 42,
    height: 42,
    borderRadius: 14,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#3A0A3E',
  },
  words: { flex: 1, minWidth: 0, gap: 2 },
  mine: {
    overflow: 'hidden',
    paddingHorizontal: 9,
    paddingVertical: 3,
    borderRadius: 10,
    backgroundColor: colors.gold,
    color: colors.onGold,
    fontSize: size.tiny,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 0.8,
  },
}));
