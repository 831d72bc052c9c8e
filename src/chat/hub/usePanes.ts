import { useMemo, useRef } from 'react';
import { Animated, PanResponder, useWindowDimensions } from 'react-native';
import type { Pane } from '#/chat/hub/place';
import { claims, follow, swipeTo } from '#/chat/hub/swipe';
import { ease, NATIVE } from '#/core/motion';
import type { GoTo } from '#/core/navigation';
import { isEnlarging } from '#/platform/enlarging';
import { swiping } from '#/social/swipes';

const SLIDE = 60;

interface Needs {
  pane: Pane;
  signedIn: boolean;
  onPane(pane: Pane): void;
  goTo: GoTo;
}

/** The two panes side by side: a swipe or the switch slides from one to the other. */
export function usePanes(needs: Needs) {
  const { width } = useWindowDimensions();
  const now = useRef({ ...needs, width });
  now.current = { ...needs, width };
  const shift = useRef(new Animated.Value(0)).current;

  return useMemo(() => {
    const back = () => Animated.spring(shift, { toValue: 0, useNativeDriver: NATIVE }).start();
    const slideTo = (pane: Pane) => {
      if (pane === now.current.pane) return;
      shift.setValue(pane === 'inbox' ? SLIDE : -SLIDE);
      now.current.onPane(pane);
      Animated.timing(shift, {
        toValue: 0,
        duration: 220,
        easing: ease.cubicOut,
        useNativeDriver: NATIVE,
      }).start();
    };
    const { panHandlers } = PanResponder.create({
      // Not in the capture phase: a row that scrolls sideways comes first. So does a message that is swiped for a
      // reply, though it would give the finger away.
      onMoveShouldSetPanResponder: (_, { dx, dy, vx, moveX }) =>
        !isEnlarging() && !swiping.row && claims({ dx, dy, vx, startX: moveX - dx }, now.current.width),
      onPanResponderMove: (_, { dx }) => shift.setValue(follow(dx)),
      onPanResponderTerminationRequest: isEnlarging,
      onShouldBlockNativeResponder: () => false,
      onPanResponderRelease: (_, { dx, vx }) => {
        const { pane, signedIn, goTo } = now.current;
        const to = swipeTo({ dx, vx }, pane, signedIn);
        if (to === null) back();
        else if (to === 'church' || to === 'inbox') slideTo(to);
        else {
          shift.setValue(0);
          goTo(to, null);
        }
      },
      onPanResponderTerminate: back,
    });
    return { shift, slideTo, panHandlers };
  }, []);
}
