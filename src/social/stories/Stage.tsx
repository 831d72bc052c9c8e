import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';
import { ScriptureText } from '#/core/ScriptureText';
import { cached } from '#/core/videos';
import type { PlayState } from '#/platform/audio.types';
import { VideoView } from '#/platform/video';
import { postUrl } from '#/social/posts/mediaUrls';
import { Backdrop } from '#/social/stories/Backdrop';
import { gradientOf, type Story, wordsSize } from '#/social/stories/looks';

interface Props {
  story: Story;
  paused: boolean;
  /** The picture has come, or never will. */
  onReady(): void;
  onVideo(state: PlayState): void;
  /** A Bible reference was tapped. */
  onLeave(): void;
}

/** A story as large as the screen. */
export function Stage({ story, paused, onReady, onVideo, onLeave }: Props) {
  const url = postUrl(story.media_path) ?? '';
  const words = story.caption ? (
    <ScriptureText
      style={story.kind === 'text' ? [styles.text, wordsSize(story.caption)] : styles.caption}
      linkStyle={styles.link}
      before={onLeave}
    >
      {story.caption}
    </ScriptureText>
  ) : null;

  if (story.kind === 'text') {
    return (
      <LinearGradient colors={gradientOf(story.bg)} start={[0, 0]} end={[1, 1]} style={styles.page}>
        {words}
      </LinearGradient>
    );
  }
  return (
    <View style={StyleSheet.absoluteFill}>
      {story.kind === 'image' ? (
        <Backdrop uri={url} onLoad={onReady} onError={onReady} />
      ) : (
        <VideoView
          source={cached(url)}
          playing={!paused}
          muted={story.music_path !== null}
          style={StyleSheet.absoluteFill}
          onState={onVideo}
        />
      )}
      {words && <View style={styles.plate}>{words}</View>}
    </View>
  );
}

const styles = StyleSheet.create({
  page: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center', padding: 30 },
  text: {
    // A long link would otherwise make all lines wider than the phone.
    width: '100%',
    maxWidth: 640,
    color: '#FFFFFF',
    fontWeight: '800',
    textAlign: 'center',
  },
  link: { color: '#FFD27A', textDecorationLine: 'underline' },
  plate: {
    position: 'absolute',
    bottom: 120,
    alignSelf: 'center',
    maxWidth: '88%',
    paddingHorizontal: 16,
    paddingVertical: 9,
    borderRadius: 16,
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  caption: { color: '#FFFFFF', fontSize: 16, lineHeight: 22, fontWeight: '600', textAlign: 'center' },
});
