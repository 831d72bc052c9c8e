import { useRef, useState } from 'react';
import { type GestureResponderEvent, Text, View } from 'react-native';
import { SIZE } from '#/bible/constants';
import { size, themed } from '#/core/theme';
import { tick } from '#/platform/haptics';

const RANGE = SIZE.max - SIZE.min;

/** The text size under a finger `x` from the left end of a track. */
const sizeAt = (x: number, width: number): number =>
  Math.round(SIZE.min + Math.min(1, Math.max(0, x / width)) * RANGE);

interface Props {
  /** In points. */
  value: number;
  onChange(size: number): void;
}

export function SizeSlider({ value, onChange }: Props) {
  const styles = useStyles();
  const [width, setWidth] = useState(1);
  const told = useRef(value);
  const start = useRef(0);

  const say = (size: number) => {
    if (size === told.current) return;
    told.current = size;
    tick();
    onChange(size);
  };
  const grant = ({ nativeEvent: { pageX, locationX } }: GestureResponderEvent) => {
    // Buttons beside the slider may have changed the size since its last touch.
    told.current = value;
    start.current = pageX - locationX;
    say(sizeAt(locationX, width));
    // Phones would scroll the sheet as soon as the finger leaves the line a little.
    return true;
  };
  const move = ({ nativeEvent }: GestureResponderEvent) =>
    say(sizeAt(nativeEvent.pageX - start.current, width));

  const share = (value - SIZE.min) / RANGE;
  return (
    <View style={styles.row}>
      <Text aria-hidden style={styles.small}>
        A
      </Text>
      <View
        role="slider"
        aria-label="Text size"
        aria-valuemin={SIZE.min}
        aria-valuemax={SIZE.max}
        aria-valuenow={value}
        accessibilityActions={[{ name: 'increment' }, { name: 'decrement' }]}
        onAccessibilityAction={({ nativeEvent: { actionName } }) => {
          told.current = value;
          say(Math.min(SIZE.max, Math.max(SIZE.min, value + (actionName === 'increment' ? 1 : -1))));
        }}
        onLayout={(event) => setWidth(event.nativeEvent.layout.width || 1)}
        onStartShouldSetResponder={() => true}
        onMoveShouldSetResponder={() => true}
        onResponderTerminationRequest={() => false}
        onResponderGrant={grant}
        onResponderMove={move}
        style={styles.band}
      >
        <View style={styles.track}>
          <View style={[styles.fill, { width: `${share * 100}%` }]} />
        </View>
        <View style={[styles.knob, { left: share * width - 14 }]} />
      </View>
      <Text aria-hidden style={styles.large}>
        A
      </Text>
    </View>
  );
}

const useStyles = themed(({ colors, soft }) => ({
  row: { flexDirection: 'row', alignItems: 'center', gap: 20 },
  small: { color: colors.mute, fontSize: size.body, fontWeight: '700' },
  large: { color: colors.ink, fontSize: 27, fontWeight: '700' },
  band: { flex: 1, height: 40, justifyContent: 'center', touchAction: 'none', cursor: 'pointer' },
  // Touches are measured from the band itself.
  track: {
    height: 8,
    borderRadius: 4,
    overflow: 'hidden',
    backgroundColor: colors.line,
    pointerEvents: 'none',
  },
  fill: { height: 8, borderRadius: 4, backgroundColor: colors.gold },
  knob: {
    position: 'absolute',
    top: 6,
    width: 28,
    height: 28,
    borderRadius: 14,
    borderWidth: 4,
    borderColor: colors.gold,
    backgroundColor: colors.card,
    pointerEvents: 'none',
    ...soft.up(2),
  },
}));
