import { useState } from 'react';
import { Pressable, ScrollView, Text, useWindowDimensions } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Layer } from '#/core/Layer';
import { Picture } from '#/core/Picture';
import { themed, useTheme } from '#/core/theme';
import type { Photo } from '#/notes/note';
import { useFile } from '#/notes/useFile';

interface PhotoProps {
  photo: Photo;
  height: number;
  widest: number;
  onOpen(address: string): void;
  onRemove(): void;
}

function StripPicture({ photo, height, widest, onOpen, onRemove }: PhotoProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const address = useFile(photo.uri);
  const width = Math.min(widest, (height * (photo.w || 4)) / (photo.h || 3));
  return (
    <Press
      aria-label="Open picture. Press and hold to remove"
      onPress={() => address && onOpen(address)}
      onLongPress={onRemove}
      style={[styles.photo, { width, height }]}
    >
      {address && <Picture source={{ uri: address }} style={styles.fill} />}
      {address === null && (
        <>
          <Icon name="image-outline" size={24} color={colors.mute} />
          {height > 100 && width > 60 && <Text style={styles.missing}>On another phone</Text>}
        </>
      )}
    </Press>
  );
}

interface Props {
  photos: readonly Photo[];
  editing: boolean;
  onRemove(photo: Photo): void;
}

/** The pictures of a note in one row; a tap shows one whole. */
export function Pictures({ photos, editing, onRemove }: Props) {
  const styles = useStyles();
  const { width } = useWindowDimensions();
  const [open, setOpen] = useState<string | null>(null);
  return (
    <>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        style={styles.strip}
        contentContainerStyle={styles.row}
      >
        {photos.map((photo) => (
          <StripPicture
            key={photo.uri}
            photo={photo}
            height={editing ? 74 : 170}
            widest={width * (editing ? 0.4 : 0.6)}
            onOpen={setOpen}
            onRemove={() => onRemove(photo)}
          />
        ))}
      </ScrollView>
      {open && (
        <Layer onClose={() => setOpen(null)}>
          <Pressable
            role="button"
            aria-label="Close picture"
            onPress={() => setOpen(null)}
            style={styles.viewer}
          >
            <Picture source={{ uri: open }} fit="contain" style={styles.whole} />
            <Text style={styles.hint}>Tap to close · Press and hold a picture in the note to remove it</Text>
          </Pressable>
        </Layer>
      )}
    </>
  );
}

const useStyles = themed(({ colors }) => ({
  strip: { flexGrow: 0, marginHorizontal: -18 },
  row: { gap: 8, paddingHorizontal: 18 },
  photo: {
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    borderRadius: 14,
    backgroundColor: colors.raised,
    overflow: 'hidden',
  },
  fill: { width: '100%', height: '100%' },
  missing: { color: colors.mute, fontSize: 12, lineHeight: 16 },
  viewer: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 14,
    backgroundColor: 'rgba(0,0,0,0.92)',
  },
  whole: { width: '100%', height: '80%' },
  hint: { color: '#FFFFFF', fontSize: 13, lineHeight: 18, textAlign: 'center', paddingHorizontal: 24 },
}));
