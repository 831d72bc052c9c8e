import { LinearGradient } from 'expo-linear-gradient';
import { memo, useEffect, useMemo, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import type { ClipActions } from '#/community/clip/actions';
import { Backdrop } from '#/community/clip/Backdrop';
import { Burst } from '#/community/clip/Burst';
import { belowMiddle, isSide, isWide, nextRate, tapper } from '#/community/clip/gestures';
import { FOOT, Info } from '#/community/clip/Info';
import { Player, type Time } from '#/community/clip/Player';
import { Progress } from '#/community/clip/Progress';
import { Rail, usePop } from '#/community/clip/Rail';
import { WideView } from '#/community/clip/WideView';
import { useMarked } from '#/community/feed/marks';
import { type FeedItem, relatedWords } from '#/community/feed/post';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { createStore } from '#/core/store';
import { tapBroughtSound } from '#/platform/tap';
import type { VideoHandle } from '#/platform/video';
import { postUrl, thumbOf } from '#/social/posts/mediaUrls';

interface Props {
  post: FeedItem;
  h: number;
  me: string;
  /** In view or next to it: its player is loaded. */
  near: boolean;
  /** Stands in front and may play. */
  active: boolean;
  muted: boolean;
  /** The button to create stands over the middle of its foot. */
  docked?: boolean;
  on: ClipActions;
}

interface Spot {
  id: number;
  x: number;
  y: number;
}

/** Browsers and phones tell where a touch was under different names. */
function spotOf(event: object): { x: number; y: number } {
  const { offsetX, offsetY, locationX, locationY } = event as Record<string, number | undefined>;
  return { x: offsetX ?? locationX ?? 0, y: offsetY ?? locationY ?? 0 };
}

const pageX = (event: object): number => {
  const { changedTouches, pageX: x } = event as { changedTouches?: { pageX: number }[]; pageX?: number };
  return changedTouches?.[0]?.pageX ?? x ?? 0;
};

/** The button for the whole screen, which stays above what is said of the video. */
const WHOLE = 38;

const SHADES = {
  top: ['rgba(0,0,0,0.45)', 'rgba(0,0,0,0)'],
  bottom: ['rgba(0,0,0,0)', 'rgba(0,0,0,0.6)'],
} as const;

/** One video of the feed, as high as the screen. */
export const Clip = memo(({ post: given, h, me, near, active, muted, docked, on }: Props) => {
  const post = useMarked(given);
  const newest = useRef(post);
  newest.current = post;
  const window = useWindowDimensions();
  // Beside a tall video a wide screen has nothing to show.
  const width = Math.min(window.width, Math.max(430, 0.64 * h));
  const player = useRef<VideoHandle>(null);
  const [time] = useState(() => createStore<Time>({ t: 0, d: 0 }));
  const [paused, setPaused] = useState(false);
  const [bursts, setBursts] = useState<Spot[]>([]);
  const [rate, setRate] = useState(1);
  const [fast, setFast] = useState(false);
  const [wideOpen, setWideOpen] = useState(false);
  const [said, setSaid] = useState(0);
  const [seen, setSeen] = useState<{ w: number; h: number } | null>(null);
  const heart = usePop();

  const taps = useMemo(
    () =>
      tapper({
        onSingle: () => tapBroughtSound() || setPaused((now) => !now),
        onDouble(x, y) {
          if (!newest.current.my_reaction) {
            on.onReact(newest.current, 'heart');
            heart.pop();
          }
          setBursts((all) => [...all, { id: Math.random(), x, y }]);
        },
      }),
    [on],
  );
  useEffect(() => taps.stop, [taps]);
  useEffect(() => {
    if (!active) setPaused(false);
  }, [active]);

  const url = postUrl(post.media_path)!;
  // Notices and links lead to pictures, too.
  const isPicture = post.kind === 'image';
  const thumb = isPicture ? url : thumbOf(post);
  const words = relatedWords(post.caption);
  const size = { w: post.w, h: post.h };
  const wide = !isPicture && isWide(size, thumb !== null, seen);

  return (
    <View style={[styles.clip, { width, height: h }]}>
      <Backdrop thumb={thumb} />
      {near && !isPicture && (
        <Player
          ref={player}
          url={url}
          active={active && !paused && !wideOpen}
          muted={muted}
          rate={fast ? 1.5 : rate}
          onTime={active ? time.set : undefined}
          onSize={(w, high) => setSeen({ w, h: high })}
        />
      )}
      <Pressable
        role="button"
        aria-label={isPicture ? 'Picture' : paused ? 'Play' : 'Pause. Hold the sides for 1.5 times speed'}
        tabIndex={active ? 0 : -1}
        delayLongPress={380}
        onPress={({ nativeEvent }) => {
          const { x, y } = spotOf(nativeEvent);
          taps.tap(x, y);
        }}
        onLongPress={({ nativeEvent }) => {
          const x = pageX(nativeEvent) - (window.width - width) / 2;
          if (!isPicture && isSide(x, width)) setFast(true);
          else on.onMore(post);
        }}
        onPressOut={() => setFast(false)}
        style={styles.taps}
      />
      {fast && (
        <View style={[styles.pill, { top: '12%' }]}>
          <Icon name="play-forward" size={15} color="#FFFFFF" />
          <Text style={styles.pillText}> 1.5× speed</Text>
        </View>
      )}
      {paused && !isPicture && (
        <View style={[styles.paused, { top: h / 2 - 44 }]}>
          <Icon name="play" size={80} color="rgba(255,255,255,0.62)" />
        </View>
      )}
      <LinearGradient colors={SHADES.top} style={[styles.shade, { top: 0, height: 130 }]} />
      <LinearGradient colors={SHADES.bottom} style={[styles.shade, { bottom: 0, height: 260 }]} />
      {wide && (
        <Press
          aria-label="Watch full screen"
          onPress={() => setWideOpen(true)}
          style={[styles.whole, { top: Math.min(h / 2 + belowMiddle(size), h - FOOT - said - WHOLE - 8) }]}
        >
          <Icon name="phone-landscape-outline" size={17} color="#FFFFFF" />
          <Text style={styles.pillText}>Full screen</Text>
        </Press>
      )}
      {bursts.map(({ id, x, y }) => (
        <Burst key={id} x={x} y={y} onDone={() => setBursts((all) => all.filter((one) => one.id !== id))} />
      ))}
      {/* Drawn before the line of the sound, which takes the touches where both overlap. */}
      {!isPicture && (
        <Progress
          time={time}
          paused={paused}
          onSeek={(seconds) => player.current?.seek(seconds)}
          onRate={() => setRate(nextRate)}
        />
      )}
      <Info
        post={post}
        near={near}
        active={active && !paused}
        on={on}
        onHeight={wide ? setSaid : undefined}
      />
      <Rail post={post} me={me} active={active && !paused} muted={muted} on={on} heart={heart} />
      {words ? (
        <Press aria-label={`Search ${words}`} onPress={() => on.onSearch(words)} style={styles.related}>
          <Icon name="search" size={14} color="rgba(255,255,255,0.85)" />
          <Text numberOfLines={1} style={styles.relatedText}>
            Search · {words.toLowerCase()}
          </Text>
          {docked && <View style={styles.gap} />}
          <Icon name="chevron-forward" size={14} color="rgba(255,255,255,0.85)" />
        </Press>
      ) : null}
      {rate !== 1 && (
        <View style={[styles.pill, { top: '16%' }]}>
          <Text style={styles.pillText}>{rate}×</Text>
        </View>
      )}
      {wideOpen && <WideView url={url} title={post.caption} onClose={() => setWideOpen(false)} />}
    </View>
  );
});

const styles = StyleSheet.create({
  clip: { alignSelf: 'center', overflow: 'hidden', backgroundColor: '#000000' },
  taps: { ...StyleSheet.absoluteFill, userSelect: 'none' },
  shade: { position: 'absolute', left: 0, right: 0, pointerEvents: 'none' },
  pill: {
    position: 'absolute',
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    paddingHorizontal: 14,
    paddingVertical: 7,
    borderRadius: 18,
    backgroundColor: 'rgba(0,0,0,0.6)',
    pointerEvents: 'none',
  },
  pillText: { color: '#FFFFFF', fontSize: 13.5, lineHeight: 18, fontWeight: '700' },
  paused: { position: 'absolute', alignSelf: 'center', pointerEvents: 'none' },
  whole: {
    position: 'absolute',
    flexDirection: 'row',
    alignSelf: 'center',
    alignItems: 'center',
    gap: 7,
    height: WHOLE,
    paddingHorizontal: 15,
    borderRadius: 19,
    borderWidth: 1,
    borderColor: 'rgba(255,255,255,0.35)',
    backgroundColor: 'rgba(0,0,0,0.5)',
  },
  related: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    left: 0,
    height: 34,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 8,
    paddingHorizontal: 12,
    backgroundColor: 'rgba(15,12,18,0.82)',
  },
  gap: { width: '52%', flexShrink: 1 },
  relatedText: { flex: 1, color: 'rgba(255,255,255,0.92)', fontSize: 13, lineHeight: 18, fontWeight: '600' },
});
