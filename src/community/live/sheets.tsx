import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { metaOf } from '#/calls/room/people';
import { Avatar } from '#/core/Avatar';
import { useAction } from '#/core/async';
import { Button, useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import type { Participant } from '#/platform/room';
import { endLive } from '#/social/people/lives';

/** Who is watching. */
export function Viewers({
  viewers,
  count,
  onClose,
}: {
  viewers: Participant[];
  count: number;
  onClose(): void;
}) {
  const ui = useUi();
  const { height } = useWindowDimensions();
  return (
    <BottomSheet title={`Watching now · ${count}`} onClose={onClose}>
      <ScrollView style={{ maxHeight: 0.45 * height }}>
        {viewers.map(({ identity, name, metadata }) => (
          <View key={identity} style={styles.viewer}>
            <Avatar uri={metaOf(metadata).avatar} name={name || '?'} size={40} />
            <Text numberOfLines={1} style={[ui.strong, styles.shrink]}>
              {name || 'Someone'}
            </Text>
          </View>
        ))}
        {viewers.length === 0 && (
          <Text style={[ui.emptyText, styles.nobody]}>
            No one else yet. Share the live so the church family can join.
          </Text>
        )}
      </ScrollView>
    </BottomSheet>
  );
}

interface EndProps {
  id: string;
  watching: number;
  onClose(): void;
  onEnded(): void;
}

/** The live goes on for everybody when it could not be ended, so the host stays to try again. */
export function EndCard({ id, watching, onClose, onEnded }: EndProps) {
  const ui = useUi();
  const end = useAction(async () => {
    await endLive(id);
    onEnded();
  });
  return (
    <BottomSheet title="End your live?" onClose={onClose} locked={end.busy}>
      <Text style={ui.body}>Everyone watching will see that it ended. {watching} watching now.</Text>
      {end.error && (
        <Text role="alert" style={ui.error}>
          {end.error}
        </Text>
      )}
      <Button
        look="gold"
        title="End live"
        color="#FFFFFF"
        disabled={end.busy}
        onPress={end.go}
        style={styles.end}
      />
      <Button look="plain" title="Keep going" disabled={end.busy} onPress={onClose} />
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  shrink: { flexShrink: 1 },
  viewer: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  nobody: { paddingVertical: 26 },
  end: { backgroundColor: '#E53935' },
});
