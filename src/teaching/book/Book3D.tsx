import { LinearGradient } from 'expo-linear-gradient';
import { memo, type ReactNode } from 'react';
import { Animated, StyleSheet, Text, View, type ViewStyle } from 'react-native';
import { useFaces } from '#/core/fonts';
import { Press } from '#/core/kit';
import { Picture } from '#/core/Picture';
import type { BuiltinBook } from '#/teaching/book/book';
import { useTurning } from '#/teaching/book/useTurning';
import emblem from '../../../assets/emblem.png';

type Move = NonNullable<Exclude<ViewStyle['transform'], string>>[number];
type Shown = Animated.Value | Animated.AnimatedInterpolation<number>;

/** Towards the viewer. There is no such move of its own, and the animation driver takes no ready-made matrix. */
const out = (depth: number): Move[] => [{ rotateY: '90deg' }, { translateX: -depth }, { rotateY: '-90deg' }];

/** How far from an edge of its window a face has switched. */
const SWITCH = 0.01;

interface Props {
  book: BuiltinBook;
  /** Its width. */
  w: number;
}

/**
 * The book as six flat faces. They aren't sorted by depth: each shows only while the book is turned so that nothing
 * can hide it.
 */
export const Book3D = memo(function Book3D({ book, w }: Props) {
  const { turn, cover, drag, touch } = useTurning();
  const h = Math.round(Math.SQRT2 * w);
  const thick = Math.round(0.136 * w);
  // However often it was turned round, the windows are those of one round.
  const angle = Animated.modulo(turn, 360);
  const rotateY = angle.interpolate({ inputRange: [0, 360], outputRange: ['0deg', '360deg'] });
  const hinge = cover.interpolate({ inputRange: [-150, 0], outputRange: ['-150deg', '0deg'] });
  const within = (from: number, to: number, inside = 1) =>
    angle.interpolate({
      inputRange: [from - SWITCH, from, to, to + SWITCH],
      outputRange: [1 - inside, inside, inside, 1 - inside],
      extrapolate: 'clamp',
    });
  const front = within(90, 270, 0);
  const whileCover = (from: number, to: number, below: 0 | 1) =>
    Animated.multiply(
      front,
      cover.interpolate({
        inputRange: [from, to],
        outputRange: [below, 1 - below],
        extrapolate: 'clamp',
      }),
    );
  const size = { w, h, rotateY };
  const hinged = [{ translateX: -w / 2 }, { rotateY: hinge }, { translateX: w / 2 }];
  return (
    <View {...drag} style={[{ width: w, height: h }, styles.book]}>
      <Press
        aria-label={`${book.title} book. Swipe to turn it, tap to open it.`}
        {...touch}
        style={styles.whole}
      >
        <Face {...size} width={w - 4} shown={whileCover(-3, -1, 1)} place={out(thick / 2 - 2)}>
          <TitlePage book={book} w={w} />
        </Face>
        <Face {...size} shown={within(90, 270)} place={[{ rotateY: '180deg' }, ...out(thick / 2)]}>
          <Picture source={book.back} style={styles.fill} />
          <Shade colors={['rgba(0,0,0,0)', 'rgba(0,0,0,0.5)']} locations={[0.85, 1]} />
        </Face>
        <Face
          {...size}
          width={thick}
          shown={within(0, 180)}
          place={[{ translateX: -w / 2 }, { rotateY: '-90deg' }]}
        >
          <Picture source={book.spine} style={styles.fill} />
          <Shade
            colors={['rgba(0,0,0,0.42)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0)', 'rgba(0,0,0,0.42)']}
            locations={[0, 0.25, 0.75, 1]}
          />
        </Face>
        <Face
          {...size}
          width={thick}
          height={h - 6}
          shown={within(180, 360)}
          place={[{ translateX: w / 2 - 2 }, { rotateY: '90deg' }]}
        >
          <View style={styles.edge}>
            {Array.from({ length: 9 }, (_, at) => (
              <View key={at} style={styles.leaf} />
            ))}
          </View>
        </Face>
        <Face
          {...size}
          shown={whileCover(-90.5, -89.5, 1)}
          place={[...hinged, { rotateY: '180deg' }]}
          depth={thick / 2}
        >
          <LinearGradient colors={['#8A5E3B', '#5A3A22']} start={[0, 0]} end={[1, 1]} style={styles.fill} />
        </Face>
        <Face {...size} shown={whileCover(-90.5, -89.5, 0)} place={hinged} depth={thick / 2}>
          <Picture source={book.cover} style={styles.fill} />
          <Shade colors={['rgba(0,0,0,0.5)', 'rgba(0,0,0,0)']} locations={[0, 0.08]} />
          <LinearGradient
            colors={['rgba(255,255,255,0.16)', 'rgba(255,255,255,0)']}
            start={[0, 0]}
            end={[0.7, 0.5]}
            style={StyleSheet.absoluteFill}
          />
        </Face>
      </Press>
    </View>
  );
});

interface FaceProps {
  w: number;
  h: number;
  rotateY: Animated.AnimatedInterpolation<string>;
  width?: number;
  height?: number;
  shown: Shown;
  // biome-ignore lint/suspicious/noExplicitAny: animated and still moves in one list.
  place: any[];
  /** Towards the viewer, before the rest of the way. */
  depth?: number;
  children: ReactNode;
}

function Face({ w, h, rotateY, width = w, height = h, shown, place, depth, children }: FaceProps) {
  return (
    <Animated.View
      style={[
        styles.face,
        {
          left: (w - width) / 2,
          top: (h - height) / 2,
          width,
          height,
          opacity: shown,
          transform: [{ perspective: 1100 }, { rotateY }, ...(depth ? out(depth) : []), ...place],
        },
      ]}
    >
      {children}
    </Animated.View>
  );
}

const Shade = (props: {
  colors: [string, string, ...string[]];
  locations: [number, number, ...number[]];
}) => <LinearGradient {...props} start={[0, 0]} end={[1, 0]} style={StyleSheet.absoluteFill} />;

function TitlePage({ book, w }: Props) {
  const faces = useFaces();
  const [first, ...rest] = book.title.split(' ');
  return (
    <View style={styles.title}>
      <Picture source={emblem} fit="contain" style={{ width: 0.16 * w, height: 0.16 * w, opacity: 0.85 }} />
      <Text
        allowFontScaling={false}
        style={[styles.ink, faces.bold, { fontSize: 0.105 * w, lineHeight: 0.135 * w }]}
      >
        {first}
        {'\n'}
        {rest.join(' ')}
      </Text>
      <View style={styles.rule} />
      <Text
        allowFontScaling={false}
        style={[styles.ink, styles.subtitle, { fontSize: 0.042 * w, lineHeight: 0.06 * w }]}
      >
        {book.subtitle.toUpperCase()}
      </Text>
      <Text
        allowFontScaling={false}
        style={[styles.ink, faces.italic, { fontSize: 0.05 * w, lineHeight: 0.07 * w }]}
      >
        {book.speaker}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  book: { touchAction: 'pan-y', userSelect: 'none' } as ViewStyle,
  whole: { flex: 1 },
  face: { position: 'absolute', backfaceVisibility: 'hidden', overflow: 'hidden', borderRadius: 2 },
  fill: { flex: 1 },
  edge: {
    flex: 1,
    flexDirection: 'row',
    justifyContent: 'space-evenly',
    backgroundColor: '#F2E8D2',
  },
  leaf: { width: StyleSheet.hairlineWidth, backgroundColor: '#B9A987' },
  title: {
    flex: 1,
    alignItems: 'center',
    justifyContent: 'center',
    gap: 12,
    paddingHorizontal: 10,
    backgroundColor: '#FBF5E6',
  },
  ink: { color: '#3A2415', textAlign: 'center' },
  rule: { width: 40, height: 1.5, backgroundColor: '#C98B1B' },
  subtitle: { letterSpacing: 1.6 },
});
