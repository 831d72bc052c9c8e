import { useState } from 'react';
import { FlatList, StyleSheet, Text, View } from 'react-native';
import { Press, useUi } from '#/core/kit';
import { Picture } from '#/core/Picture';
import { FullSheet } from '#/core/sheets';
import { publicUrl } from '#/core/uploads';
import { VideoThumb } from '#/social/players/VideoThumb';
import { Viewer } from '#/social/players/Viewer';
import type { TalkRow } from '#/social/talk/room';

const COLUMNS = 3;
const GAP = 2;

interface Props {
  rows: TalkRow[];
  onClose(): void;
}

/** All pictures and videos of a conversation. */
export function MediaGrid({ rows, onClose }: Props) {
  const ui = useUi();
  const [width, setWidth] = useState(0);
  const [open, setOpen] = useState<TalkRow | null>(null);
  const media = rows.filter(({ kind, pending }) => !pending && (kind === 'image' || kind === 'video'));
  const size = (width - GAP * (COLUMNS - 1)) / COLUMNS;

  const cell = (row: TalkRow) => {
    const url = publicUrl('chat-media', row.media_path) ?? '';
    if (row.kind === 'video')
      return <VideoThumb url={url} w={size} h={size} seconds={row.seconds} onPress={() => setOpen(row)} />;
    return (
      <Press
        aria-label="Open picture"
        onPress={() => setOpen(row)}
        style={{ width: size, height: size }}
        held={styles.held}
      >
        <Picture source={{ uri: url }} style={StyleSheet.absoluteFill} />
      </Press>
    );
  };
  return (
    <FullSheet title={`Photos and videos · ${media.length}`} onClose={onClose}>
      <View style={styles.fill} onLayout={(event) => setWidth(event.nativeEvent.layout.width)}>
        {media.length ? (
          width > 0 && (
            <FlatList
              keyboardShouldPersistTaps="handled"
              data={media}
              numColumns={COLUMNS}
              keyExtractor={(row) => row.id}
              renderItem={({ item }) => cell(item)}
              columnWrapperStyle={styles.line}
              contentContainerStyle={styles.grid}
              windowSize={3}
            />
          )
        ) : (
          <Text style={[ui.emptyText, styles.empty]}>No photos or videos in this chat yet.</Text>
        )}
      </View>
      {open ? <Viewer m={open} onClose={() => setOpen(null)} /> : null}
    </FullSheet>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  line: { gap: GAP },
  grid: { gap: GAP },
  held: { opacity: 0.7 },
  empty: { padding: 40 },
});
