import { LinearGradient } from 'expo-linear-gradient';
import { useEffect, useRef, useState } from 'react';
import { Animated, Easing, StyleSheet, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { NATIVE } from '#/core/motion';
import { useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { wave } from '#/home/cards/faces';
import { FitText } from '#/platform/FitText';
import cloud from '../../../assets/kids/cloud.webp';
import elephant from '../../../assets/kids/elephant.webp';
import giraffe from '../../../assets/kids/giraffe.webp';
import logo from '../../../assets/kids/kidslogo.webp';
import lion from '../../../assets/kids/lion.webp';
import sheep from '../../../assets/kids/sheep.webp';
import star from '../../../assets/kids/star.webp';

const COLOURS = ['#2F9BFF', '#FF5D8F', '#3CC46B', '#9B5CFF', '#F7941D', '#E8B000'];
const DARK = '#4A1A6B';
const TITLE = [...'Zare Divoru'];
const RINGS = [120, 106, 92, 78, 64];
const BUBBLES = [
  [30, 4, 5],
  [80, 6, 6],
  [58, 3, 3],
  [84, 56, 3],
] as const;
const CONFETTI = [
  [36, 8, '#2F9BFF', 20],
  [55, 6, '#3CC46B', -30],
  [90, 8, '#9B5CFF', 45],
  [74, 58, '#F7941D', -15],
  [88, 44, '#FF5D8F', 30],
] as const;
const TWINKLES = [
  [66, 2, 11],
  [42, 2, 9],
  [93, 22, 9],
] as const;
const WALKERS = [lion, sheep, elephant, giraffe];
const full = 2 * Math.PI;

/** Two clocks that every motion of the scene follows, each from 0 to 1 again and again. */
function useClocks(on: boolean) {
  const clocks = useRef({ short: new Animated.Value(0), long: new Animated.Value(0) }).current;
  useEffect(() => {
    if (!on) return;
    const loop = (value: Animated.Value, duration: number) => {
      value.setValue(0);
      return Animated.loop(
        Animated.timing(value, {
          toValue: 1,
          duration,
          easing: Easing.linear,
          isInteraction: false,
          useNativeDriver: NATIVE,
        }),
      );
    };
    const loops: Animated.CompositeAnimation[] = [];
    const wait = setTimeout(() => {
      loops.push(loop(clocks.short, 2600), loop(clocks.long, 14_000));
      for (const one of loops) one.start();
    }, 60);
    return () => {
      clearTimeout(wait);
      for (const one of loops) one.stop();
    };
  }, [on]);
  return clocks;
}

/** The way into the children's corner: a small lively scene. */
export function KidsCard({ onPress }: { onPress(): void }) {
  const active = useIsActive();
  const [width, setWidth] = useState(0);
  const { short, long } = useClocks(active && width > 0);
  const room = width || 340;
  return (
    <Press
      aria-label="Open Zare Divoru"
      onPress={onPress}
      onLayout={({ nativeEvent }) => {
        const wide = Math.round(nativeEvent.layout.width);
        setWidth((held) => (Math.abs(wide - held) > 2 ? wide : held));
      }}
      style={styles.card}
      held={styles.held}
    >
      <Scene short={short} long={long} width={room} />
      <Animated.View
        style={{
          transform: [{ translateY: short.interpolate(wave((s) => 2 * Math.sin(full * s))) }],
        }}
      >
        <Picture source={logo} style={styles.logo} />
      </Animated.View>
      <View style={styles.words}>
        <View style={styles.title}>
          {TITLE.map((sign, at) => (
            <Letter key={`${at}${sign}`} sign={sign} at={at} clock={short} />
          ))}
        </View>
        <FitText least={0.7} style={styles.text}>
          Stories · Cartoons · Games
        </FitText>
      </View>
      <Animated.View
        style={{
          transform: [
            {
              rotate: short.interpolate({
                ...wave((s) => s),
                outputRange: wave((s) => 0.15 * Math.sin(full * (s + 0.1))).outputRange.map(
                  (turn) => `${turn.toFixed(4)}rad`,
                ),
              }),
            },
          ],
        }}
      >
        <Picture source={star} style={styles.star} />
      </Animated.View>
      <View style={styles.go}>
        <Icon name="chevron-forward" size={16} color="#FFFFFF" />
      </View>
    </Press>
  );
}

function Letter({ sign, at, clock }: { sign: string; at: number; clock: Animated.Value }) {
  const start = (0.6 * at) / TITLE.length;
  const hop = clock.interpolate({
    inputRange: [-1, start, start + 0.07, start + 0.14, 2],
    outputRange: [0, 0, -4, 0, 0],
  });
  return (
    <Animated.Text
      style={[
        styles.sign,
        { color: COLOURS[at] ?? DARK, transform: [{ translateY: hop }] },
        at > 3 && styles.second,
      ]}
    >
      {sign === ' ' ? '\u00a0' : sign}
    </Animated.Text>
  );
}

interface SceneProps {
  short: Animated.Value;
  long: Animated.Value;
  width: number;
}

function Scene({ short, long, width }: SceneProps) {
  const drift = (from: number, to: number) =>
    long.interpolate({ inputRange: [0, 1], outputRange: [from, to] });
  return (
    <View aria-hidden pointerEvents="none" style={StyleSheet.absoluteFill}>
      <LinearGradient
        colors={['#FF9CC2', '#FFB08F', '#FFCF78']}
        start={[0, 0]}
        end={[1, 1]}
        style={StyleSheet.absoluteFill}
      />
      <View style={styles.rainbow}>
        {RINGS.map((ring, at) => (
          <View
            key={ring}
            style={[
              styles.ring,
              { width: ring, height: ring, borderRadius: ring / 2, borderColor: COLOURS[at] },
            ]}
          />
        ))}
      </View>
      <Animated.View style={[styles.cloud, { transform: [{ translateX: drift(-50, width + 20) }] }]}>
        <Picture source={cloud} fit="contain" style={StyleSheet.absoluteFill} />
      </Animated.View>
      {BUBBLES.map(([left, top, radius], at) => (
        <Animated.View
          key={left}
          style={[
            styles.bubble,
            {
              left: `${left}%`,
              top,
              width: 2 * radius,
              height: 2 * radius,
              borderRadius: radius,
              transform: [
                { translateY: long.interpolate(wave((t) => 4 * Math.sin(full * 3 * (t + 0.3 * at)))) },
              ],
            },
          ]}
        />
      ))}
      {CONFETTI.map(([left, top, backgroundColor, turn]) => (
        <View
          key={left}
          style={[
            styles.confetti,
            { left: `${left}%`, top, backgroundColor, transform: [{ rotate: `${turn}deg` }] },
          ]}
        />
      ))}
      {TWINKLES.map(([left, top, fontSize], at) => (
        <Animated.Text
          key={left}
          style={[
            styles.twinkle,
            {
              left: `${left}%`,
              top,
              fontSize,
              opacity: short.interpolate({
                inputRange: [0, 0.5, 1],
                outputRange: at === 1 ? [1, 0.25, 1] : [0.25, 1, 0.25],
              }),
            },
          ]}
        >
          ✦
        </Animated.Text>
      ))}
      {WALKERS.map((animal, at) => (
        <Walker key={animal} animal={animal} at={at} short={short} long={long} width={width} />
      ))}
    </View>
  );
}

function Walker({ animal, at, short, long, width }: SceneProps & { animal: number; at: number }) {
  const ahead = 0.08 * at;
  const [from, to] = [width + 20, -40];
  const start = from + (to - from) * ahead;
  // A figure that starts ahead reaches the left end before the clock ends, and walks on from the right.
  const path =
    at === 0
      ? { inputRange: [0, 1], outputRange: [from, to] }
      : { inputRange: [0, 1 - ahead, 1 - ahead + 0.0001, 1], outputRange: [start, to, from, start] };
  return (
    <Animated.View
      style={[
        styles.walker,
        {
          transform: [
            { translateX: long.interpolate(path) },
            { translateY: short.interpolate(wave((s) => 1.5 * Math.sin(full * 2 * (s + 0.2 * at)))) },
          ],
        },
      ]}
    >
      <Picture source={animal} fit="contain" style={StyleSheet.absoluteFill} />
    </Animated.View>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    minHeight: 76,
    overflow: 'hidden',
    paddingVertical: 10,
    paddingHorizontal: 14,
    borderRadius: 26,
    borderWidth: 1.5,
    borderColor: 'rgba(255,255,255,0.8)',
    boxShadow: '0px 3px 8px rgba(74,26,107,0.22)',
  },
  held: { transform: [{ scale: 0.98 }] },
  rainbow: {
    position: 'absolute',
    left: -42,
    bottom: -64,
    width: 120,
    height: 120,
    alignItems: 'center',
    justifyContent: 'center',
    opacity: 0.35,
  },
  ring: { position: 'absolute', borderWidth: 6 },
  cloud: { position: 'absolute', top: 2, left: 0, width: 34, height: 22, opacity: 0.8 },
  bubble: { position: 'absolute', borderWidth: 1.5, borderColor: 'rgba(255,255,255,0.8)' },
  confetti: { position: 'absolute', width: 6, height: 3, borderRadius: 1.5, opacity: 0.85 },
  twinkle: {
    position: 'absolute',
    color: '#FFFFFF',
    textShadowColor: '#F7941D',
    textShadowOffset: { width: 0, height: 0 },
    textShadowRadius: 4,
  },
  walker: { position: 'absolute', left: 0, bottom: 2, width: 18, height: 18, opacity: 0.9 },
  logo: { width: 52, height: 52 },
  words: { flex: 1 },
  title: { flexDirection: 'row' },
  sign: { fontSize: 19, lineHeight: 24, fontWeight: '900' },
  second: { color: DARK },
  text: { color: '#5E2A58', fontSize: 12, fontWeight: '800' },
  star: { width: 34, height: 34 },
  go: {
    width: 30,
    height: 30,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 15,
    borderWidth: 2,
    borderColor: '#FFFFFF',
    backgroundColor: DARK,
  },
});
