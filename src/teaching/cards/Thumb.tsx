import { useMemo, useState } from 'react';
import { type StyleProp, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { themed } from '#/core/theme';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';
import { pictureOf } from '#/teaching/catalogue/site';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

const PULSE = [
  { to: 1, ms: 650 },
  { to: 0, ms: 650 },
];

/** Says that something is live now. */
export const LiveDot = () => (
  <Moving steps={PULSE} repeat on={useIsActive()} opacity={ramp(1, 0.25)} style={styles.dot} />
);

/** What stands in the corner of a picture: live, upcoming, or how long it is. */
export function Badges({ video }: { video: CatalogueVideo }) {
  const { live } = useStyles();
  if (video.liveNow)
    return (
      <View style={[styles.badge, live]}>
        <LiveDot />
        <Text style={styles.badgeText}>LIVE</Text>
      </View>
    );
  const text = video.upcoming ? 'UPCOMING' : video.length;
  if (!text) return null;
  return (
    <View style={styles.badge}>
      <Text style={styles.badgeText}>{text}</Text>
    </View>
  );
}

interface ThumbProps {
  video: CatalogueVideo;
  /** The size and shape of the picture. */
  style?: StyleProp<ViewStyle>;
}

/** The picture of a video: where one address has none, the next is tried. */
export function Thumb({ video: { videoId, thumb, short }, style }: ThumbProps) {
  const { ground } = useStyles();
  const [at, setAt] = useState(0);
  const addresses = useMemo(() => {
    const usual = [pictureOf(videoId, 'sddefault'), pictureOf(videoId, 'hqdefault')];
    if (!thumb) return usual;
    return short ? [thumb, ...usual] : [...usual, thumb];
  }, [videoId, thumb, short]);
  const uri = addresses[at];
  return (
    <View style={[ground, style]}>
      {uri && <Picture source={{ uri }} onError={() => setAt(at + 1)} style={StyleSheet.absoluteFill} />}
    </View>
  );
}

const styles = StyleSheet.create({
  dot: { width: 7, height: 7, borderRadius: 4, backgroundColor: '#FFFFFF' },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 6,
    paddingVertical: 2,
    borderRadius: 6,
    backgroundColor: 'rgba(0,0,0,0.78)',
  },
  badgeText: {
    color: '#FFFFFF',
    fontSize: 11,
    lineHeight: 15,
    fontWeight: '800',
    letterSpacing: 0.3,
    fontVariant: ['tabular-nums'],
  },
});

const useStyles = themed(({ colors }) => ({
  live: { backgroundColor: colors.live },
  ground: { overflow: 'hidden', backgroundColor: colors.thumb },
}));
