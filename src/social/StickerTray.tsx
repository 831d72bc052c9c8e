import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { takeSecondTap } from '#/core/Layer';
import { STICKERS } from '#/social/bodies';
import { Sticker } from '#/social/Sticker';

interface Props {
  /** Closes the strip. */
  onPick(id: string): void;
  /** Offers a moving picture from the phone first. */
  onGif?(): void;
}

/** The strip of stickers to pick from. */
export function StickerTray({ onPick, onGif }: Props) {
  return (
    <View style={styles.band}>
      <ScrollView
        horizontal
        showsHorizontalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
        contentContainerStyle={styles.row}
      >
        {onGif ? (
          <Press
            aria-label="Send a GIF from your phone"
            onPress={onGif}
            held={styles.held}
            style={styles.gif}
          >
            <Text allowFontScaling={false} style={styles.gifText}>
              GIF
            </Text>
            <Icon name="images-outline" size={14} color="#333" />
          </Press>
        ) : null}
        {STICKERS.map(({ id, t }) => (
          <Press
            key={id}
            aria-label={`Send sticker ${t}`}
            onPress={() => {
              takeSecondTap();
              onPick(id);
            }}
            held={styles.held}
            style={styles.cell}
          >
            <Sticker id={id} size={78} />
          </Press>
        ))}
      </ScrollView>
    </View>
  );
}

// Light in both themes: the captions' white frames are drawn for it.
const styles = StyleSheet.create({
  band: {
    paddingVertical: 8,
    backgroundColor: '#fafafa',
    borderTopWidth: StyleSheet.hairlineWidth,
    borderTopColor: '#e5e5e5',
  },
  row: { alignItems: 'center', gap: 6, paddingHorizontal: 10 },
  gif: {
    width: 62,
    height: 62,
    borderRadius: 14,
    borderWidth: 1.5,
    borderColor: '#ddd',
    alignItems: 'center',
    justifyContent: 'center',
  },
  gifText: { color: '#333', fontSize: 16, lineHeight: 20, fontWeight: '900' },
  cell: { paddingHorizontal: 2 },
  held: { opacity: 0.7 },
});
