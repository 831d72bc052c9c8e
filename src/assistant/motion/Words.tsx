import { useEffect, useRef, useState } from 'react';
import { Animated, type StyleProp, Text, type TextStyle, View } from 'react-native';
import { NATIVE } from '#/core/motion';
import { GOLD } from '#/core/theme';

interface TitleProps {
  text: string;
  style: StyleProp<TextStyle>;
}

/** A title whose letters spring up one after another. */
export function RiseTitle({ text, style }: TitleProps) {
  const letters = useRef([...text].map(() => new Animated.Value(0))).current;
  useEffect(() => {
    const entrance = Animated.stagger(
      70,
      letters.map((value) =>
        Animated.spring(value, { toValue: 1, friction: 6, tension: 70, useNativeDriver: NATIVE }),
      ),
    );
    entrance.start();
    return () => entrance.stop();
  }, []);
  return (
    <View role="heading" aria-label={text} style={{ flexDirection: 'row', overflow: 'hidden' }}>
      {[...text].map((letter, at) => {
        const shown = letters[at]!;
        return (
          <Animated.Text
            key={at}
            aria-hidden
            style={[
              style,
              {
                opacity: shown,
                transform: [
                  { translateY: shown.interpolate({ inputRange: [0, 1], outputRange: [40, 0] }) },
                  { rotate: shown.interpolate({ inputRange: [0, 1], outputRange: ['14deg', '0deg'] }) },
                ],
              },
            ]}
          >
            {letter}
          </Animated.Text>
        );
      })}
    </View>
  );
}

/** How many letters show next, of which line, and when. */
export function typed(
  lines: string[],
  { line, count, back }: { line: number; count: number; back: boolean },
) {
  const full = lines[line]!.length;
  if (!back && count < full) return { next: { line, count: count + 1, back }, ms: 55 };
  if (!back) return { next: { line, count: full - 1, back: true }, ms: 1600 };
  if (count > 0) return { next: { line, count: count - 1, back }, ms: 28 };
  return { next: { line: (line + 1) % lines.length, count: 1, back: false }, ms: 28 };
}

/** Types one line after another, and takes each away again. */
export function Typer({ lines, style }: { lines: string[]; style: StyleProp<TextStyle> }) {
  const [state, setState] = useState({ line: 0, count: 0, back: false });
  useEffect(() => {
    const { next, ms } = typed(lines, state);
    const timer = setTimeout(setState, ms, next);
    return () => clearTimeout(timer);
  }, [state]);
  return (
    <Text aria-label={lines.join('. ')} style={style}>
      {lines[state.line]!.slice(0, state.count)}
      <Text style={{ color: GOLD }}>▍</Text>
    </Text>
  );
}
