import { type ReactNode, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, StyleSheet, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { dragsSideways } from '#/core/layout';
import { NATIVE } from '#/core/motion';
import { isEnlarging } from '#/platform/enlarging';
import { tick } from '#/platform/haptics';
import { claims, claimsFirmly, REPLY_AT, shiftOf, swiping } from '#/social/swipes';

interface Props {
  onReply(): void;
  disabled?: boolean;
  children: ReactNode;
}

/** A row that answers a swipe to the right with a reply. */
export function SwipeReply({ onReply, disabled = false, children }: Props) {
  const shift = useRef(new Animated.Value(0)).current;
  const slide = useRef({ transform: [{ translateX: shift }] }).current;
  // A list has dozens of rows, and few are ever pulled.
  const [pulled, setPulled] = useState(false);
  const newest = useRef({ onReply, disabled });
  newest.current = { onReply, disabled };

  const pan = useMemo(() => {
    let reached = false;
    const isFree = () => !newest.current.disabled && !isEnlarging();
    const end = () => {
      swiping.row = false;
      Animated.spring(shift, { toValue: 0, friction: 7, tension: 90, useNativeDriver: NATIVE }).start();
    };
    return PanResponder.create({
      onMoveShouldSetPanResponder: (_, { dx, dy }) => isFree() && claims(dx, dy),
      onMoveShouldSetPanResponderCapture: (_, { dx, dy }) => isFree() && claimsFirmly(dx, dy),
      onPanResponderGrant: () => {
        reached = false;
        swiping.row = true;
        setPulled(true);
      },
      onPanResponderMove: (_, { dx }) => {
        shift.setValue(shiftOf(dx));
        if (reached || dx < REPLY_AT) return;
        reached = true;
        tick();
      },
      onPanResponderRelease: () => {
        end();
        if (reached) newest.current.onReply();
      },
      onPanResponderTerminate: end,
      onPanResponderTerminationRequest: () => true,
    }).panHandlers;
  }, []);

  return (
    <View {...pan} style={styles.row}>
      {pulled && <Mark shift={shift} />}
      <Animated.View style={slide}>{children}</Animated.View>
    </View>
  );
}

/** Comes out from behind the row. */
function Mark({ shift }: { shift: Animated.Value }) {
  const come = (from: number) =>
    shift.interpolate({ inputRange: [0, REPLY_AT], outputRange: [from, 1], extrapolate: 'clamp' });
  return (
    <View style={styles.place}>
      <Animated.View style={[styles.mark, { opacity: come(0), transform: [{ scale: come(0.4) }] }]}>
        <Icon name="arrow-undo" size={18} color="#1B0320" />
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  row: dragsSideways,
  place: { ...StyleSheet.absoluteFill, left: 6, justifyContent: 'center', pointerEvents: 'none' },
  mark: {
    width: 32,
    height: 32,
    borderRadius: 16,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: 'rgba(249,178,51,0.9)',
  },
});
