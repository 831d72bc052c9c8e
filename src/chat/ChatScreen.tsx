import { type ComponentProps, type ReactNode, useEffect, useState } from 'react';
import { Animated, StyleSheet, Text, View } from 'react-native';
import { BarHead, HeadBar } from '#/chat/actions/SelectBar';
import { ChurchChat } from '#/chat/church/ChurchChat';
import { Conversation } from '#/chat/dm/Conversation';
import { EventsSheet } from '#/chat/events/EventsSheet';
import { GroupChat } from '#/chat/group/GroupChat';
import { NewGroup } from '#/chat/group/NewGroup';
import { useGroup } from '#/chat/group/useGroups';
import { HubHead } from '#/chat/hub/HubHead';
import { OnlineSheet } from '#/chat/hub/OnlineSheet';
import { type ChatPlace, type Pane, paneOf, usePlace } from '#/chat/hub/place';
import { usePanes } from '#/chat/hub/usePanes';
import { Inbox } from '#/chat/inbox/Inbox';
import { usePerson } from '#/chat/useConversations';
import { type AccountRecord, useAccount } from '#/core/account';
import { Icon } from '#/core/Icon';
import { Button, Empty, useUi } from '#/core/kit';
import { ListState } from '#/core/ListState';
import { dragsSideways } from '#/core/layout';
import { type GoTo, type ScreenProps, useBackLayer, useClosing } from '#/core/navigation';
import { refreshRows } from '#/core/rows';
import { hasBackend } from '#/core/settings';
import { createStore } from '#/core/store';
import { useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { unread } from '#/notices/unread';
import { useOnline } from '#/social/presence';

/** The chat tab. */
export function ChatScreen({ goTo, target }: ScreenProps<'chat'>) {
  const [account, ready] = useAccount();
  const me = account?.user.id;
  const place = usePlace(target, me);
  const [said, say] = useToast(2500);
  if (!hasBackend)
    return (
      <View style={styles.middle}>
        <Empty
          title="Live chat"
          text="Live chat is not connected yet. The church needs to finish setting up the chat server."
        />
      </View>
    );
  const props = { place, goTo, say };
  return (
    <View style={styles.fill}>
      {!ready ? (
        <Wait />
      ) : account && place.dm ? (
        <Private key={place.dm} {...props} me={account.user.id} id={place.dm} />
      ) : account && place.group ? (
        <Group key={place.group} {...props} me={account.user.id} id={place.group} />
      ) : (
        <Hub key={me} {...props} account={account} />
      )}
      <Toast text={said} />
    </View>
  );
}

interface Props {
  place: ChatPlace;
  goTo: GoTo;
  say(text: string): void;
}

const LOADING = { data: null, error: null, reload() {} };

const Wait = ({ of = LOADING }: Partial<ComponentProps<typeof ListState>>) => (
  <View style={styles.middle}>
    <ListState of={of} />
  </View>
);

/** Out of a conversation; one that isn't there for the member closes by itself. */
function useWayOut(goTo: GoTo, missing: boolean): () => void {
  const toInbox = useClosing(() => goTo('chat', { view: 'inbox' }));
  useBackLayer(true, toInbox);
  useEffect(() => {
    if (missing) toInbox();
  }, [missing]);
  return toInbox;
}

/** A private conversation in place of the panes. */
function Private({ me, id, goTo }: Props & { me: string; id: string }) {
  const { who, missing, state } = usePerson(id);
  const toInbox = useWayOut(goTo, missing);
  if (!who) return <Wait of={state} />;
  return (
    <Conversation
      me={me}
      partner={who}
      onBack={toInbox}
      onOpenProfile={(person) => goTo('profile', { id: person.id })}
      onNewGroup={(person) => goTo('chat', { make: person.id })}
    />
  );
}

/** A group's conversation in place of the panes. */
function Group({ me, id, goTo, say }: Props & { me: string; id: string }) {
  const { group, missing, state } = useGroup(id);
  const toInbox = useWayOut(goTo, missing);
  if (!group) return <Wait of={state} />;
  return (
    <GroupChat
      me={me}
      group={group}
      onBack={toInbox}
      onLeft={(said) => {
        toInbox();
        say(said);
      }}
      onOpenProfile={(person) => goTo('profile', { id: person })}
    />
  );
}

/** The church chat and the inbox behind one switch. */
function Hub({ place, goTo, say, account }: Props & { account: AccountRecord | null }) {
  const me = account?.user.id;
  const online = useOnline();
  const news = unread.use((now) => now.dm);
  const [open, setOpen] = useState<'menu' | 'online' | null>(null);
  /** A guest looks at the inbox, which asks them to sign in. */
  const [asked, setAsked] = useState(false);
  const pane = !me && asked ? 'inbox' : paneOf(place, Boolean(me));
  const show = (next: Pane) => {
    setAsked(next === 'inbox');
    goTo('chat', { view: next });
  };
  const toInbox = () => show('inbox');
  const [bar] = useState(() => createStore<ReactNode>(null));
  const panes = usePanes({ pane, signedIn: Boolean(me), onPane: show, goTo });
  useBackLayer(pane === 'inbox', () => show('church'));

  const tap = (next: Pane) => {
    if (next === pane && next === 'church') setOpen('online');
    else panes.slideTo(next);
  };
  const menu = { menu: open === 'menu', onMenu: (on: boolean) => setOpen(on ? 'menu' : null) };
  return (
    <View style={styles.fill}>
      <BarHead bar={bar}>
        <HubHead
          pane={pane}
          online={online}
          unread={news}
          onPane={tap}
          onMenu={pane === 'church' || me ? () => setOpen('menu') : undefined}
        />
      </BarHead>
      <Animated.View
        {...panes.panHandlers}
        style={[styles.fill, styles.pan, { transform: [{ translateX: panes.shift }] }]}
      >
        {pane === 'church' ? (
          <HeadBar.Provider value={bar}>
            <ChurchChat
              {...menu}
              account={account}
              onMembers={() => setOpen('online')}
              onPrivate={({ id }) => goTo('chat', { dm: id })}
              goTo={goTo}
            />
          </HeadBar.Provider>
        ) : account ? (
          <Inbox {...menu} account={account} story={place.story} say={say} goTo={goTo} />
        ) : (
          <SignIn onPress={() => goTo('more', { section: 'member' })} />
        )}
      </Animated.View>
      {me && place.events ? (
        <EventsSheet
          me={me}
          focus={place.events}
          onClose={() => {
            toInbox();
            refreshRows(['personEvents']);
          }}
          onMessage={({ id }) => goTo('chat', { dm: id })}
        />
      ) : null}
      {me && place.make ? <Make me={me} make={place.make} goTo={goTo} /> : null}
      {open === 'online' ? (
        <OnlineSheet
          me={me}
          onClose={() => setOpen(null)}
          onPerson={(id) => goTo('profile', { id })}
          onSignIn={() => goTo('more', { section: 'member' })}
        />
      ) : null}
    </View>
  );
}

/** A new group, for which somebody may be picked already. */
function Make({ me, make, goTo }: { me: string; make: string | true; goTo: GoTo }) {
  const id = make === true ? undefined : make;
  const { who } = usePerson(id);
  if (id && !who) return null;
  return (
    <NewGroup
      me={me}
      start={who ? [who] : []}
      onClose={() => goTo('chat', id ? { dm: id } : { view: 'inbox' })}
      onMade={(group) => goTo('chat', { group })}
    />
  );
}

function SignIn({ onPress }: { onPress(): void }) {
  const ui = useUi();
  const { colors } = useTheme();
  return (
    <View style={styles.middle}>
      <Icon name="lock-closed-outline" size={38} color={colors.mute} />
      <Text style={ui.emptyTitle}>YOUR INBOX</Text>
      <Text style={[ui.emptyText, styles.words]}>
        Sign in to message members of the church family one to one.
      </Text>
      <Button title="Sign in" onPress={onPress} style={styles.button} />
    </View>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  pan: dragsSideways,
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', gap: 10, padding: 24 },
  words: { maxWidth: 320 },
  button: { alignSelf: 'center', marginTop: 8 },
});
