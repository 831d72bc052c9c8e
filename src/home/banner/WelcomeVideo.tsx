/*
 * Puts the banner together: picture, sound button, progress track and the bar below. `useBanner`
 * holds the state and the actions, and this component spreads them over its parts. A touch on the
 * picture is sorted by where it fell and ends in `show` or `playPause`. The playing position stays
 * in a store that the progress bar reads by itself, so its frequent changes don't redraw the whole
 * banner.
 */
import { memo, useRef } from 'react';
import { type GestureResponderEvent, Pressable, StyleSheet, View } from 'react-native';
import { Icon } from '#/core/Icon';
import type { GoTo } from '#/core/navigation';
import type { Store } from '#/core/store';
import { themed } from '#/core/theme';
import { DeckBar } from '#/home/banner/DeckBar';
import { type GatheringInfo, isTap, stepOf } from '#/home/banner/deck';
import { GatheringCard } from '#/home/banner/GatheringCard';
import { SoundBars } from '#/home/banner/SoundBars';
import { useBanner } from '#/home/banner/useBanner';
import type { PlayState } from '#/platform/audio.types';
import { VideoView } from '#/platform/video';

interface Props {
  /** Without it no clip leads anywhere. */
  goTo?: GoTo;
  /**
   * With null the deck has no gathering clip, and the card isn't drawn.
   */
  gathering: GatheringInfo | null;
  /** Takes the height that its place gives. */
  fill?: boolean;
}

/** The church introduces itself: short clips, one after another, each with its way into the app. */
export const WelcomeVideo = memo(function WelcomeVideo({ goTo, gathering, fill }: Props) {
  const styles = useStyles();
  const banner = useBanner(gathering);
  const { clip, deck, index, chapters, chapter, played, playing, muted } = banner;
  // A step may leave the deck on either side, since `show` wraps it: back from index 0 asks for -1
  // and gets the last clip.
  const taps = useTaps((step) => (step === 0 ? banner.playPause() : banner.show(index + step)));
  const { go } = clip;
  // The film mounts once the banner has started, and its key is the attempt, so a new try after a
  // failure replaces the whole view. The sound button lies beside the picture in the tree, not
  // inside it, so pressing it never counts as a tap on the picture.
  return (
    <View style={[styles.frame, fill && styles.fills]}>
      <View style={fill && styles.fills}>
        <View {...taps} style={[styles.picture, fill && styles.fills]}>
          {banner.started && (
            <VideoView key={banner.attempt} {...banner.video} fit="cover" style={StyleSheet.absoluteFill} />
          )}
          {clip.key === 'gathering' && gathering && <GatheringCard info={gathering} run={banner.run} />}
          {banner.paused && !playing && (
            <View style={styles.held}>
              <Icon name="pause" size={26} color="#FFFFFF" />
            </View>
          )}
        </View>
        <Pressable
          role="button"
          aria-label={muted ? 'Turn sound on' : 'Mute'}
          hitSlop={10}
          onPress={banner.toggleSound}
          style={styles.sound}
        >
          {muted ? <Icon name="volume-mute" size={17} color="#FFFFFF" /> : <SoundBars on playing={playing} />}
        </Pressable>
      </View>
      <View aria-hidden style={styles.track}>
        {deck.map(({ key }, at) => (
          <View key={key} style={styles.segment}>
            {at < index && <View style={styles.fill} />}
            {at === index && <Played of={played} />}
          </View>
        ))}
      </View>
      <DeckBar
        index={index}
        count={deck.length}
        label={clip.label}
        caption={chapters[chapter]?.[1] ?? ''}
        chapter={chapter}
        chapters={chapters.length}
        playing={playing}
        open={go && goTo ? () => goTo(go.key, go.target ?? undefined) : undefined}
        playPause={banner.playPause}
      />
    </View>
  );
});

/** How much of the clip has been seen. */
function Played({ of }: { of: Store<PlayState> }) {
  const styles = useStyles();
  // Position 6 of 24 gives 0.25, a quarter of the segment. While the duration is 0 the division is
  // by 1, which avoids NaN, and the cap keeps a late report within the segment.
  const share = of.use(({ position, duration }) => Math.min(1, position / (duration || 1)));
  return <View style={[styles.fill, { width: `${100 * share}%` }]} />;
}

/** Touches at the picture's sides step, in its middle they pause; a drag or a resting finger means nothing. */
function useTaps(tapped: (step: -1 | 0 | 1) => void) {
  const picture = useRef<View>(null);
  // Where the picture stands in the window, in the same measure as `pageX`. A width of 0 means not
  // measured yet.
  const box = useRef({ left: 0, width: 0 });
  const down = useRef<{ x: number; y: number; at: number } | null>(null);
  const last = useRef(0);
  // The answer comes through a callback, so `box` may lag a little. Layout alone isn't enough:
  // scrolling moves the picture without a new layout, so each touch measures again.
  const measure = () =>
    picture.current?.measureInWindow((left, _top, width) => {
      box.current = { left, width };
    });
  return {
    ref: picture,
    onLayout: measure,
    onStartShouldSetResponder: () => true,
    onResponderGrant({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
      measure();
      down.current = { x: pageX, y: pageY, at: Date.now() };
    },
    // Another view, such as a scrolling list, has taken the finger over; forgetting the start
    // keeps this touch from counting as a tap.
    onResponderTerminate() {
      down.current = null;
    },
    onResponderRelease({ nativeEvent: { pageX, pageY } }: GestureResponderEvent) {
      const from = down.current;
      down.current = null;
      const now = Date.now();
      // For 300 ms after a tap that counted, further ones are dropped, so a double tap doesn't
      // step twice or pause and play at once. Dropped taps don't prolong the wait.
      if (!from || !isTap(pageX - from.x, pageY - from.y, now - from.at) || now - last.current < 300) return;
      last.current = now;
      const { left, width } = box.current;
      // With left 20 and width 360, a touch at 80 gives 0.17, a step back. If the box is
      // unmeasured or out of date and the share falls outside 0 to 1, 0.5 stands in and the tap
      // pauses or plays.
      const share = (from.x - left) / width;
      tapped(stepOf(width > 1 && share >= 0 && share <= 1 ? share : 0.5));
    },
  };
}

/**
 * `held` is pulled up by half its height, so its middle sits at 38% of the picture.
 */
const useStyles = themed(({ colors }) => ({
  frame: { overflow: 'hidden', borderRadius: 22, backgroundColor: colors.headerTop },
  picture: { overflow: 'hidden', width: '100%', aspectRatio: 16 / 9 },
  fills: { flexGrow: 1 },
  held: {
    position: 'absolute',
    top: '38%',
    alignSelf: 'center',
    width: 52,
    height: 52,
    marginTop: -26,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 26,
    backgroundColor: 'rgba(18,2,26,0.55)',
    pointerEvents: 'none',
  },
  sound: {
    position: 'absolute',
    top: 9,
    right: 9,
    width: 34,
    height: 34,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 17,
    backgroundColor: 'rgba(18,2,26,0.55)',
  },
  track: { flexDirection: 'row', gap: 3, paddingHorizontal: 3, paddingTop: 3 },
  segment: {
    flex: 1,
    height: 3,
    overflow: 'hidden',
    borderRadius: 2,
    backgroundColor: 'rgba(255,255,255,0.22)',
  },
  fill: { height: 3, backgroundColor: colors.gold },
}));
