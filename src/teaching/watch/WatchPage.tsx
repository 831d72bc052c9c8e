import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef } from 'react';
import { FlatList, ScrollView, Text, View } from 'react-native';
import { plural } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { useWide } from '#/core/layout';
import { useBackLayer } from '#/core/navigation';
import { size, themed, useTheme } from '#/core/theme';
import { metaLine } from '#/teaching/catalogue/video';
import { VideoPlayer } from '#/teaching/player/VideoPlayer';
import { shareVideo } from '#/teaching/sharing';
import type { ListedVideo } from '#/teaching/tab';
import { Channel } from '#/teaching/watch/Channel';
import { PITCH, UpNextCard } from '#/teaching/watch/UpNextCard';

interface Props {
  cur: ListedVideo;
  queue: ListedVideo[];
  /** Its place in the queue, or -1. */
  i: number;
  onPick(video: ListedVideo): void;
  onClose(): void;
}

const SIGNS: Record<string, IconName> = {
  live: 'radio',
  sermons: 'book',
  previously: 'time',
  shorts: 'flash',
};
const LIST_AFTER = 350;
const MARGIN = 16;

/** A video with what is to be said of it, and those around it. */
export function WatchPage({ cur, queue, i, onPick, onClose }: Props) {
  const styles = useStyles();
  const { rail, content } = useWide();
  const list = useRef<FlatList<ListedVideo>>(null);
  const headHeight = useRef(0);
  useBackLayer(true, onClose);
  const before = i > 0 ? queue[i - 1] : undefined;
  const after = i >= 0 ? queue[i + 1] : undefined;
  const category = cur.category ?? 'Teaching';
  const column = Math.round(0.63 * content);

  useEffect(() => {
    if (!rail) return;
    const timer = setTimeout(
      () => list.current?.scrollToOffset({ offset: Math.max(0, (i - 1) * PITCH) }),
      LIST_AFTER,
    );
    return () => clearTimeout(timer);
  }, [cur.videoId, rail]);

  const player = (
    <VideoPlayer
      video={cur}
      boxWidth={rail ? column : content}
      onPrev={before && (() => onPick(before))}
      onNext={after && (() => onPick(after))}
    />
  );
  const details = <Details video={cur} category={category} onNext={after && (() => onPick(after))} />;
  const head = (
    <View style={styles.listHead}>
      <Icon name="list" size={20} />
      <View style={styles.words}>
        <Text role="heading" style={styles.upNext}>
          Up next
        </Text>
        <Text style={styles.quiet}>
          {category} · {plural(queue.length, 'video')}
        </Text>
      </View>
      {i >= 0 && (
        <Text style={styles.quiet}>
          {i + 1} of {queue.length}
        </Text>
      )}
    </View>
  );
  const upNext = (
    <FlatList
      ref={list}
      data={queue}
      extraData={cur.videoId}
      keyExtractor={({ videoId }) => videoId}
      renderItem={({ item, index }) => (
        <UpNextCard video={item} n={index + 1} playing={item.videoId === cur.videoId} onPress={onPick} />
      )}
      // Without it the list is only as high as the rows drawn so far, and can't be moved beyond them.
      getItemLayout={(_, index) => ({
        index,
        length: PITCH,
        offset: MARGIN + headHeight.current + index * PITCH,
      })}
      initialNumToRender={6}
      windowSize={7}
      showsVerticalScrollIndicator={false}
      ListHeaderComponent={
        <View
          onLayout={({ nativeEvent }) => {
            headHeight.current = nativeEvent.layout.height;
          }}
          style={styles.head}
        >
          {!rail && details}
          {head}
        </View>
      }
      contentContainerStyle={styles.list}
    />
  );

  return (
    <View style={styles.page}>
      <Bar video={cur} category={category} onClose={onClose} />
      <View style={[styles.parts, rail && styles.columns]}>
        {/* The player keeps its place in both layouts: its full screen turns the phone, and the layout with it. */}
        <ScrollView
          showsVerticalScrollIndicator={false}
          style={rail ? { width: column, flexGrow: 0 } : styles.above}
        >
          {player}
          {rail && <View style={styles.beside}>{details}</View>}
        </ScrollView>
        <View style={[styles.rest, rail && styles.side]}>{upNext}</View>
      </View>
    </View>
  );
}

interface BarProps {
  video: ListedVideo;
  category: string;
  onClose(): void;
}

function Bar({ video, category, onClose }: BarProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  return (
    <LinearGradient colors={[colors.headerTop, colors.headerMid]} style={styles.bar}>
      <Press aria-label="Back to Teaching" onPress={onClose} style={styles.back}>
        <Icon name="chevron-back" size={18} color="#FFFFFF" />
        <Text style={styles.backText}>Teaching</Text>
      </Press>
      <View style={styles.now}>
        <Text style={styles.nowText}>{video.liveNow ? 'LIVE' : 'NOW PLAYING'}</Text>
        <Text numberOfLines={1} style={styles.category}>
          {category}
        </Text>
      </View>
      <Press aria-label="Share this video" onPress={() => shareVideo(video)} style={styles.share}>
        <Icon name="share-social-outline" size={20} color="#FFFFFF" />
      </Press>
    </LinearGradient>
  );
}

interface DetailsProps {
  video: ListedVideo;
  category: string;
  onNext?(): void;
}

function Details({ video, category, onNext }: DetailsProps) {
  const styles = useStyles();
  const { colors } = useTheme();
  const sign = video.liveNow ? 'radio' : (SIGNS[video.categoryKey ?? ''] ?? 'play');
  return (
    <View style={styles.card}>
      <View style={styles.kickers}>
        <View style={styles.kicker}>
          <Icon name={sign} size={13} color={colors.onGold} />
          <Text style={styles.kickerText}>{video.liveNow ? 'LIVE NOW' : category.toUpperCase()}</Text>
        </View>
        {video.length ? (
          <View style={styles.length}>
            <Icon name="time-outline" size={15} color={colors.mute} />
            <Text style={styles.quiet}>{video.length}</Text>
          </View>
        ) : null}
      </View>
      <Text role="heading" style={styles.title}>
        {video.title}
      </Text>
      <View style={styles.channel}>
        <Channel video={video} about={metaLine(video, false)} />
      </View>
      <View style={styles.buttons}>
        <Button
          title="Share"
          label="Share this video"
          look="plain"
          icon="share-social-outline"
          onPress={() => shareVideo(video)}
          style={styles.button}
        />
        <Button
          title="Next video"
          label="Play the next video"
          look="gold"
          after="play-skip-forward"
          disabled={!onNext}
          onPress={() => onNext?.()}
          style={styles.button}
        />
      </View>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  page: { flex: 1, backgroundColor: colors.bg },
  bar: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 10, paddingVertical: 8 },
  back: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    height: 44,
    paddingLeft: 8,
    paddingRight: 14,
    borderRadius: 22,
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  backText: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '700' },
  now: { flex: 1, alignItems: 'center', minWidth: 0 },
  nowText: { color: colors.gold, fontSize: 10.5, lineHeight: 14, fontWeight: '800', letterSpacing: 1 },
  category: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '700' },
  share: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.12)',
  },
  parts: { flex: 1 },
  columns: { flexDirection: 'row' },
  above: { flexGrow: 0, flexShrink: 0 },
  rest: { flex: 1 },
  beside: { padding: 16 },
  side: {
    borderLeftWidth: 1,
    borderLeftColor: colors.line,
    backgroundColor: colors.raised,
  },
  list: { paddingHorizontal: 12, paddingVertical: MARGIN },
  head: { gap: 22 },
  listHead: { flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: 6, paddingBottom: 12 },
  words: { flex: 1, minWidth: 0 },
  upNext: { color: colors.ink, fontSize: size.title, lineHeight: 24, fontWeight: '800' },
  quiet: { color: colors.mute, fontSize: size.note, lineHeight: 18 },
  card: { gap: 12, padding: 16, borderRadius: 20, backgroundColor: colors.card, ...soft.up() },
  kickers: { flexDirection: 'row', alignItems: 'center', justifyContent: 'space-between' },
  kicker: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 10,
    paddingVertical: 4,
    borderRadius: 12,
    backgroundColor: colors.gold,
  },
  kickerText: { color: colors.onGold, fontSize: 11, lineHeight: 15, fontWeight: '800', letterSpacing: 0.6 },
  length: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  title: { color: colors.ink, fontSize: 21, lineHeight: 27, fontWeight: '800' },
  channel: { paddingBottom: 14, borderBottomWidth: 1, borderBottomColor: colors.line },
  buttons: { flexDirection: 'row', gap: 12 },
  button: { flex: 1, paddingHorizontal: 8 },
}));
