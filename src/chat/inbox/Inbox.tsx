import { useRef, useState } from 'react';
import { ActivityIndicator, FlatList, Text, View } from 'react-native';
import { EventsStrip } from '#/chat/events/EventsStrip';
import { useGroups } from '#/chat/group/useGroups';
import { AvatarPop } from '#/chat/inbox/AvatarPop';
import { type EntryHandlers, GroupEntry, TalkEntry } from '#/chat/inbox/EntryRow';
import { type Entry, entriesOf, type Filter, listed } from '#/chat/inbox/entries';
import { FilterChips } from '#/chat/inbox/FilterChips';
import { MyStory } from '#/chat/inbox/MyStory';
import { PickMember } from '#/chat/inbox/PickMember';
import { rowTime } from '#/chat/rowTime';
import { useConversations } from '#/chat/useConversations';
import type { AccountRecord } from '#/core/account';
import { firstName } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { useKept } from '#/core/kept';
import { member } from '#/core/keys';
import { Button, Press, useUi } from '#/core/kit';
import type { GoTo } from '#/core/navigation';
import { PopMenu } from '#/core/PopMenu';
import { type Person, person } from '#/core/people';
import type { Places } from '#/core/places';
import { refreshRows } from '#/core/rows';
import { SearchBox } from '#/core/SearchBox';
import { themed, useTheme } from '#/core/theme';
import { useSeenMany } from '#/social/presence';
import { StoryShelf } from '#/social/stories/StoryShelf';

const LABELS: Record<Filter, string> = {
  all: 'MESSAGES',
  unread: 'UNREAD',
  fav: 'FAVOURITES',
  groups: 'YOUR GROUPS',
};

const EMPTY: Record<Filter | 'search', [title: string, text: string]> = {
  groups: [
    'NO GROUPS YET',
    'Tap Create a group above (or the gold button) to make a private group with the people you choose.',
  ],
  unread: ['ALL CAUGHT UP', 'You have read every message.'],
  fav: ['NO FAVOURITES YET', 'Press and hold a chat to add it to your favourites.'],
  search: ['NO ONE FOUND', 'Try another name.'],
  all: ['NO PRIVATE CHATS YET', 'Tap the gold button to start a private chat with a member.'],
};

interface Props {
  account: AccountRecord;
  /** Whose stories show, or true while one is made. */
  story: Places['chat']['story'];
  menu: boolean;
  onMenu(open: boolean): void;
  say(text: string): void;
  goTo: GoTo;
}

/** The member's private conversations and groups, with stories and events above them. */
export function Inbox({ account, story, menu, onMenu, say, goTo }: Props) {
  const styles = useStyles();
  const ui = useUi();
  const { colors } = useTheme();
  const { user, profile } = account;
  const me = user.id;
  const talks = useConversations();
  const groups = useGroups(me);
  const [favourites, setFavourites] = useKept(member.favourites);
  const [search, setSearch] = useState('');
  const [filter, setFilter] = useState<Filter>('all');
  const [pictured, setPictured] = useState<Person | null>(null);
  const [picking, setPicking] = useState(false);
  const seen = useSeenMany((talks.data ?? []).map((row) => row.partner));

  const entries = talks.data ? entriesOf(talks.data, groups.data ?? []) : [];
  const shown = listed(entries, { filter, search, favourites });
  const unread = entries.filter((entry) => entry.unread > 0).length;
  const newGroup = () => goTo('chat', { make: true });
  const openProfile = (id: string) => goTo('profile', { id });

  const touches = useRef({} as EntryHandlers).current;
  Object.assign(touches, {
    openTalk: ({ partner }) => goTo('chat', { dm: partner }),
    openGroup: ({ id }) => goTo('chat', { group: id }),
    enlarge: (row) => setPictured(person(row)),
    favour({ partner, name }) {
      const had = favourites.includes(partner);
      setFavourites((all) => (had ? all.filter((each) => each !== partner) : [...all, partner])).catch(
        () => {},
      );
      const first = firstName(name, 'Member');
      say(had ? `${first} removed from Favourites` : `${first} added to Favourites ⭐`);
    },
  } satisfies EntryHandlers);

  const draw = ({ row, group, last_at }: Entry) => {
    const time = rowTime(last_at);
    if (group) return <GroupEntry group={group} time={time} touches={touches} />;
    const { partner } = row;
    return (
      <TalkEntry
        row={row}
        time={time}
        starred={favourites.includes(partner)}
        online={seen.isOn(partner)}
        seen={seen.line(partner)}
        touches={touches}
      />
    );
  };

  const [title, text] = EMPTY[filter === 'all' && search.trim() ? 'search' : filter];
  const emptyIcon: IconName = filter === 'fav' ? 'star-outline' : 'chatbubbles-outline';
  const missing = [talks, groups].find(({ data }) => !data);
  const nothing = !missing ? (
    <View style={styles.empty}>
      <Icon name={emptyIcon} size={34} color={colors.mute} />
      <Text style={ui.emptyTitle}>{title}</Text>
      <Text style={ui.emptyText}>{text}</Text>
    </View>
  ) : missing.error ? (
    <View style={styles.empty}>
      <Text style={ui.emptyText}>{missing.error}</Text>
      <Button title="Try again" onPress={missing.reload} style={styles.middle} />
    </View>
  ) : (
    <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" style={styles.empty} />
  );

  const head = (
    <>
      <View style={styles.top}>
        <SearchBox
          label="Search chats and groups"
          value={search}
          onChangeText={setSearch}
          style={styles.search}
        />
        <MyStory onPress={() => goTo('chat', { story: true })} />
      </View>
      <StoryShelf
        me={{ id: me, name: profile.name, avatar_path: profile.avatar_path }}
        leader={profile.is_admin}
        thumbs
        open={story}
        onOpen={(open) => goTo('chat', open ? { story: open } : { view: 'inbox' })}
        onProfile={openProfile}
        say={say}
      />
      <FilterChips value={filter} counts={{ unread, groups: groups.data?.length }} onPick={setFilter} />
      <EventsStrip onOpen={(event) => goTo('chat', { events: event ?? true })} />
      {filter === 'groups' ? (
        <Press aria-label="Create a new group" onPress={newGroup} style={styles.create} held={ui.pressed}>
          <View style={styles.plate}>
            <Icon name="people" size={22} color={colors.onGold} />
          </View>
          <View style={styles.fill}>
            <Text style={ui.strong}>Create a group</Text>
            <Text style={ui.mute}>Choose the people, give it a name and a picture</Text>
          </View>
        </Press>
      ) : null}
      <Text role="heading" style={styles.label}>
        {LABELS[filter]}
      </Text>
    </>
  );

  return (
    <View style={styles.fill}>
      <FlatList
        data={shown}
        extraData={[seen, favourites]}
        keyExtractor={({ key }) => key}
        renderItem={({ item }) => draw(item)}
        ListHeaderComponent={head}
        ListEmptyComponent={nothing}
        keyboardShouldPersistTaps="handled"
        refreshing={false}
        onRefresh={() => {
          talks.reload();
          groups.reload();
          refreshRows(['stories']);
          refreshRows(['personEvents']);
        }}
        contentContainerStyle={styles.list}
      />
      <Press
        aria-label={filter === 'groups' ? 'Create a new group' : 'Start a new private chat'}
        onPress={filter === 'groups' ? newGroup : () => setPicking(true)}
        style={styles.gold}
        held={styles.held}
      >
        <Icon name={filter === 'groups' ? 'people' : 'chatbubble-ellipses'} size={25} color={colors.onGold} />
      </Press>
      {menu ? (
        <PopMenu
          top={150}
          onClose={() => onMenu(false)}
          items={[
            { icon: 'person-outline', text: 'My profile', fn: () => openProfile(me) },
            { icon: 'people-outline', text: 'New group', fn: newGroup },
            { icon: 'calendar-outline', text: 'Events', fn: () => goTo('chat', { events: true }) },
            '-',
            { icon: 'chatbubble-outline', text: 'New private chat', fn: () => setPicking(true) },
          ]}
        />
      ) : null}
      {picking ? (
        <PickMember
          onClose={() => setPicking(false)}
          onPick={({ id }) => {
            setPicking(false);
            goTo('chat', { dm: id });
          }}
        />
      ) : null}
      {pictured ? <AvatarPop person={pictured} onClose={() => setPictured(null)} /> : null}
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  fill: { flex: 1, minWidth: 0 },
  list: { width: '100%', maxWidth: 820, alignSelf: 'center', paddingBottom: 96 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 16, paddingTop: 8 },
  search: { flex: 1, minWidth: 0 },
  create: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 68,
    marginHorizontal: 16,
    marginBottom: 8,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  plate: {
    width: 42,
    height: 42,
    borderRadius: 21,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  label: {
    paddingHorizontal: 18,
    paddingVertical: 6,
    color: colors.mute,
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '800',
    letterSpacing: 0.6,
  },
  empty: { alignItems: 'center', gap: 8, paddingHorizontal: 34, paddingVertical: 40 },
  middle: { alignSelf: 'center', marginTop: 8 },
  gold: {
    position: 'absolute',
    right: 18,
    bottom: 18,
    width: 58,
    height: 58,
    borderRadius: 29,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
    boxShadow: '0px 6px 18px rgba(12,2,14,0.35)',
  },
  held: { transform: [{ scale: 0.94 }] },
}));
