import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { metaOf } from '#/calls/room/people';
import { Avatar } from '#/core/Avatar';
import { useUi } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import type { Participant } from '#/platform/room';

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

const styles = StyleSheet.create({
  shrink: { flexShrink: 1 },
  viewer: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  nobody: { paddingVertical: 26 },
});
