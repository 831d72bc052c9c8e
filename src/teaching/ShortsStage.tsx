import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { ScrollView, Text, View } from 'react-native';
import { Icon, type IconName } from '#/core/Icon';
import { IconButton, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { useBackLayer } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';
import { ShortCard } from '#/teaching/cards/videoCards';
import { type CatalogueVideo, metaLine } from '#/teaching/catalogue/video';
import { VideoPlayer } from '#/teaching/player/VideoPlayer';
import { shareVideo } from '#/teaching/sharing';
import { Channel } from '#/teaching/watch/Channel';

interface Props {
  cur: CatalogueVideo;
  queue: CatalogueVideo[];
  /** Its place in the queue. */
  i: number;
  onPick(video: CatalogueVideo): void;
  onClose(): void;
}

/** One short at a time, with its neighbours at hand. */
export function ShortsStage({ cur, queue, i, onPick, onClose }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const { width, height, content } = useWide();
  const [amens, setAmens] = useState<Record<string, boolean>>({});
  useBackLayer(true, onClose);
  const page = useRef<ScrollView>(null);
  useEffect(() => page.current?.scrollTo({ y: 0 }), [cur.videoId]);
  const said = amens[cur.videoId] === true;
  const before = queue[i - 1];
  const after = queue[i + 1];
  return (
    <LinearGradient colors={[colors.raised, colors.bg]} style={styles.fill}>
      <ScrollView ref={page} showsVerticalScrollIndicator={false} contentContainerStyle={styles.page}>
        <View style={styles.bar}>
          <IconButton icon="chevron-back" label="Back to all shorts" onPress={onClose} />
          <View style={styles.badge}>
            <Icon name="flash" size={14} color={colors.onGold} />
            <Text style={styles.badgeText}>SHORTS</Text>
          </View>
          <Text style={styles.count}>
            {i + 1} / {queue.length}
          </Text>
        </View>
        <View style={styles.frame}>
          <VideoPlayer
            video={cur}
            shortHeight={Math.min(0.58 * height, ((width - 40) * 16) / 9)}
            boxWidth={content - 40}
            onPrev={before && (() => onPick(before))}
            onNext={after && (() => onPick(after))}
          />
        </View>
        <View style={styles.ways}>
          <Way icon="chevron-up" label="Previous" onPress={before && (() => onPick(before))} />
          <Way
            icon={said ? 'heart' : 'heart-outline'}
            label="Amen"
            on={said}
            onPress={() => setAmens({ ...amens, [cur.videoId]: !said })}
          />
          <Way icon="share-social-outline" label="Share" onPress={() => shareVideo(cur)} />
          <Way icon="chevron-down" label="Next" onPress={after && (() => onPick(after))} />
        </View>
        <View style={styles.card}>
          <Channel video={cur} about={metaLine(cur)} />
          <Text role="heading" style={styles.title}>
            {cur.title}
          </Text>
        </View>
        <Text style={styles.more}>MORE SHORTS</Text>
        <ScrollView
          horizontal
          showsHorizontalScrollIndicator={false}
          style={styles.strip}
          contentContainerStyle={styles.cards}
        >
          {queue.map((video) => (
            <View key={video.videoId} style={[styles.one, video.videoId === cur.videoId && styles.current]}>
              <ShortCard video={video} width={104} onPress={onPick} />
            </View>
          ))}
        </ScrollView>
      </ScrollView>
    </LinearGradient>
  );
}

interface WayProps {
  icon: IconName;
  label: string;
  on?: boolean;
  onPress?(): void;
}

function Way({ icon, label, on, onPress }: WayProps) {
  const styles = useStyles();
  return (
    <Press
      aria-label={label}
      aria-pressed={on}
      disabled={!onPress}
      onPress={onPress}
      style={[styles.way, !onPress && styles.dim]}
    >
      <View style={styles.disc}>
        <Icon name={icon} size={22} color={on ? '#FF4D6D' : undefined} />
      </View>
      <Text style={styles.wayText}>{label}</Text>
    </Press>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  fill: { flex: 1 },
  page: { width: '100%', maxWidth: 820, alignSelf: 'center', gap: 16, padding: 18, paddingBottom: 30 },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: colors.gold,
  },
  badgeText: {
    color: colors.onGold,
    fontSize: size.small,
    lineHeight: 17,
    fontWeight: '800',
    letterSpacing: 1,
  },
  count: { marginLeft: 'auto', color: colors.mute, fontSize: size.note, fontWeight: '700' },
  frame: {
    alignSelf: 'center',
    padding: 2,
    borderRadius: 24,
    backgroundColor: colors.gold,
    boxShadow: '0px 0px 26px rgba(249,178,51,0.45)',
  },
  ways: { flexDirection: 'row', justifyContent: 'center', gap: 18 },
  way: { alignItems: 'center', gap: 6, minWidth: 60 },
  dim: { opacity: 0.3 },
  disc: {
    width: 48,
    height: 48,
    borderRadius: 24,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.card,
    ...soft.up(3),
  },
  wayText: { color: colors.ink, fontSize: size.small, lineHeight: 17, fontWeight: '700' },
  card: { gap: 12, padding: 16, borderRadius: 18, backgroundColor: colors.card, ...soft.up() },
  title: { color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  more: { color: colors.mute, fontSize: size.small, fontWeight: '800', letterSpacing: 1 },
  strip: { flexGrow: 0, marginHorizontal: -18 },
  cards: { gap: 10, paddingHorizontal: 18 },
  one: { padding: 2, borderRadius: 18 },
  current: { backgroundColor: colors.gold },
}));
