import { useEffect, useRef, useState } from 'react';
import { Animated, StyleSheet, Text } from 'react-native';
import { Press } from '#/core/kit';
import { ease, NATIVE } from '#/core/motion';
import { K } from '#/kids/kit/palette';

const HOLD = 3000;

/** The way out: a bar that fills while it is held and leaves when it is full. */
export function HoldToLeave({ onDone }: { onDone(): void }) {
  const filled = useRef(new Animated.Value(0)).current;
  const [width, setWidth] = useState(0);

  // A finger that opens a game while another lies here is not heard to leave the bar.
  useEffect(() => () => filled.stopAnimation(), []);
  const fill = () =>
    Animated.timing(filled, {
      toValue: 1,
      duration: HOLD,
      easing: ease.linear,
      useNativeDriver: NATIVE,
    }).start(({ finished }) => finished && onDone());
  // Starting another animation ends the one that fills, unfinished.
  const empty = () =>
    Animated.timing(filled, {
      toValue: 0,
      duration: 200,
      easing: ease.linear,
      useNativeDriver: NATIVE,
    }).start();

  return (
    <Press
      aria-label="Grown-ups: hold for three seconds to leave Zare Divoru"
      onPressIn={fill}
      onPressOut={empty}
      pressRetentionOffset={40}
      onLayout={({ nativeEvent }) => setWidth(nativeEvent.layout.width)}
      style={styles.bar}
    >
      <Animated.View
        style={[
          styles.fill,
          {
            transform: [{ translateX: filled.interpolate({ inputRange: [0, 1], outputRange: [-width, 0] }) }],
          },
          !width && styles.hidden,
        ]}
      />
      <Text selectable={false} maxFontSizeMultiplier={1.1} style={styles.text}>
        🔒 Grown-ups: hold here for 3 seconds to leave
      </Text>
    </Press>
  );
}

const styles = StyleSheet.create({
  bar: {
    alignSelf: 'center',
    justifyContent: 'center',
    minHeight: 48,
    paddingHorizontal: 12,
    borderRadius: 99,
    borderWidth: 2,
    borderColor: '#F3BFD0',
    backgroundColor: 'rgba(255, 255, 255, 0.7)',
    overflow: 'hidden',
  },
  fill: { ...StyleSheet.absoluteFill, backgroundColor: '#FFC2D6' },
  hidden: { opacity: 0 },
  text: { fontSize: 13, fontWeight: '800', color: K.soft, textAlign: 'center' },
});
