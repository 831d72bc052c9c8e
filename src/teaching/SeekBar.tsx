import { useRef, useState } from 'react';
import { type GestureResponderEvent, Text, View } from 'react-native';
import { clockText } from '#/core/format';
import { themed } from '#/core/theme';

interface Props {
  /** Seconds. */
  current: number;
  duration: number;
  /** Share that has been loaded. */
  buffered?: number;
  /** To a place in seconds. */
  onSeek(seconds: number): void;
  onDragging?(on: boolean): void;
}

const STEP = 10;

/** How far something has played, to be moved with a finger. */
export function SeekBar({ current, duration, buffered = 0, onSeek, onDragging }: Props) {
  const styles = useStyles();
  const [width, setWidth] = useState(1);
  const [dragged, setDragged] = useState<number | null>(null);
  const left = useRef(0);

  const drag = ({ nativeEvent: { pageX } }: GestureResponderEvent) =>
    setDragged(Math.min(1, Math.max(0, (pageX - left.current) / width)));
  const grant = (event: GestureResponderEvent) => {
    left.current = event.nativeEvent.pageX - event.nativeEvent.locationX;
    onDragging?.(true);
    drag(event);
    // Phones would scroll the page as soon as the finger leaves the line a little.
    return true;
  };
  const end = (seeks: boolean) => {
    if (seeks && dragged !== null && duration) onSeek(dragged * duration);
    setDragged(null);
    onDragging?.(false);
  };

  const share = dragged ?? (duration ? Math.min(1, current / duration) : 0);
  const size = dragged === null ? 14 : 20;
  const place = `${clockText(current)} of ${clockText(duration)}`;
  const jump = (seconds: number) =>
    onSeek(Math.min(Math.max(0, duration - 1), Math.max(0, current + seconds)));
  return (
    <View
      role="slider"
      aria-label="Seek"
      aria-valuemin={0}
      aria-valuemax={Math.floor(duration)}
      aria-valuenow={Math.floor(current)}
      aria-valuetext={place}
      accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
      onAccessibilityAction={({ nativeEvent }) => jump(nativeEvent.actionName === 'increment' ? STEP : -STEP)}
      onLayout={(event) => setWidth(event.nativeEvent.layout.width || 1)}
      onStartShouldSetResponder={() => true}
      onMoveShouldSetResponder={() => true}
      onResponderTerminationRequest={() => false}
      onResponderGrant={grant}
      onResponderMove={drag}
      onResponderRelease={() => end(true)}
      onResponderTerminate={() => end(false)}
      style={styles.bar}
    >
      <View style={styles.track}>
        <View style={[styles.loaded, { width: `${Math.min(1, buffered) * 100}%` }]} />
        <View style={[styles.played, { width: `${share * 100}%` }]} />
      </View>
      <View
        style={[
          styles.knob,
          {
            width: size,
            height: size,
            borderRadius: size / 2,
            top: 17 - size / 2,
            left: share * width - size / 2,
          },
        ]}
      />
      {dragged !== null && (
        <Text style={[styles.label, { left: Math.min(width - 64, Math.max(0, share * width - 32)) }]}>
          {clockText(dragged * duration)}
        </Text>
      )}
    </View>
  );
}

const useStyles = themed(({ colors }) => ({
  bar: { height: 34, justifyContent: 'center', touchAction: 'none', userSelect: 'none', cursor: 'pointer' },
  // Touches are measured from the bar itself.
  track: {
    height: 4,
    borderRadius: 2,
    overflow: 'hidden',
    backgroundColor: colors.line,
    pointerEvents: 'none',
  },
  loaded: { position: 'absolute', height: 4, backgroundColor: colors.mute, opacity: 0.6 },
  played: { height: 4, backgroundColor: colors.gold },
  knob: { position: 'absolute', backgroundColor: colors.gold, pointerEvents: 'none' },
  label: {
    position: 'absolute',
    bottom: 34,
    width: 64,
    paddingVertical: 4,
    borderRadius: 10,
    backgroundColor: 'rgba(0,0,0,0.85)',
    color: '#FFFFFF',
    fontSize: 13,
    fontWeight: '800',
    textAlign: 'center',
    pointerEvents: 'none',
  },
}));
