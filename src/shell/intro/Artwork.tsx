import { memo } from 'react';
import { Image, StyleSheet, View, type ViewStyle } from 'react-native';
import { ease } from '#/core/motion';
import { Moving } from '#/platform/Moving';
import { type Ramp, ramp, type Step } from '#/platform/moving.types';
import { DOTS, FELLOW, HALVO, HEART, ORVANE, type Piece, RING, RING_C, SIZE } from '#/shell/intro/logoPieces';

/** The colour behind the artwork, and so also of what still hides the ring. */
export const GROUND = '#2C072F';
/** What every track waits for after the first picture. */
export const LEAD = 60;

const after = (wait: number, ms: number, curve: Step['ease']): Step[] => [
  { to: 1, ms, wait: LEAD + wait, ease: curve },
];

const TURN = after(520, 1050, ease.cubicInOut);
const UNCOVER = after(1250, 750, ease.cubicOut);
const GATHER = after(2550, 800, ease.cubicOut);
const POP = after(3050, 450, ease.backOut);

const whole = ramp(0, 1);
const move = (from: number) => ramp(from, 0);
const SECOND_HALF: Ramp = [
  [0.5, 0],
  [0.5001, 1],
  [1, 1],
];
const FIRST_HALF: Ramp = [
  [0.5, 1],
  [0.5001, 0],
  [1, 0],
];
const ONCE_BEGUN: Ramp = [
  [0.002, 0],
  [0.0021, 1],
  [1, 1],
];

interface Sized {
  /** Points a canvas unit takes. */
  k: number;
}

const placeOf = ({ x, y, w, h }: Omit<Piece, 'picture'>, k: number): ViewStyle => ({
  position: 'absolute',
  left: x * k,
  top: y * k,
  width: w * k,
  height: h * k,
});

/** The piece's picture where it belongs; `inside` a window of the same size it fills that. */
function Drawn({ piece, k, inside }: Sized & { piece: Piece; inside?: boolean }) {
  const at = inside ? { ...piece, x: 0, y: 0 } : piece;
  // Android would fade each picture in by itself.
  return (
    <View style={placeOf(at, k)}>
      <Image source={piece.picture} fadeDuration={0} resizeMode="stretch" style={styles.picture} />
    </View>
  );
}

/** A clock hand takes the cover from the ring, clockwise from the top. */
function Ring({ k }: Sized) {
  const r = Math.max(RING.w, RING.h) / 2 + 6;
  const disc = { x: RING_C.x - r, y: RING_C.y - r, w: 2 * r, h: 2 * r };
  const half = { width: r * k, height: 2 * r * k };
  const left = { ...half, borderTopLeftRadius: r * k, borderBottomLeftRadius: r * k };
  const right = { ...half, left: r * k, borderTopRightRadius: r * k, borderBottomRightRadius: r * k };
  return (
    <Moving steps={TURN} opacity={ONCE_BEGUN} style={styles.fill}>
      <Drawn piece={RING} k={k} />
      <View style={placeOf(disc, k)}>
        <Moving steps={TURN} opacity={FIRST_HALF} style={[styles.cover, left]} />
        <Moving steps={TURN} turn={ramp(0, 360)} style={styles.fill}>
          <View style={[styles.cover, right]} />
        </Moving>
        <Moving
          steps={TURN}
          opacity={SECOND_HALF}
          // A little over the middle: the cover's soft edge would show there as a seam.
          style={[styles.window, half, { left: r * k - 2, width: r * k + 2 }]}
        >
          <Drawn piece={{ ...RING, x: RING.x - RING_C.x + 2 / k, y: RING.y - disc.y }} k={k} />
        </Moving>
      </View>
    </Moving>
  );
}

/** The window comes down while the picture in it stands still. */
function Heart({ k }: Sized) {
  const height = HEART.h * k;
  return (
    <Moving steps={UNCOVER} y={move(-height)} style={[placeOf(HEART, k), styles.window]}>
      <Moving steps={UNCOVER} y={move(height)}>
        <Drawn piece={HEART} k={k} inside />
      </Moving>
    </Moving>
  );
}

function Word({ pieces, start, k }: Sized & { pieces: Piece[]; start: number }) {
  return pieces.map((piece, i) => (
    <View key={i} style={[placeOf(piece, k), styles.window]}>
      <Moving steps={after(start + 55 * i, 600, ease.cubicOut)} y={move(1.05 * piece.h * k)}>
        <Drawn piece={piece} k={k} inside />
      </Moving>
    </View>
  ));
}

function Fellowship({ k }: Sized) {
  const last = FELLOW.at(-1)!;
  const middle = (FELLOW[0]!.x + last.x + last.w) / 2;
  return FELLOW.map((piece, i) => (
    <Moving
      key={i}
      steps={GATHER}
      opacity={whole}
      x={move((piece.x + piece.w / 2 - middle) * 0.35 * k)}
      style={placeOf(piece, k)}
    >
      <Drawn piece={piece} k={k} inside />
    </Moving>
  ));
}

/** The church's emblem and name, drawing themselves. */
export const Artwork = memo(function Artwork({ k }: Sized) {
  return (
    <Moving
      steps={[{ to: 1, ms: 4600, wait: LEAD, ease: ease.quadInOut }]}
      scale={ramp(1, 1.035)}
      style={{ width: SIZE.width * k, height: SIZE.height * k }}
    >
      <Ring k={k} />
      <Heart k={k} />
      <Word pieces={HALVO} start={1700} k={k} />
      <Word pieces={ORVANE} start={1950} k={k} />
      <Fellowship k={k} />
      {DOTS.map((piece, i) => (
        <Moving key={i} steps={POP} scale={whole} style={placeOf(piece, k)}>
          <Drawn piece={piece} k={k} inside />
        </Moving>
      ))}
    </Moving>
  );
});

/** The same, finished, for those who asked their phone for less motion. */
export function StillArtwork({ k }: Sized) {
  return (
    <View style={{ width: SIZE.width * k, height: SIZE.height * k }}>
      {[RING, HEART, ...HALVO, ...ORVANE, ...FELLOW, ...DOTS].map((piece, i) => (
        <Drawn key={i} piece={piece} k={k} />
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  fill: StyleSheet.absoluteFill as ViewStyle,
  picture: { width: '100%', height: '100%' },
  window: { position: 'absolute', overflow: 'hidden' },
  cover: { position: 'absolute', backgroundColor: GROUND },
});
