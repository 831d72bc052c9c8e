import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';
import { Picture } from '#/core/Picture';
import { cached } from '#/core/videos';
import { VideoView } from '#/platform/video';
import { postUrl } from '#/social/posts/mediaUrls';
import { gradientOf, type Story } from '#/social/stories/looks';

interface Props {
  story: Pick<Story, 'kind' | 'media_path' | 'caption' | 'bg'>;
  size: number;
}

/** A story as a small circle. */
export function StoryThumb({ story, size }: Props) {
  const url = story.kind === 'text' ? null : postUrl(story.media_path);
  const round = { width: size, height: size, borderRadius: size / 2 };
  if (url && story.kind === 'image') return <Picture source={{ uri: url }} style={round} />;
  return (
    <View style={[styles.circle, round]}>
      {url ? (
        <VideoView source={cached(url)} playing muted loop fit="cover" style={StyleSheet.absoluteFill} />
      ) : (
        <LinearGradient colors={gradientOf(story.bg)} start={[0, 0]} end={[1, 1]} style={styles.words}>
          <Text allowFontScaling={false} numberOfLines={4} style={styles.text}>
            {story.caption ?? ''}
          </Text>
        </LinearGradient>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  circle: { overflow: 'hidden', backgroundColor: '#1B0320' },
  words: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 6 },
  text: { color: '#FFFFFF', fontSize: 9.5, lineHeight: 12, fontWeight: '800', textAlign: 'center' },
});
