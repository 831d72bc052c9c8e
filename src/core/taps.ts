import { useMemo } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** Within which two taps are one double tap, and how far the finger strays between them. */
const TWICE = 350;
const NEAR = 24;

interface Tap {
  of: object;
  at: number;
  x: number;
  y: number;
}
let last: Tap | null = null;

/**
 * Whether a tap was meant for the button that got it. A double tap's second half falls on whatever the first has
 * brought under the finger: the "yes" of a question, the next row of a list. It goes by the event's own time, as a slow
 * phone hears of both at once.
 */
function isMeant(of: object, { nativeEvent, timeStamp }: GestureResponderEvent, quick: boolean): boolean {
  const { pageX: x, pageY: y, timestamp: at = timeStamp } = nativeEvent ?? {};
  // Keyboards and screen readers press without a finger.
  if (!x && !y) return true;
  const isSecond =
    last !== null &&
    last.of !== of &&
    at - last.at < TWICE &&
    Math.hypot(x - last.x, y - last.y) < NEAR &&
    !quick;
  // A third tap belongs to the same row of taps.
  last = { of: isSecond ? last!.of : of, at, x, y };
  return !isSecond;
}

type OnPress = ((event: GestureResponderEvent) => void) | undefined;

/**
 * The same handler for taps that were meant for this button. `quick` takes all, as a game or a pad of figures does.
 * Where "Send" takes the place of "Next", React goes on with the same component: by another `name` it is another button.
 */
export function useMeant(onPress: OnPress, quick = false, name = ''): OnPress {
  const me = useMemo(() => ({}), [name]);
  return onPress && ((event) => isMeant(me, event, quick) && onPress(event));
}
