import { type ReactNode, useEffect, useMemo, useRef, useState } from 'react';
import { Animated, PanResponder, StyleSheet, useWindowDimensions, View } from 'react-native';
import { type Area, dropped, type Place, placed, type Saved, SIZE } from '#/assistant/floating';
import { useKept } from '#/core/kept';
import type { Key } from '#/core/keys';
import { useScreensHidden } from '#/core/Layer';
import { ease } from '#/core/motion';
import { useMeant } from '#/core/taps';
import { Moving } from '#/platform/Moving';
import { ramp } from '#/platform/moving.types';

/** A finger that moves less than this means a tap. */
const TREMBLE = 6;

const BOB = [
  { to: 1, ms: 1400, ease: ease.sineInOut },
  { to: 0, ms: 1400, ease: ease.sineInOut },
];
const UP = ramp(0, -4);

interface Props {
  onPress(): void;
  /** Where its place is kept. */
  place: Key<Saved | null>;
  /** Its height at first, as a share of the area's. */
  startY: number;
  label: string;
  hint: string;
  children: ReactNode;
}

/** A small button over the screens, which a finger can put anywhere and which rests at the nearer side. */
export function Floater({ onPress, place, startY, label, hint, children }: Props) {
  const window = useWindowDimensions();
  const [area, setArea] = useState<Area>({ w: window.width, h: window.height });
  const [saved, save, ready] = useKept(place);
  const at = useRef<Place>({ x: area.w - 62, y: area.h * startY });
  const moved = useRef(new Animated.ValueXY(at.current)).current;
  const put = (next: Place) => {
    at.current = next;
    moved.setValue(next);
  };
  useEffect(() => {
    if (ready) put(placed(saved, area, startY));
  }, [ready, saved, area.w, area.h]);

  // The second half of a double tap falls on whatever the first has brought.
  const onTap = useMeant(onPress);
  const latest = useRef({ onTap, area, save });
  latest.current = { onTap, area, save };
  const hidden = useScreensHidden();
  const touch = useMemo(() => {
    let from: Place = { x: 0, y: 0 };
    let drag = false;
    const end = () => {
      const { area: now, save: keep } = latest.current;
      const rest = dropped(at.current, now);
      at.current = rest;
      Animated.spring(moved, { toValue: rest, friction: 7, useNativeDriver: false }).start(() => {
        keep({ ...rest, ...now }).catch(() => {});
      });
    };
    return PanResponder.create({
      onStartShouldSetPanResponder: () => true,
      onPanResponderTerminationRequest: () => false,
      onPanResponderGrant() {
        from = at.current;
        drag = false;
      },
      onPanResponderMove(_event, { dx, dy }) {
        drag ||= Math.abs(dx) + Math.abs(dy) > TREMBLE;
        put({ x: from.x + dx, y: from.y + dy });
      },
      onPanResponderRelease(event) {
        // A browser clicks after a touch, on whatever the tap has brought under the finger by then.
        event.preventDefault();
        if (drag) end();
        else latest.current.onTap?.(event);
      },
    });
  }, []);
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setArea({ w: layout.width, h: layout.height })}
      style={styles.area}
    >
      <Animated.View
        {...touch.panHandlers}
        accessible
        role="button"
        aria-label={label}
        accessibilityHint={hint}
        accessibilityActions={[{ name: 'activate' }]}
        onAccessibilityAction={() => onPress()}
        style={[styles.button, { transform: moved.getTranslateTransform() }]}
      >
        <Moving steps={BOB} repeat on={!hidden} y={UP}>
          {children}
        </Moving>
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  area: { ...(StyleSheet.absoluteFill as object), zIndex: 50, pointerEvents: 'box-none' },
  button: {
    position: 'absolute',
    top: 0,
    left: 0,
    width: SIZE,
    height: SIZE,
    alignItems: 'center',
    justifyContent: 'center',
    userSelect: 'none',
  },
});
