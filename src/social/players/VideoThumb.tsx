import { StyleSheet, Text, View } from 'react-native';
import { mmss } from '#/core/format';
import { Icon } from '#/core/Icon';
import { cached } from '#/core/videos';
import { VideoView } from '#/platform/video';
import { Tap } from '#/social/players/Tap';

interface Props {
  url: string;
  w: number;
  h: number;
  seconds?: number | null;
  onPress(): void;
  /** Out of sight: the box stands without its player. */
  away?: boolean;
}

/** The first picture of a video, to be opened. */
export function VideoThumb({ url, w, h, seconds, onPress, away }: Props) {
  return (
    <Tap aria-label="Play video" onPress={onPress} style={[styles.box, { width: w, height: h }]}>
      {away ? null : (
        <View aria-hidden style={styles.still}>
          <VideoView source={cached(url)} muted fit="cover" style={StyleSheet.absoluteFill} />
        </View>
      )}
      <View style={styles.play}>
        <Icon name="play" size={26} color="#FFFFFF" style={{ marginLeft: 3 }} />
      </View>
      {seconds ? <Text style={styles.length}>{mmss(seconds)}</Text> : null}
    </Tap>
  );
}

const styles = StyleSheet.create({
  box: {
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: '#000000',
  },
  still: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  play: {
    width: 52,
    height: 52,
    borderRadius: 26,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(0,0,0,0.55)',
  },
  length: {
    position: 'absolute',
    left: 8,
    bottom: 8,
    paddingHorizontal: 7,
    paddingVertical: 2,
    borderRadius: 8,
    overflow: 'hidden',
    backgroundColor: 'rgba(0,0,0,0.6)',
    color: '#FFFFFF',
    fontSize: 12,
    lineHeight: 16,
    fontWeight: '700',
  },
});
