import { memo } from 'react';
import { Text, View } from 'react-native';
import { Press } from '#/core/kit';
import { size, themed, useTheme } from '#/core/theme';
import { Badges, Thumb } from '#/teaching/cards/Thumb';
import { type CatalogueVideo, metaLine } from '#/teaching/catalogue/video';
import { PlayingBars } from '#/teaching/watch/PlayingBars';

interface Props {
  video: CatalogueVideo;
  /** Its number in the list, from 1. */
  n: number;
  playing: boolean;
  onPress(video: CatalogueVideo): void;
}

export const UpNextCard = memo(function UpNextCard({ video, n, playing, onPress }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <Press
      aria-label={`${playing ? 'Now playing' : 'Play'} ${video.title}`}
      onPress={() => onPress(video)}
      style={[styles.row, playing && styles.current]}
      held={styles.held}
    >
      <View style={styles.number}>
        {playing ? <PlayingBars size={13} /> : <Text style={styles.figure}>{n}</Text>}
      </View>
      <View style={styles.film}>
        <Thumb video={video} style={styles.thumb} />
        {playing ? (
          <View style={styles.veil}>
            <View style={styles.now}>
              <PlayingBars size={10} color={colors.onGold} />
              <Text numberOfLines={1} allowFontScaling={false} style={styles.nowText}>
                NOW PLAYING
              </Text>
            </View>
          </View>
        ) : (
          <View style={styles.corner}>
            <Badges video={video} />
          </View>
        )}
      </View>
      <View style={styles.words}>
        <Text numberOfLines={3} style={styles.title}>
          {video.title}
        </Text>
        <Text numberOfLines={1} style={styles.meta}>
          {metaLine(video, false)}
        </Text>
      </View>
    </Press>
  );
});

/** The pitch of the rows: the list is moved by it. */
export const PITCH = 112;

const useStyles = themed(({ colors, soft }) => ({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    height: PITCH - 8,
    marginBottom: 8,
    paddingRight: 10,
    borderRadius: 16,
    borderWidth: 1.5,
    borderColor: 'transparent',
  },
  current: { borderColor: colors.gold, backgroundColor: colors.card, ...soft.up(3) },
  held: { transform: [{ scale: 0.985 }] },
  number: { width: 26, alignItems: 'center' },
  figure: { color: colors.mute, fontSize: size.small, fontWeight: '700' },
  film: { width: '44%', maxWidth: 150 },
  thumb: { aspectRatio: 16 / 9, borderRadius: 12 },
  veil: {
    position: 'absolute',
    top: 0,
    right: 0,
    bottom: 0,
    left: 0,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 12,
    backgroundColor: 'rgba(27,3,32,0.55)',
  },
  now: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 6,
    paddingVertical: 4,
    borderRadius: 10,
    backgroundColor: colors.gold,
  },
  nowText: { color: colors.onGold, fontSize: 9, lineHeight: 13, fontWeight: '800' },
  corner: { position: 'absolute', right: 6, bottom: 6 },
  words: { flex: 1, minWidth: 0, gap: 2 },
  title: { color: colors.ink, fontSize: 14, lineHeight: 18, fontWeight: '700' },
  meta: { color: colors.mute, fontSize: 12, lineHeight: 16 },
}));
