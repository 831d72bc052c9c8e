import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { Animated, Pressable, ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { ALL, buzz, QUICK, QUICK_NAMES } from '#/chat/actions/emojis';
import { NIGHT, night } from '#/chat/actions/night';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { Layer } from '#/core/Layer';
import { useInsets } from '#/core/layout';
import { NATIVE } from '#/core/motion';
import { useFocusInside } from '#/platform/focus';

interface Props {
  /** How far down the page the message was held. */
  y?: number;
  /** An own message stands at the right edge. */
  mine?: boolean;
  current?: string | null;
  onPick(emoji: string): void;
  onClose(): void;
  /** Free space beside the conversation on a wide screen. */
  aside?: { left: number; right: number };
}

/** Where the pop's upper edge lies: near the finger, but wholly on the screen and clear of the bar at its top. */
export const popTop = (y: number | undefined, height: number, full: boolean, inset = 0): number =>
  Math.max(inset + 70, Math.min((y ?? height / 2) - 80, height - (full ? 330 : 120)));

/** Room beside the pop, and inside the panel of all reactions. */
const EDGE = 10;
const PADDING = 8;

interface EmojiProps {
  emoji: string;
  name?: string;
  current?: boolean;
  size: number;
  onPick(emoji: string): void;
}

function Emoji({ emoji, name, current, size, onPick }: EmojiProps) {
  const pick = () => {
    buzz();
    onPick(emoji);
  };
  return (
    <Press
      aria-label={name ? `${emoji} ${name}` : emoji}
      aria-pressed={current}
      onPress={pick}
      style={[styles.emoji, { width: size, height: size, borderRadius: size / 2 }, current && styles.current]}
      held={styles.held}
    >
      <Text allowFontScaling={false} style={{ fontSize: size * 0.64, lineHeight: size * 0.84 }}>
        {emoji}
      </Text>
    </Press>
  );
}

function Pop({ y, mine, current, onPick, aside }: Props) {
  const { height, width } = useWindowDimensions();
  const { top } = useInsets();
  const room = width - 2 * EDGE;
  // All seven and the "+" fit on the smallest phone, and eight to a line below them.
  const size = Math.min(36, Math.floor((room - 60) / 7));
  const small = Math.min(38, Math.floor((room - 2 * PADDING) / 8));
  const [full, setFull] = useState(false);
  const shown = useRef(new Animated.Value(0)).current;
  const each = useRef(QUICK.map(() => new Animated.Value(0))).current;
  const inside = useFocusInside<View>('React');
  useEffect(() => {
    const spring = (value: Animated.Value, friction: number, tension: number) =>
      Animated.spring(value, { toValue: 1, friction, tension, useNativeDriver: NATIVE });
    const run = Animated.parallel([
      spring(shown, 7, 120),
      Animated.stagger(
        30,
        each.map((value) => spring(value, 5, 160)),
      ),
    ]);
    run.start();
    return () => run.stop();
  }, []);

  const scale = shown.interpolate({ inputRange: [0, 1], outputRange: [0.6, 1] });
  const side = mine ? { right: EDGE + (aside?.right ?? 0) } : { left: EDGE + (aside?.left ?? 0) };
  return (
    <Animated.View
      style={[
        styles.place,
        { top: popTop(y, height, full, top), opacity: shown, transform: [{ scale }] },
        side,
        { alignItems: mine ? 'flex-end' : 'flex-start' },
      ]}
    >
      <View ref={inside} role="dialog" aria-modal aria-label="React" style={styles.inside}>
        <View style={styles.row}>
          <LinearGradient colors={NIGHT} start={[0, 0]} end={[1, 1]} style={styles.fill} />
          {QUICK.map((emoji, at) => (
            <Animated.View
              key={emoji}
              style={{
                opacity: each[at],
                transform: [
                  { translateY: each[at]!.interpolate({ inputRange: [0, 1], outputRange: [10, 0] }) },
                ],
              }}
            >
              <Emoji
                emoji={emoji}
                name={QUICK_NAMES[at]}
                current={emoji === current}
                size={size}
                onPick={onPick}
              />
            </Animated.View>
          ))}
          <Press
            aria-label="More reactions"
            aria-expanded={full}
            onPress={() => setFull(!full)}
            style={styles.plus}
            held={night.held}
          >
            <Icon name={full ? 'close' : 'add'} size={20} color="#FFFFFF" />
          </Press>
        </View>
        {full ? (
          <View style={[styles.panel, { width: Math.min(330, room) }, mine && styles.own]}>
            <ScrollView
              keyboardShouldPersistTaps="handled"
              showsVerticalScrollIndicator={false}
              contentContainerStyle={styles.grid}
            >
              {ALL.map((emoji) => (
                <Emoji key={emoji} emoji={emoji} current={emoji === current} size={small} onPick={onPick} />
              ))}
            </ScrollView>
          </View>
        ) : null}
      </View>
    </Animated.View>
  );
}

/** The reactions to choose from, beside the message that was held. */
export function ReactPop(props: Props) {
  return (
    <Layer keepsKeyboard onClose={props.onClose}>
      <Pressable aria-label="Close reactions" style={StyleSheet.absoluteFill} onPress={props.onClose} />
      <Pop {...props} />
    </Layer>
  );
}

const styles = StyleSheet.create({
  place: { position: 'absolute', pointerEvents: 'box-none' },
  inside: { gap: 8, pointerEvents: 'box-none' },
  fill: { ...StyleSheet.absoluteFill, borderRadius: 28 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 2,
    padding: 6,
    borderRadius: 28,
    boxShadow: '0px 10px 30px rgba(12,2,14,0.4)',
  },
  emoji: { alignItems: 'center', justifyContent: 'center' },
  current: { backgroundColor: 'rgba(249,178,51,0.35)' },
  held: { transform: [{ scale: 1.25 }] },
  plus: {
    width: 34,
    height: 34,
    borderRadius: 17,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(255,255,255,0.14)',
  },
  panel: {
    maxHeight: 210,
    padding: PADDING,
    borderRadius: 20,
    backgroundColor: '#1F0726',
    boxShadow: '0px 10px 30px rgba(12,2,14,0.4)',
  },
  own: { alignSelf: 'flex-end' },
  grid: { flexDirection: 'row', flexWrap: 'wrap' },
});
