import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Picture } from '#/core/Picture';
import type { FeedPost } from '#/social/posts/data';
import { postUrl, thumbOf } from '#/social/posts/mediaUrls';

interface Props {
  post: Pick<FeedPost, 'kind' | 'media_path' | 'thumb_path'>;
  width: number;
  height: number;
  corner?: number;
  /** Tells a video from others while it has no picture. */
  caption?: string | null;
  children?: ReactNode;
}

/** The small picture of a post, or its place while it has none. What lies over it are its children. */
export function PostTile({ post, width, height, corner = 0, caption, children }: Props) {
  const address = thumbOf(post) ?? (post.kind === 'image' ? postUrl(post.media_path) : null);
  return (
    <View style={[styles.box, { width, height, borderRadius: corner }]}>
      {address ? (
        <Picture source={{ uri: address }} style={StyleSheet.absoluteFill} />
      ) : (
        <LinearGradient
          colors={['#5B1260', '#E0457B']}
          start={[0, 0]}
          end={[1, 1]}
          style={[StyleSheet.absoluteFill, styles.middle]}
        >
          <Icon name="play-circle" size={34} color="rgba(255,255,255,0.8)" />
          {caption ? (
            <Text numberOfLines={2} maxFontSizeMultiplier={1.3} style={styles.caption}>
              {caption}
            </Text>
          ) : null}
        </LinearGradient>
      )}
      {children}
    </View>
  );
}

/** How often a video was seen, at the lower left of its tile. */
export function Views({ of }: { of: number | null | undefined }) {
  return (
    <View style={styles.views}>
      <Icon name="play" size={12} color="#FFFFFF" />
      <Text style={styles.count}>{short(of)}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { overflow: 'hidden', backgroundColor: '#E7E2EA' },
  middle: { alignItems: 'center', justifyContent: 'center' },
  caption: {
    maxWidth: '100%',
    marginTop: 4,
    paddingHorizontal: 8,
    color: '#FFFFFF',
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '700',
    textAlign: 'center',
  },
  views: {
    position: 'absolute',
    left: 6,
    bottom: 6,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 9,
    backgroundColor: 'rgba(0,0,0,0.35)',
  },
  count: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '700' },
});
