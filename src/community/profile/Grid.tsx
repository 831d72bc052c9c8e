import { LinearGradient } from 'expo-linear-gradient';
import type { ReactNode } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { useMarked } from '#/community/feed/marks';
import { PostTile } from '#/community/feed/PostTile';
import { short } from '#/core/format';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { phonePart } from '#/core/months';
import { Picture } from '#/core/Picture';
import type { FeedPost } from '#/social/posts/data';
import { postUrl } from '#/social/posts/mediaUrls';
import { gradientOf, type Story } from '#/social/stories/looks';

const GAP = 2;

/** Three to a line over the whole width. */
export function useTile(): { width: number; height: number } {
  const { content } = useWide();
  const { width: window } = useWindowDimensions();
  const width = (Math.min(content, window) - 2 * GAP) / 3;
  return { width, height: 1.33 * width };
}

export const Grid = ({ children }: { children: ReactNode }) => <View style={styles.grid}>{children}</View>;

interface PostProps {
  post: FeedPost;
  crowned: boolean;
  onOpen(): void;
}

export function ProfilePost({ post: given, crowned, onOpen }: PostProps) {
  const post = useMarked(given);
  const tile = useTile();
  const video = post.kind === 'video';
  return (
    <Press aria-label={video ? 'Video' : 'Picture'} onPress={onOpen}>
      <PostTile post={post} caption={post.caption} {...tile}>
        <LinearGradient colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.45)']} style={styles.shade} />
        {crowned && <Text style={styles.crown}>👑 Most loved</Text>}
        {!video && (
          <View style={styles.corner}>
            <Icon name="images" size={15} color="#FFFFFF" />
          </View>
        )}
        <View style={styles.count}>
          <Icon name={video ? 'play' : 'heart'} size={12} color="#FFFFFF" />
          <Text style={styles.countText}>{short(video ? post.views : post.likes)}</Text>
        </View>
      </PostTile>
    </Press>
  );
}

/** A story of earlier days; only pictures open. */
export function Memory({ story, onOpen }: { story: Story; onOpen(uri: string): void }) {
  const tile = useTile();
  const uri = story.kind === 'image' ? postUrl(story.media_path) : null;
  const content = (
    <>
      {uri ? (
        <Picture source={{ uri }} style={StyleSheet.absoluteFill} />
      ) : (
        <LinearGradient colors={gradientOf(story.bg)} start={[0, 0]} end={[1, 1]} style={styles.middle}>
          {story.kind === 'video' ? (
            <Icon name="play-circle" size={34} color="rgba(255,255,255,0.85)" />
          ) : (
            <Text numberOfLines={6} style={styles.words}>
              {story.caption}
            </Text>
          )}
        </LinearGradient>
      )}
      <View style={styles.date}>
        <Text style={styles.day}>{phonePart(story.created_at, 'day')}</Text>
        <Text style={styles.month}>{phonePart(story.created_at, 'month')}</Text>
      </View>
    </>
  );
  return uri ? (
    <Press aria-label="Story" onPress={() => onOpen(uri)} style={[styles.memory, tile]}>
      {content}
    </Press>
  ) : (
    <View style={[styles.memory, tile]}>{content}</View>
  );
}

const styles = StyleSheet.create({
  grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  memory: { overflow: 'hidden', backgroundColor: '#22042A' },
  middle: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 10 },
  words: { color: '#FFFFFF', fontSize: 13, lineHeight: 18, fontWeight: '700', textAlign: 'center' },
  shade: { position: 'absolute', left: 0, right: 0, bottom: 0, height: 46 },
  crown: {
    position: 'absolute',
    top: 6,
    left: 6,
    overflow: 'hidden',
    paddingVertical: 2,
    paddingHorizontal: 6,
    borderRadius: 9,
    color: '#FFFFFF',
    fontSize: 10,
    fontWeight: '800',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  corner: { position: 'absolute', top: 7, right: 7 },
  count: { position: 'absolute', left: 7, bottom: 6, flexDirection: 'row', alignItems: 'center', gap: 4 },
  countText: { color: '#FFFFFF', fontSize: 12, fontWeight: '700' },
  date: {
    position: 'absolute',
    top: 6,
    left: 6,
    alignItems: 'center',
    paddingVertical: 3,
    paddingHorizontal: 7,
    borderRadius: 8,
    backgroundColor: 'rgba(255,255,255,0.9)',
  },
  day: { color: '#22042A', fontSize: 14, lineHeight: 16, fontWeight: '900' },
  month: { color: '#74607A', fontSize: 9, lineHeight: 11, fontWeight: '700' },
});
