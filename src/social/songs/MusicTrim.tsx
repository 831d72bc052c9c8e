import { useEffect, useRef, useState } from 'react';
import { ActivityIndicator, PanResponder, Text, View } from 'react-native';
import { Chips } from '#/core/Choice';
import { Icon } from '#/core/Icon';
import { Button, Press } from '#/core/kit';
import { BottomSheet } from '#/core/sheets';
import { atNight, themed, useTheme } from '#/core/theme';
import { draggedStart, fitStart, LENGTHS, partOnTrack, partText } from '#/social/songs/part';
import type { PickedSong, SongPart } from '#/social/songs/song';
import { useSegment } from '#/social/songs/useSegment';

const BARS = Array.from(
  { length: 56 },
  (_, i) => Math.abs(0.5 * Math.sin(1.7 * i) + 0.35 * Math.sin(0.37 * i)) + 0.25,
);

const CHOICES = LENGTHS.map((key) => ({ key, label: `${key} sec` }));

interface Props {
  song: PickedSong;
  /** What was chosen of it before. */
  initial?: SongPart | null;
  onClose(): void;
  onDone(part: SongPart): void;
}

/** Follows a finger on the part; `move` gets the way since it was touched. */
function useDrag(grab: () => void, move: (dx: number) => void, drop: () => void) {
  const newest = useRef({ grab, move, drop });
  newest.current = { grab, move, drop };
  const [pan] = useState(() => {
    const end = () => newest.current.drop();
    return PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant: () => newest.current.grab(),
      onPanResponderMove: (_, { dx }) => newest.current.move(dx),
      onPanResponderRelease: end,
      onPanResponderTerminate: end,
    });
  });
  return pan.panHandlers;
}

/** Chooses a part of a song while it plays. */
function Trimmer({ song, initial, onClose, onDone }: Props) {
  const styles = useStyles();
  const { colors } = useTheme();
  const [seconds, setSeconds] = useState<number>(initial?.seconds ?? 15);
  const [wanted, setWanted] = useState(initial?.start ?? 0);
  const [playing, setPlaying] = useState(true);
  const [grabbed, setGrabbed] = useState<number | null>(null);
  const [width, setWidth] = useState(1);

  const [length, setLength] = useState(0);

  const loaded = length > 0;
  const whole = Math.max(1, length);
  const start = loaded ? fitStart(wanted, seconds, whole) : wanted;
  const state = useSegment(song.uri, start, seconds, playing && grabbed === null);
  useEffect(() => setLength(state.duration), [state.duration]);

  const drag = useDrag(
    () => setGrabbed(start),
    (dx) => grabbed !== null && setWanted(draggedStart(grabbed, dx, seconds, whole, width)),
    () => {
      setGrabbed(null);
      setPlaying(true);
    },
  );
  const step = (by: number) => setWanted(fitStart(start + by, seconds, whole));
  const box = partOnTrack(start, seconds, whole, width);
  const played = loaded ? Math.min(1, Math.max(0, (state.position - start) / seconds)) : 0;

  return (
    <BottomSheet label="Choose a part of the song" onClose={onClose} style={styles.sheet}>
      <View style={styles.head}>
        <View style={styles.disc}>
          <Icon name="musical-notes" size={22} color={colors.onGold} />
        </View>
        <View style={styles.names}>
          <Text numberOfLines={1} style={styles.name}>
            {song.name}
          </Text>
          <Text style={styles.line}>
            {loaded
              ? partText(start, seconds, whole)
              : state.failed
                ? 'This phone can’t play the song.'
                : 'Loading the song…'}
          </Text>
        </View>
        <Press
          aria-label={playing ? 'Pause' : 'Play'}
          onPress={() => setPlaying(!playing)}
          style={styles.play}
          held={styles.held}
        >
          <Icon name={playing ? 'pause' : 'play'} size={22} color={colors.onGold} />
        </Press>
      </View>

      <Text style={styles.label}>LENGTH</Text>
      <Chips label="Length" items={CHOICES} value={seconds} onPick={(key) => key && setSeconds(key)} />

      <Text style={styles.label}>SLIDE TO CHOOSE THE PART</Text>
      <View
        role="slider"
        aria-label="Beginning of the part"
        aria-valuemin={0}
        aria-valuemax={Math.round(whole)}
        aria-valuenow={Math.round(start)}
        aria-valuetext={partText(start, seconds, whole)}
        tabIndex={0}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent }) => step(nativeEvent.actionName === 'increment' ? 5 : -5)}
        {...({
          onKeyDown: ({ key }: { key: string }) => {
            if (key === 'ArrowRight') step(1);
            if (key === 'ArrowLeft') step(-1);
          },
        } as object)}
        {...drag}
        onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
        style={styles.track}
      >
        <View aria-hidden style={styles.bars}>
          {BARS.map((share, i) => (
            <View key={i} style={[styles.bar, { height: `${Math.round(share * 100)}%` }]} />
          ))}
        </View>
        {loaded ? (
          <View style={[styles.part, box]}>
            <View style={[styles.needle, { left: `${played * 100}%` }]} />
          </View>
        ) : state.failed ? null : (
          <ActivityIndicator color={colors.gold} accessibilityLabel="Loading" />
        )}
      </View>

      <Button
        look="gold"
        title="Use this part"
        icon="checkmark"
        disabled={!loaded}
        onPress={() => onDone({ ...song, start: Math.round(start * 10) / 10, seconds })}
        style={styles.done}
      />
    </BottomSheet>
  );
}

export const MusicTrim = atNight(Trimmer);

const useStyles = themed(({ colors }) => ({
  sheet: { borderTopWidth: 2, borderColor: colors.gold },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  disc: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: colors.gold,
  },
  names: { flex: 1, minWidth: 0 },
  name: { color: colors.ink, fontSize: 16, lineHeight: 21, fontWeight: '800' },
  line: { color: colors.mute, fontSize: 13, lineHeight: 18 },
  play: {
    width: 46,
    height: 46,
    borderRadius: 23,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: '#FFFFFF',
  },
  held: { opacity: 0.7 },
  label: { marginTop: 6, color: colors.mute, fontSize: 12, lineHeight: 16, fontWeight: '800' },
  track: {
    height: 64,
    justifyContent: 'center',
    borderRadius: 16,
    overflow: 'hidden',
    backgroundColor: 'rgba(255,255,255,0.08)',
    cursor: 'pointer',
    touchAction: 'none',
    userSelect: 'none',
  },
  bars: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    left: 6,
    right: 6,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
  },
  bar: { width: 3, maxHeight: '100%', borderRadius: 2, backgroundColor: 'rgba(255,255,255,0.28)' },
  part: {
    position: 'absolute',
    top: 0,
    bottom: 0,
    borderWidth: 3,
    borderColor: colors.gold,
    borderRadius: 16,
    backgroundColor: 'rgba(249,178,51,0.28)',
    pointerEvents: 'none',
  },
  needle: { position: 'absolute', top: 4, bottom: 4, width: 2, backgroundColor: '#FFFFFF' },
  done: { alignSelf: 'stretch', marginTop: 6 },
}));
