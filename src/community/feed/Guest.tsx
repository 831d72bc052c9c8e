import { ActivityIndicator, StyleSheet, View } from 'react-native';
import { FeedEmpty } from '#/community/feed/FeedEmpty';
import { GOLD } from '#/core/theme';

export const Wait = () => (
  <View style={styles.middle}>
    <ActivityIndicator size="large" color={GOLD} aria-label="Loading" />
  </View>
);

/** The videos belong to members. */
export const Guest = ({ onSignIn }: { onSignIn(): void }) => (
  <FeedEmpty
    icon="person-circle"
    title="Sign in to join Didaru Zodevod"
    text="Watch and share short videos, stories and lives with the church family."
    action="Sign in"
    onAction={onSignIn}
  />
);

const styles = StyleSheet.create({
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center' },
});
