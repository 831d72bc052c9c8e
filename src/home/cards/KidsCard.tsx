import { LinearGradient } from 'expo-linear-gradient';
import { memo, type ReactNode, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { Icon } from '#/core/Icon';
import { Press } from '#/core/kit';
import { type GoTo, useIsActive } from '#/core/navigation';
import { Picture } from '#/core/Picture';
import { wave } from '#/home/cards/faces';
import { FitText } from '#/platform/FitText';
import { Moving } from '#/platform/Moving';
import { type MovingProps, type Ramp, ramp } from '#/platform/moving.types';
import { textShadow } from '#/platform/textShadow';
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

const round = (ms: number) => [
  { to: 1, ms },
  { to: 0, ms: 0 },
];
/** The two clocks that every motion of the scene follows. */
const SHORT = round(2600);
const LONG = round(14_000);

interface MoveProps extends Omit<MovingProps, 'steps'> {
  children?: ReactNode;
}
const Short = (props: MoveProps) => <Moving steps={SHORT} repeat {...props} />;
const Long = (props: MoveProps) => <Moving steps={LONG} repeat {...props} />;

/** The way into the children's corner: a small lively scene. */
export const KidsCard = memo(function KidsCard({ goTo }: { goTo: GoTo }) {
  const on = useIsActive();
  return (
    <Press aria-label="Open Zare Divoru" onPress={() => goTo('kids')} style={styles.card} held={styles.held}>
      <Scene on={on} />
      <Short on={on} y={wave((s) => 2 * Math.sin(full * s))}>
        <Picture source={logo} style={styles.logo} />
      </Short>
      <View style={styles.words}>
        <View style={styles.title}>
          {TITLE.map((sign, at) => (
            <Letter key={`${at}${sign}`} sign={sign} at={at} on={on} />
          ))}
        </View>
        <FitText least={0.7} style={styles.text}>
          Stories · Cartoons · Games
        </FitText>
      </View>
      <Short on={on} turn={wave((s) => 8.6 * Math.sin(full * (s + 0.1)))}>
        <Picture source={star} style={styles.star} />
      </Short>
      <View style={styles.go}>
        <Icon name="chevron-forward" size={16} color="#FFFFFF" />
      </View>
    </Press>
  );
});

function Letter({ sign, at, on }: { sign: string; at: number; on: boolean }) {
  const start = (0.6 * at) / TITLE.length;
  const hop: Ramp = [
    [-1, 0],
    [start, 0],
    [start + 0.07, -4],
    [start + 0.14, 0],
    [2, 0],
  ];
  return (
    <Short on={on} y={hop}>
      <Text style={[styles.sign, { color: COLOURS[at] ?? DARK }, at > 3 && styles.second]}>
        {sign === ' ' ? '\u00a0' : sign}
      </Text>
    </Short>
  );
}

/** Where the figures walk depends on the card's width: until that has been measured, they stand. */
function Scene({ on }: { on: boolean }) {
  const [measured, setMeasured] = useState(0);
  const width = measured || 340;
  const walks = on && measured > 0;
  return (
    <View
      aria-hidden
      onLayout={({ nativeEvent }) => {
        const wide = Math.round(nativeEvent.layout.width);
        setMeasured((held) => (Math.abs(wide - held) > 2 ? wide : held));
      }}
      style={[StyleSheet.absoluteFill, { pointerEvents: 'none' }]}
    >
      <Sky />
      <Long on={walks} x={ramp(-50, width + 20)} style={styles.cloud}>
        <Picture source={cloud} fit="contain" style={StyleSheet.absoluteFill} />
      </Long>
      <Ornaments on={on} />
      {WALKERS.map((animal, at) => (
        <Walker key={animal} animal={animal} at={at} on={walks} width={width} />
      ))}
    </View>
  );
}

const Sky = memo(() => (
  <>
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
  </>
));

const Ornaments = memo(({ on }: { on: boolean }) => (
  <>
    {BUBBLES.map(([left, top, radius], at) => (
      <Long
        key={left}
        on={on}
        y={wave((t) => 4 * Math.sin(full * 3 * (t + 0.3 * at)))}
        style={[
          styles.bubble,
          { left: `${left}%`, top, width: 2 * radius, height: 2 * radius, borderRadius: radius },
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
      <Short
        key={left}
        on={on}
        opacity={[0, 0.5, 1].map((clock) => [clock, (clock === 0.5) === (at === 1) ? 0.25 : 1])}
        style={[styles.place, { left: `${left}%`, top }]}
      >
        <Text style={[styles.twinkle, { fontSize }]}>✦</Text>
      </Short>
    ))}
  </>
));

interface WalkerProps {
  animal: number;
  at: number;
  on: boolean;
  width: number;
}

function Walker({ animal, at, on, width }: WalkerProps) {
  const ahead = 0.08 * at;
  const [from, to] = [width + 20, -40];
  const start = from + (to - from) * ahead;
  // A figure that starts ahead reaches the left end before the clock ends, and walks on from the right.
  const path: Ramp =
    at === 0
      ? ramp(from, to)
      : [
          [0, start],
          [1 - ahead, to],
          [1 - ahead + 0.0001, from],
          [1, start],
        ];
  return (
    <Long on={on} x={path} style={styles.walker}>
      <Short
        on={on}
        y={wave((s) => 1.5 * Math.sin(full * 2 * (s + 0.2 * at)))}
        style={StyleSheet.absoluteFill}
      >
        <Picture source={animal} fit="contain" style={StyleSheet.absoluteFill} />
      </Short>
    </Long>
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
  place: { position: 'absolute' },
  twinkle: {
    color: '#FFFFFF',
    ...textShadow(0, 4, '#F7941D'),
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
