import { useEffect, useRef, useState } from 'react';
import { Animated, PanResponder } from 'react-native';
import { ease, NATIVE } from '#/core/motion';
import { useIsActive } from '#/core/navigation';

/** Degrees at which the book shows its front and its page edge. */
const REST = -18;
const OPEN = -150;
/** A finger can't turn it further than this. */
const FURTHEST = 1300;
const IDLE = 3500;

/** The resting turn next to an angle. */
export const restNear = (angle: number): number => REST + 360 * Math.round((angle - REST) / 360);

/** Turns a book, and opens its cover: by itself, and by a finger. */
export function useTurning() {
  const turn = useRef(new Animated.Value(REST)).current;
  const cover = useRef(new Animated.Value(0)).current;
  const active = useIsActive();
  const [book] = useState(() => {
    /** The angle at which the finger took hold of the book. */
    let from = REST;
    let open = false;
    let dragging = false;
    let timer: ReturnType<typeof setTimeout> | undefined;
    let loop: Animated.CompositeAnimation | null = null;

    const move = (
      value: Animated.Value,
      toValue: number,
      duration: number,
      easing = ease.cubicOut,
      delay = 0,
    ) => Animated.timing(value, { toValue, duration, easing, delay, useNativeDriver: NATIVE });

    const run = () => {
      loop?.stop();
      loop = Animated.loop(
        Animated.sequence([
          move(turn, REST + 360, 7200, ease.sineInOut, 900),
          // A whole turn: nothing is seen of the way back.
          move(turn, REST, 0),
          move(cover, OPEN, 520, ease.cubicOut, 400),
          move(cover, 0, 460, ease.cubicIn, 1100),
        ]),
      );
      loop.start();
    };
    const settle = () =>
      turn.stopAnimation((angle) =>
        Animated.parallel([move(turn, restNear(angle), 700), move(cover, 0, 400)]).start(({ finished }) => {
          if (!finished) return;
          turn.setValue(REST);
          open = false;
          run();
        }),
      );
    const wait = () => {
      clearTimeout(timer);
      timer = setTimeout(settle, IDLE);
    };
    const hold = () => {
      clearTimeout(timer);
      loop?.stop();
      loop = null;
      cover.stopAnimation();
      turn.stopAnimation((angle) => {
        from = angle;
      });
    };
    const release = () => {
      dragging = false;
      wait();
    };
    const pan = PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => Math.abs(dx) > 6 && Math.abs(dx) > Math.abs(dy),
      onPanResponderTerminationRequest: (_, { dx, dy }) => Math.abs(dy) > 1.5 * Math.abs(dx),
      onPanResponderGrant() {
        dragging = true;
        hold();
      },
      onPanResponderMove(_, { dx }) {
        if (Math.abs(dx) <= 4) return;
        turn.setValue(Math.min(FURTHEST, Math.max(-FURTHEST, from + 0.75 * dx)));
        if (!open) return;
        open = false;
        move(cover, 0, 250).start();
      },
      onPanResponderRelease(_, { vx }) {
        Animated.decay(turn, { velocity: 0.75 * vx, deceleration: 0.994, useNativeDriver: NATIVE }).start();
        release();
      },
      onPanResponderTerminate: release,
    });
    return {
      run,
      end() {
        clearTimeout(timer);
        loop?.stop();
        turn.stopAnimation();
        cover.stopAnimation();
      },
      drag: pan.panHandlers,
      touch: {
        onPressIn: hold,
        onPress() {
          open = !open;
          Animated.sequence([
            move(turn, restNear(from), 380),
            move(cover, open ? OPEN : 0, open ? 560 : 420),
          ]).start();
        },
        onPressOut: () => dragging || wait(),
      },
    };
  });
  useEffect(() => {
    if (!active) return;
    book.run();
    return book.end;
  }, [active]);
  return { turn, cover, drag: book.drag, touch: book.touch };
}
