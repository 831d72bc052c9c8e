import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ConversationList } from '#/chat/ConversationList';
import { Conversation } from '#/chat/dm/Conversation';
import { EventsSheet } from '#/chat/events/EventsSheet';
import { EventsStrip } from '#/chat/events/EventsStrip';
import { findPartner } from '#/chat/useConversations';
import { type AccountRecord, useAccount } from '#/core/account';
import { useLatest } from '#/core/async';
import { Button, Empty } from '#/core/kit';
import { type ScreenProps, useBackLayer } from '#/core/navigation';
import type { Person } from '#/core/people';
import { online } from '#/core/settings';
import { useTheme } from '#/core/theme';
import { Toast, useToast } from '#/core/toast';
import { StoryShelf } from '#/social/stories/StoryShelf';

type Props = Pick<ScreenProps<'chat'>, 'goTo' | 'target'>;

/** The chat tab. */
export function ChatScreen({ goTo, target }: Props) {
  const { colors } = useTheme();
  const [account, ready] = useAccount();
  const me = account?.user.id;
  if (!online)
    return (
      <View style={styles.middle}>
        <Empty
          title="Live chat"
          text="Live chat is not connected yet. The church needs to finish setting up the chat server."
        />
      </View>
    );
  if (account) return <Private key={me} account={account} goTo={goTo} target={target} />;
  return (
    <View style={styles.middle}>
      {ready ? (
        <>
          <Empty title="Your messages" text="Sign in to message members of the church family one to one." />
          <Button title="Sign in" onPress={() => goTo('more', { section: 'member' })} style={styles.button} />
        </>
      ) : (
        <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
      )}
    </View>
  );
}

/** The member's conversations, or the open one in their place. */
function Private({ account, goTo, target }: Props & { account: AccountRecord }) {
  const me = account.user.id;
  const id = target?.dm;
  const [partner, setPartner] = useState<Person | null>(null);
  const latest = useLatest();
  const [notice, say] = useToast(2500);
  const toList = () => goTo('chat');
  useBackLayer(id !== undefined, toList);

  useEffect(() => {
    if (id && id !== partner?.id)
      latest(findPartner(me, id), (found) => (found ? setPartner(found) : toList()));
  }, [id]);

  if (!id || partner?.id !== id) {
    const open = (person: Person) => {
      setPartner(person);
      goTo('chat', { dm: person.id });
    };
    const { name, avatar_path, is_admin } = account.profile;
    const top = (
      <>
        <StoryShelf
          me={{ id: me, name, avatar_path }}
          leader={is_admin}
          thumbs
          open={target?.story}
          onOpen={(story) => goTo('chat', story ? { story } : null)}
          onProfile={(person) => goTo('profile', { id: person })}
          say={say}
        />
        <EventsStrip onOpen={(event) => goTo('chat', { events: event ?? true })} />
        {target?.events && <EventsSheet me={me} focus={target.events} onClose={toList} onMessage={open} />}
      </>
    );
    return (
      <>
        <ConversationList me={me} top={top} onOpen={open} />
        <Toast text={notice} />
      </>
    );
  }
  return (
    <Conversation
      key={partner.id}
      me={me}
      partner={partner}
      onBack={toList}
      onOpenProfile={(person) => goTo('profile', { id: person.id })}
    />
  );
}

const styles = StyleSheet.create({
  middle: { flex: 1, justifyContent: 'center', gap: 16, padding: 24 },
  button: { alignSelf: 'center' },
});
