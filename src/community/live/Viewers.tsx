import { StyleSheet, Text, View } from 'react-native';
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
  return (
    <BottomSheet title={`Watching now · ${count}`} max={0.6} onClose={onClose}>
      <View>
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
      </View>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  shrink: { flexShrink: 1 },
  viewer: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 52 },
  nobody: { paddingVertical: 26 },
});
