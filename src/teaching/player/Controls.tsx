import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, Animated, Pressable, StyleSheet, Text, View } from 'react-native';
import { clockText } from '#/core/format';
import { Icon, type IconName } from '#/core/Icon';
import { Press } from '#/core/kit';
import { useInsets } from '#/core/layout';
import { useTrack } from '#/core/motion';
import { GOLD, themed } from '#/core/theme';
import { isReaders } from '#/platform/focus';
import { LiveDot } from '#/teaching/cards/Thumb';
import type { CatalogueVideo } from '#/teaching/catalogue/video';
import { SettingsPane } from '#/teaching/player/SettingsPane';
import {
  isDouble,
  jumped,
  PLAYS,
  type PlayerState,
  qualityOf,
  qualityTag,
  type Side,
  type Tap,
} from '#/teaching/player/state';
import { SeekBar } from '#/teaching/SeekBar';

/** How the member likes videos. */
export interface Prefs {
  quality: string;
  fill: boolean;
}

/** The ways to other videos; missing where there is none. */
export interface Ways {
  onPrev?(): void;
  onNext?(): void;
}

interface Props extends Ways {
  video: CatalogueVideo;
  state: PlayerState;
  full: boolean;
  prefs: Prefs;
  onPrefs(prefs: Prefs): void;
  onState(change: Partial<PlayerState>): void;
  /** A command for the page. */
  cmd(name: string, value?: unknown): void;
  onToggleFull(): void;
}

const HIDE_AFTER = 3200;
const BEGINS_WITHIN = 2000;
const SINGLE_AFTER = 260;
const FLASH = 600;
const SLOP = 6;

/** What lies over the picture: its buttons, which leave while it plays, and the taps that bring them back. */
export function Controls(props: Props) {
  const { video, state, full, prefs, onPrefs, onState, cmd, onToggleFull, onPrev, onNext } = props;
  const styles = useStyles();
  const [shown, setShown] = useState(true);
  const [setting, setSetting] = useState(false);
  const [dragging, setDragging] = useState(false);
  const [flash, setFlash] = useState<Side | null>(null);
  // Each use of a button gives the others more time.
  const [used, setUsed] = useState(0);
  // A screen reader goes through them one by one, which takes longer: they stay until it hides them.
  const [read, setRead] = useState(false);
  const last = useRef<Tap | null>(null);
  const single = useRef<ReturnType<typeof setTimeout>>(undefined);
  const opacity = useTrack(shown ? 1 : 0, 180);

  const plays = state.state === PLAYS.playing;
  const ended = state.state === PLAYS.ended;
  const begins = state.ready && state.state === PLAYS.no;
  // Some browsers let no video begin by itself: it waits for the member then, not for the network.
  const [held, setHeld] = useState(false);
  useEffect(() => {
    setHeld(false);
    if (!begins) return;
    const timer = setTimeout(setHeld, BEGINS_WITHIN, true);
    return () => clearTimeout(timer);
  }, [begins]);
  const still = state.ready && (state.state === PLAYS.paused || ended || held);
  const waits = state.ready && !held && (begins || state.state === PLAYS.buffering);
  const live = video.liveNow || (state.ready && !state.duration);

  useEffect(() => {
    if (!plays) return setShown(true);
    if (!shown || setting || dragging || read) return;
    const timer = setTimeout(() => setShown(false), HIDE_AFTER);
    return () => clearTimeout(timer);
  }, [plays, shown, setting, dragging, read, used]);
  useEffect(() => {
    if (!flash) return;
    const timer = setTimeout(() => setFlash(null), FLASH);
    return () => clearTimeout(timer);
  }, [flash, used]);
  useEffect(() => () => clearTimeout(single.current), []);

  const use = (run: () => void) => () => {
    setUsed((times) => times + 1);
    run();
  };
  const seek = (to: number) => {
    cmd('seek', to);
    // Two quick jumps add up, though the page tells its place only now and then.
    onState({ current: to });
  };
  const jump = (side: Side) => {
    seek(jumped(state, side));
    setFlash(side);
  };
  const tap = (side: Side, reads = false) => {
    setRead(reads);
    const now = { side, at: Date.now() };
    clearTimeout(single.current);
    if (!live && isDouble(last.current, now)) {
      last.current = null;
      use(() => jump(side))();
      return;
    }
    last.current = now;
    single.current = setTimeout(() => {
      setSetting(false);
      setShown((on) => !on || !plays);
    }, SINGLE_AFTER);
  };
  const toggle = () => {
    if (ended) seek(0);
    cmd(plays ? 'pause' : 'play');
  };
  const ask = (change: Partial<Prefs>) => onPrefs({ ...prefs, ...change });

  const tag = qualityTag(state.playing);
  const { top, right, bottom, left } = useInsets();
  const sides = full && { paddingLeft: 10 + left, paddingRight: 10 + right };
  const narrow = video.short && !full && styles.narrow;
  return (
    <View style={styles.whole}>
      {still && <LinearGradient colors={['rgba(0,0,0,0.9)', 'rgba(0,0,0,0)']} style={styles.top} />}
      {still && <LinearGradient colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.9)']} style={styles.foot} />}
      <View style={styles.taps}>
        <Pressable
          role="button"
          aria-label={shown ? 'Hide controls' : 'Show controls'}
          onPress={(event) => tap('left', isReaders(event))}
          style={styles.half}
        />
        <Pressable aria-hidden tabIndex={-1} onPress={() => tap('right')} style={styles.half} />
      </View>
      {flash && (
        <View style={[styles.flash, flash === 'left' ? styles.atLeft : styles.atRight]}>
          <Icon name={flash === 'left' ? 'play-back' : 'play-forward'} size={18} color="#FFFFFF" />
          <Text style={styles.flashText}>{flash === 'left' ? '−10 s' : '+10 s'}</Text>
        </View>
      )}
      {waits && <ActivityIndicator size="large" color={GOLD} style={styles.wait} />}

      {/* A browser's screen reader can't be told from a finger: it finds them at all times. */}
      <Animated.View
        onFocus={use(() => setShown(true))}
        style={[styles.whole, styles.layer, !shown && styles.shut, { opacity }]}
      >
        <LinearGradient
          colors={['rgba(0,0,0,0.75)', 'rgba(0,0,0,0)']}
          style={[styles.row, sides, full && { paddingTop: top }]}
        >
          {full && <Sign icon="chevron-down" label="Leave full screen" onPress={onToggleFull} />}
          <View style={styles.names}>
            <Text numberOfLines={1} style={styles.title}>
              {video.title}
            </Text>
            {full && (
              <Text numberOfLines={1} style={styles.channel}>
                {video.channel}
              </Text>
            )}
          </View>
          {live && (
            <View style={styles.live}>
              <LiveDot />
              <Text style={styles.liveText}>LIVE</Text>
            </View>
          )}
          <Press
            aria-label={state.cc ? 'Turn captions off' : 'Turn captions on'}
            aria-pressed={state.cc}
            hitSlop={SLOP}
            onPress={use(() => {
              onState({ cc: !state.cc });
              cmd('cc', !state.cc);
            })}
            style={[styles.cc, state.cc && styles.on]}
          >
            <Text allowFontScaling={false} style={[styles.ccText, state.cc && styles.onText]}>
              CC
            </Text>
          </Press>
          <View>
            <Sign
              icon="settings-sharp"
              label="Quality and speed"
              on={setting}
              onPress={() => setSetting(!setting)}
            />
            {tag ? <Text style={styles.tag}>{tag}</Text> : null}
          </View>
        </LinearGradient>

        {/* A browser lets the children of "box-none" be touched, whatever lies around it. */}
        <View style={[styles.middle, narrow, !shown && styles.shut]}>
          <Sign
            icon="play-skip-back"
            label="Previous message"
            disabled={!onPrev}
            onPress={() => onPrev?.()}
          />
          {!live && <Sign jump="left" label="Back 10 seconds" onPress={use(() => jump('left'))} />}
          <Press
            aria-label={ended ? 'Replay' : plays ? 'Pause' : 'Play'}
            onPress={use(toggle)}
            style={[styles.play, waits && styles.unseen]}
          >
            <Icon
              name={ended ? 'refresh' : plays ? 'pause' : 'play'}
              size={32}
              color="#1B0320"
              style={!plays && !ended && styles.playSign}
            />
          </Press>
          {/* After the end "Play next" takes the place of these buttons. */}
          <View
            aria-hidden={ended && !!onNext}
            style={[styles.after, narrow, ended && onNext && styles.away]}
          >
            {!live && <Sign jump="right" label="Forward 10 seconds" onPress={use(() => jump('right'))} />}
            <Sign
              icon="play-skip-forward"
              label="Next message"
              disabled={!onNext}
              onPress={() => onNext?.()}
            />
          </View>
        </View>

        <LinearGradient
          colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.75)']}
          style={[styles.bottom, sides, full && { paddingBottom: 2 + bottom }]}
        >
          <View style={styles.line}>
            <Text style={styles.time}>
              {live ? 'Live' : `${clockText(state.current)} / ${clockText(state.duration)}`}
            </Text>
            <Press
              aria-label={prefs.fill ? 'Fit the whole picture on screen' : 'Fill the screen'}
              hitSlop={SLOP}
              onPress={use(() => {
                ask({ fill: !prefs.fill });
                cmd('fill', !prefs.fill);
              })}
              style={styles.framing}
            >
              <Icon name={prefs.fill ? 'contract' : 'expand'} size={14} color="#FFFFFF" />
              <Text style={styles.framingText}>{prefs.fill ? 'Fill' : 'Fit'}</Text>
            </Press>
            <Sign
              icon={full ? 'contract' : 'scan'}
              label={full ? 'Leave full screen' : 'Full screen'}
              onPress={onToggleFull}
            />
          </View>
          {!live && (
            <View style={styles.seek}>
              <SeekBar {...state} onSeek={seek} onDragging={setDragging} />
            </View>
          )}
        </LinearGradient>
      </Animated.View>

      {ended && onNext && (
        <Press onPress={onNext} style={styles.next}>
          <Text style={styles.nextText}>Play next</Text>
          <Icon name="play-skip-forward" size={16} color="#1B0320" />
        </Press>
      )}
      {setting && (
        <SettingsPane
          playing={state.playing}
          quality={prefs.quality}
          rate={live ? null : state.rate}
          onQuality={(quality) => {
            ask({ quality });
            cmd('quality', { w: qualityOf(quality).width, q: quality });
          }}
          onRate={(rate) => {
            onState({ rate });
            cmd('rate', rate);
          }}
          onClose={() => setSetting(false)}
        />
      )}
    </View>
  );
}

interface SignProps {
  icon?: IconName;
  /** The button jumps ten seconds to this side. */
  jump?: Side;
  label: string;
  disabled?: boolean;
  on?: boolean;
  onPress(): void;
}

function Sign({ icon, jump, label, disabled, on, onPress }: SignProps) {
  const styles = useStyles();
  return (
    <Press
      aria-label={label}
      disabled={disabled}
      onPress={onPress}
      style={[styles.sign, disabled && styles.dim, on && styles.on]}
    >
      {icon && <Icon name={icon} size={20} color={on ? '#1B0320' : '#FFFFFF'} />}
      {jump && (
        <>
          <Icon name="refresh" size={32} color="#FFFFFF" style={jump === 'left' && styles.mirrored} />
          <Text allowFontScaling={false} style={styles.ten}>
            10
          </Text>
        </>
      )}
    </Press>
  );
}

const useStyles = themed(({ colors }) => ({
  whole: { ...StyleSheet.absoluteFill },
  layer: { justifyContent: 'space-between', pointerEvents: 'box-none' },
  // Not written where it is used: beside an opacity that moves, a browser never takes "none" back.
  shut: { pointerEvents: 'none' },
  taps: { ...StyleSheet.absoluteFill, flexDirection: 'row' },
  half: { flex: 1, touchAction: 'manipulation' },
  // The site writes its own titles there while nothing plays.
  top: { position: 'absolute', top: 0, left: 0, right: 0, height: '22%', minHeight: 64 },
  foot: { position: 'absolute', bottom: 0, left: 0, right: 0, height: '20%', minHeight: 58 },
  wait: { ...StyleSheet.absoluteFill, pointerEvents: 'none' },
  flash: {
    position: 'absolute',
    top: '50%',
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    marginTop: -18,
    paddingHorizontal: 14,
    paddingVertical: 8,
    borderRadius: 18,
    backgroundColor: 'rgba(0,0,0,0.65)',
    pointerEvents: 'none',
  },
  atLeft: { left: '8%' },
  atRight: { right: '8%' },
  flashText: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '800' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 8, paddingHorizontal: 10 },
  line: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  names: { flex: 1, minWidth: 0 },
  title: { color: '#FFFFFF', fontSize: 14, lineHeight: 19, fontWeight: '700' },
  channel: { color: 'rgba(255,255,255,0.8)', fontSize: 12, lineHeight: 16 },
  live: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 6,
    backgroundColor: colors.live,
  },
  liveText: { color: '#FFFFFF', fontSize: 11, lineHeight: 15, fontWeight: '800' },
  cc: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 34,
    height: 32,
    borderRadius: 8,
    borderWidth: 1.5,
    borderColor: '#FFFFFF',
  },
  ccText: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '800' },
  on: { backgroundColor: GOLD, borderColor: GOLD },
  onText: { color: '#1B0320' },
  tag: {
    position: 'absolute',
    right: 0,
    top: 4,
    paddingHorizontal: 3,
    borderRadius: 4,
    backgroundColor: colors.live,
    color: '#FFFFFF',
    fontSize: 8.5,
    lineHeight: 12,
    fontWeight: '800',
    pointerEvents: 'none',
  },
  middle: {
    position: 'absolute',
    top: '50%',
    left: 0,
    right: 0,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 10,
    height: 64,
    marginTop: -38,
    pointerEvents: 'box-none',
  },
  after: { flexShrink: 1, flexDirection: 'row', gap: 10 },
  // A short between its page's other parts is hardly wider than the five buttons.
  narrow: { gap: 0 },
  away: { opacity: 0, pointerEvents: 'none' },
  play: {
    width: 60,
    height: 60,
    borderRadius: 30,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: GOLD,
  },
  playSign: { marginLeft: 5 },
  // Hidden while the loading wheel turns in its place.
  unseen: { opacity: 0 },
  sign: {
    flexShrink: 1,
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  dim: { opacity: 0.3 },
  mirrored: { transform: [{ scaleX: -1 }] },
  ten: { position: 'absolute', color: '#FFFFFF', fontSize: 9.5, lineHeight: 12, fontWeight: '800' },
  bottom: { paddingHorizontal: 10, paddingBottom: 2 },
  time: {
    flex: 1,
    color: '#FFFFFF',
    fontSize: 12.5,
    lineHeight: 17,
    fontWeight: '700',
    fontVariant: ['tabular-nums'],
  },
  framing: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 5,
    height: 30,
    paddingHorizontal: 10,
    borderRadius: 15,
    backgroundColor: 'rgba(0,0,0,0.45)',
  },
  framingText: { color: '#FFFFFF', fontSize: 12, lineHeight: 16, fontWeight: '700' },
  seek: { marginTop: -8, marginHorizontal: 4 },
  next: {
    position: 'absolute',
    right: 14,
    bottom: 80,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 7,
    height: 40,
    paddingHorizontal: 16,
    borderRadius: 20,
    backgroundColor: GOLD,
  },
  nextText: { color: '#1B0320', fontSize: 14, lineHeight: 19, fontWeight: '800' },
}));
