import { type ReactNode, useRef, useState } from 'react';
import {
  PanResponder,
  type StyleProp,
  StyleSheet,
  Text,
  type TextStyle,
  View,
  type ViewStyle,
} from 'react-native';
import type { MarkColour, MarkSpan } from '#/bible/markTypes';
import {
  anchorOf,
  type Box,
  type Choice,
  dragged,
  KNOB,
  knobAt,
  RISE,
  tapped,
  wordAtPoint,
} from '#/bible/widgets/choosing';
import { themed } from '#/core/theme';
import { tick } from '#/platform/haptics';
import { cornerOf, measureAgain } from '#/platform/measure';

export interface ChooserWord {
  /** Characters of the verse, the end excluded. */
  s: number;
  e: number;
  /** The colour that lies on it. */
  span?: MarkSpan;
}

interface Props {
  words: ChooserWord[];
  text: string;
  start: number;
  end: number;
  onChange(choice: Choice): void;
  /** A finger is on the words: the list must stand still. */
  onDrag(on: boolean): void;
  textStyle: StyleProp<TextStyle>;
  colorOf(value?: string): MarkColour | undefined;
  dark: boolean;
  /** The verse's number, which stands before the first word. */
  number?: ReactNode;
}

/** A verse whose words are chosen by taps, or by a drag from either end of the choice. */
export function WordChooser(props: Props) {
  const styles = useStyles();
  const { words, text, start, end, textStyle, number } = props;
  const { place, boxes, handlers, measure } = useTouches(props);
  const line = StyleSheet.flatten(textStyle)?.lineHeight ?? 30;
  return (
    <View ref={place} onLayout={measure} {...handlers} style={styles.verse}>
      {number}
      {words.map((word, i) => {
        const chosen = i >= start && i <= end;
        const on = chosen && styles.chosen;
        return (
          <View
            key={word.s}
            onLayout={({ nativeEvent: { layout } }) => {
              boxes[i] = { left: layout.x, top: layout.y, width: layout.width, height: layout.height };
            }}
            style={[styles.word, (i === start || i === end) && styles.above]}
          >
            {i === start && <Handle side="start" line={line} />}
            <Text selectable={false} style={[textStyle, lookOf(word, props), on]}>
              {text.slice(word.s, word.e)}
            </Text>
            {i === end && <Handle side="end" line={line} />}
            {i < words.length - 1 && (
              // No plain blank: at the end of a text it would take no room.
              <Text selectable={false} style={[textStyle, i < end && on]}>
                {'\u00a0'}
              </Text>
            )}
          </View>
        );
      })}
    </View>
  );
}

function lookOf({ span }: ChooserWord, { colorOf, dark }: Props): TextStyle | undefined {
  const colour = colorOf(span?.color);
  if (!colour) return undefined;
  if (span?.style === 'line') return { textDecorationLine: 'underline', textDecorationColor: colour.ink };
  return { backgroundColor: dark ? colour.dark : colour.light };
}

const Handle = ({ side, line }: { side: 'start' | 'end'; line: number }) => {
  const styles = useStyles();
  return (
    <View style={styles.handle}>
      <View style={[styles.bar, { height: line }]} />
      <View style={[styles.knob, styles[side], { top: line - RISE }]} />
    </View>
  );
};

/** A finger that moves less than this means a tap. */
const SLOP = 8;

function useTouches(props: Props) {
  const place = useRef<View>(null);
  const newest = useRef(props);
  newest.current = props;
  // A fast drag compares with its own last choice, which may not have been drawn yet.
  const choice = useRef<Choice>(props);
  choice.current = { start: props.start, end: props.end };

  const [touches] = useState(() => {
    const boxes: (Box | undefined)[] = [];
    let origin: { x: number; y: number } | null = null;
    let from = { x: 0, y: 0 };
    let word: number | null = null;
    let anchor = 0;
    /** From a held knob up to the line that it belongs to. */
    let lift = 0;
    let moved = false;

    const measureNow = () =>
      cornerOf(place.current, (corner) => {
        origin = corner;
      });
    const inside = (x: number, y: number) => origin && { x: x - origin.x, y: y - origin.y };
    const wordsNow = () => boxes.slice(0, newest.current.words.length);
    const wordAt = (x: number, y: number) => {
      const point = inside(x, y);
      return point && wordAtPoint(wordsNow(), point);
    };
    const choose = (next: Choice) => {
      tick();
      choice.current = next;
      newest.current.onChange(next);
    };

    const pan = PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onStartShouldSetPanResponderCapture: () => true,
      onMoveShouldSetPanResponder: () => true,
      onMoveShouldSetPanResponderCapture: () => true,
      onPanResponderTerminationRequest: () => false,
      onShouldBlockNativeResponder: () => true,
      onPanResponderGrant: ({ nativeEvent: { pageX: x, pageY: y } }) => {
        newest.current.onDrag(true);
        measureNow();
        measureAgain(place.current);
        from = { x, y };
        moved = false;
        word = wordAt(x, y);
        const point = inside(x, y);
        const knob = point && knobAt(wordsNow(), choice.current, point);
        lift = knob ? KNOB : 0;
        anchor = knob ? choice.current[knob === 'start' ? 'end' : 'start'] : anchorOf(choice.current, word);
      },
      onPanResponderMove: ({ nativeEvent: { pageX: x, pageY: y } }) => {
        moved ||= Math.abs(x - from.x) + Math.abs(y - from.y) >= SLOP;
        const at = moved ? wordAt(x, y - lift) : null;
        if (at === null) return;
        const next = dragged(anchor, at);
        const { start, end } = choice.current;
        if (next.start !== start || next.end !== end) choose(next);
      },
      onPanResponderRelease: () => {
        newest.current.onDrag(false);
        if (!moved && word !== null) choose(tapped(choice.current, word));
      },
      onPanResponderTerminate: () => newest.current.onDrag(false),
    });
    return {
      boxes,
      handlers: pan.panHandlers,
      /** The place on the screen is known only once the list has settled. */
      measure: () => void setTimeout(measureNow, 50),
    };
  });
  return { place, ...touches };
}

const useStyles = themed(({ colors }) => ({
  verse: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    // Room for the knobs under the last line.
    paddingBottom: 22,
    userSelect: 'none',
    // A browser would scroll the page instead.
    ...({ touchAction: 'none' } as ViewStyle),
  },
  word: { flexDirection: 'row' },
  above: { zIndex: 1 },
  chosen: { backgroundColor: 'rgba(249,178,51,0.5)' },
  handle: { width: 0, zIndex: 1, pointerEvents: 'none' },
  bar: { position: 'absolute', left: -1.5, width: 3, backgroundColor: colors.gold },
  knob: {
    position: 'absolute',
    width: KNOB,
    height: KNOB,
    borderRadius: KNOB / 2,
    backgroundColor: colors.gold,
  },
  start: { right: -1.5, borderTopRightRadius: 0 },
  end: { left: -1.5, borderTopLeftRadius: 0 },
}));
