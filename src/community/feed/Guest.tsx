import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { Dock } from '#/community/feed/Dock';
import { FeedEmpty } from '#/community/feed/FeedEmpty';
import { Header } from '#/community/feed/Header';
import { useBack } from '#/community/feed/useBack';
import type { GoTo } from '#/core/navigation';
import { GOLD } from '#/core/theme';

export const Wait = () => (
  <View style={styles.middle}>
    <ActivityIndicator size="large" color={GOLD} aria-label="Loading" />
  </View>
);

interface Props {
  goTo: GoTo;
  onExit(): void;
  /** It isn't known yet whether somebody is signed in. */
  waiting: boolean;
}

/** The feed belongs to members. */
export function Guest({ goTo, onExit, waiting }: Props) {
  const signIn = () => goTo('more', { section: 'member' });
  useBack(onExit);
  return (
    <>
      <View style={styles.content}>
        {waiting ? (
          <Wait />
        ) : (
          <FeedEmpty
            icon="person-circle"
            title="Sign in to join Didaru Zodevod"
            text="Watch and share short videos, stories and lives with the church family."
            action="Sign in"
            onAction={signIn}
          />
        )}
      </View>
      <Dock lives={0} inbox={0} onLives={signIn} onCreate={signIn} onInbox={signIn} />
      <Header mode="foryou" onBack={onExit} onMode={signIn} onSearch={signIn} />
    </>
  );
}

const styles = StyleSheet.create({
  content: { flex: 1 },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
