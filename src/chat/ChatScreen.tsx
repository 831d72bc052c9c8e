import { useEffect, useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { ConversationList } from '#/chat/ConversationList';
import { Conversation } from '#/chat/dm/Conversation';
import { findPartner } from '#/chat/useConversations';
import { useAccount } from '#/core/account';
import { useLatest } from '#/core/async';
import { Button, Empty } from '#/core/kit';
import { type ScreenProps, useBackLayer } from '#/core/navigation';
import type { Person } from '#/core/people';
import { online } from '#/core/settings';
import { useTheme } from '#/core/theme';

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
  if (me) return <Private key={me} me={me} goTo={goTo} target={target} />;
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
function Private({ me, goTo, target }: Props & { me: string }) {
  const id = target?.dm;
  const [partner, setPartner] = useState<Person | null>(null);
  const latest = useLatest();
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
    return <ConversationList me={me} onOpen={open} />;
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
