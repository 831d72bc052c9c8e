import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { OVER_VIDEO } from '#/community/clip/look';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Ground } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { Picture } from '#/core/Picture';
import { FadeLayer } from '#/core/sheets';
import { useFocusInside } from '#/platform/focus';
import type { FeedPost } from '#/social/posts/data';
import { postUrl } from '#/social/posts/mediaUrls';

interface Props {
  post: FeedPost;
  onClose(): void;
  onProfile(id: string): void;
}

/** A found picture over the whole window. */
export function PictureView({ post, onClose, onProfile }: Props) {
  const { height } = useWindowDimensions();
  const { top, bottom } = useInsets();
  const inside = useFocusInside<View>('Picture');
  return (
    <FadeLayer onClose={onClose} ms={180} style={styles.behind}>
      <View ref={inside} role="dialog" aria-modal aria-label="Picture" style={styles.page}>
        <Ground onPress={onClose} />
        <View style={{ height: 0.8 * height, pointerEvents: 'none' }}>
          <Picture
            source={{ uri: postUrl(post.media_path)! }}
            label={post.caption || `Picture by ${post.name}`}
            fit="contain"
            style={StyleSheet.absoluteFill}
          />
        </View>
        <Press aria-label="Back" onPress={onClose} style={[styles.back, { top: top + 10 }]}>
          <Icon name="chevron-back" size={28} color="#FFFFFF" />
        </Press>
        <View style={[styles.foot, { bottom: bottom + 18 }]}>
          <Press onPress={() => onProfile(post.user_id)} style={styles.who}>
            <Text style={styles.name}>{post.name}</Text>
          </Press>
          {post.caption ? (
            <View style={styles.through}>
              <Text numberOfLines={3} style={styles.caption}>
                {post.caption}
              </Text>
            </View>
          ) : null}
        </View>
      </View>
    </FadeLayer>
  );
}

const styles = StyleSheet.create({
  behind: { backgroundColor: '#000000' },
  page: { ...StyleSheet.absoluteFill, justifyContent: 'center' },
  back: {
    position: 'absolute',
    left: 12,
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
  },
  foot: { position: 'absolute', left: 18, right: 18, gap: 2, pointerEvents: 'box-none' },
  who: { alignSelf: 'flex-start', minHeight: 36, justifyContent: 'center' },
  name: { color: '#FFFFFF', fontSize: 16, lineHeight: 22, fontWeight: '800', ...OVER_VIDEO },
  through: { pointerEvents: 'none' },
  caption: { color: '#FFFFFF', fontSize: 15, lineHeight: 21, ...OVER_VIDEO },
});
