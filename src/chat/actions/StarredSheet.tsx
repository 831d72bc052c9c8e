import { FlatList, StyleSheet, Text, View } from 'react-native';
import { night } from '#/chat/actions/night';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { atNight, GOLD } from '#/core/theme';
import { wordsOf } from '#/social/message';
import type { StarRecord } from '#/social/talk/stars';

interface Props {
  stars: StarRecord[];
  onClose(): void;
  onJump(star: StarRecord): void;
  onUnstar(star: StarRecord): void;
}

function starText({ kind, body, media_name }: StarRecord): string {
  switch (kind) {
    case 'text':
      return wordsOf({ kind, body });
    case 'voice':
      return '🎤 Voice note';
    case 'image':
      return '📷 Picture';
    case 'video':
      return '🎬 Video';
    case 'file':
      return `📄 ${media_name || 'Document'}`;
    default:
      return `🎵 ${media_name || 'Audio'}`;
  }
}

/** The messages that the member wants to find again. */
export const StarredSheet = atNight(({ stars, onClose, onJump, onUnstar }: Props) => {
  return (
    <BottomSheet list title="⭐ Starred messages" onClose={onClose} style={night.sheet}>
      {stars.length ? (
        <FlatList
          keyboardShouldPersistTaps="handled"
          data={stars}
          keyExtractor={(star) => star.id}
          style={styles.list}
          renderItem={({ item }) => (
            <View style={styles.row}>
              <Press onPress={() => onJump(item)} style={styles.words} held={night.held}>
                {item.name ? <Text style={night.gold}>{item.name}</Text> : null}
                <Text numberOfLines={3} style={night.text}>
                  {starText(item)}
                </Text>
              </Press>
              <Press
                aria-label="Remove the star"
                onPress={() => onUnstar(item)}
                style={styles.star}
                held={night.held}
              >
                <Icon name="star" size={20} color={GOLD} />
              </Press>
            </View>
          )}
        />
      ) : (
        <Text style={[night.quiet, styles.empty]}>
          Press and hold a message, then tap the star to keep it here.
        </Text>
      )}
    </BottomSheet>
  );
});

const styles = StyleSheet.create({
  list: { maxHeight: 420, flexShrink: 1 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    borderBottomWidth: StyleSheet.hairlineWidth,
    borderBottomColor: 'rgba(255,255,255,0.14)',
  },
  words: { flex: 1, minHeight: 52, justifyContent: 'center', paddingVertical: 10, borderRadius: 12 },
  star: { width: 44, height: 44, borderRadius: 22, alignItems: 'center', justifyContent: 'center' },
  empty: { paddingVertical: 24, fontSize: 15, lineHeight: 22, textAlign: 'center' },
});
