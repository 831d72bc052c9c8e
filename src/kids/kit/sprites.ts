import type { Ramp } from '#/platform/moving.types';

/**
 * A figure on a scene: "@" and a picture's name, or an emoji; its middle in percent of the scene's width and height;
 * the edge of its square in percent of the width.
 */
export type SpriteSpec = readonly [
  what: string,
  x: number,
  y: number,
  size: number,
  motion?: string,
  delay?: number,
];

export interface ScenePage {
  /** The sky, from top to bottom. */
  bg: readonly [string, string];
  /** A hill and how high it stands, in percent of the scene's height. */
  ground?: readonly [color: string, height: number];
  sprites: readonly SpriteSpec[];
}

/** One cycle of a motion: what a figure gets as the value goes from 0 to 1. */
export interface Motion {
  ms: number;
  opacity?: Ramp;
  /** In shares of the scene's width and height. */
  x?: Ramp;
  y?: Ramp;
  turn?: Ramp;
  scale?: Ramp;
}

/** Values at even distances over the whole cycle. */
const over = (...values: number[]): Ramp =>
  values.map((value, i) => [i / (values.length - 1), value] as const);

const wave = (most: number): Ramp => over(0, most, 0, -most, 0);

const FADES: Ramp = [
  [0, 1],
  [0.8, 1],
  [1, 0],
];

export const MOTIONS: Partial<Record<string, Motion>> = {
  twinkle: { ms: 1600, opacity: over(0.25, 1, 0.25), scale: over(0.7, 1.15, 0.7) },
  pulse: { ms: 1400, scale: over(1, 1.14, 1) },
  spin: { ms: 9000, turn: over(0, 360) },
  drift: { ms: 7000, x: wave(0.06) },
  sway: { ms: 2600, turn: wave(5) },
  bounce: { ms: 900, y: over(0, -0.035, 0) },
  float: { ms: 2800, y: wave(0.025), turn: wave(3) },
  swim: { ms: 3200, x: wave(0.06), turn: wave(6) },
  walk: { ms: 2400, x: wave(0.045), y: over(0, -0.015, 0, -0.015, 0, -0.015, 0, -0.015, 0) },
  rain: { ms: 1300, opacity: FADES, y: over(0, 0.5) },
  rise: { ms: 2600, opacity: FADES, y: over(0, -0.3) },
  shake: { ms: 500, turn: wave(8) },
  fall: { ms: 2200, y: wave(0.08), turn: wave(25) },
  fly: { ms: 2400, x: wave(0.14), y: over(0, -0.07, 0, -0.07, 0), turn: over(0, 360) },
  topple: {
    ms: 3200,
    turn: [
      [0, 0],
      [0.35, 0],
      [0.5, 75],
      [0.9, 75],
      [1, 0],
    ],
  },
  sleep: { ms: 3400, scale: over(1, 1.05, 1) },
  storm: { ms: 1500, y: wave(0.035), turn: wave(11) },
};

const times = (ramp: Ramp | undefined, length: number): Ramp | undefined =>
  ramp?.map(([at, share]) => [at, share * length] as const);

/** The motion in points of a scene of this size; none for figures that stand still. */
export function motionOn(name: string | undefined, w: number, h: number): Motion | null {
  const motion = MOTIONS[name ?? ''];
  return motion ? { ...motion, x: times(motion.x, w), y: times(motion.y, h) } : null;
}

/** Where a figure's square stands on a scene. */
export function boxOf([, x, y, size]: SpriteSpec, w: number, h: number) {
  const edge = (size / 100) * w;
  return { left: (x / 100) * w - edge / 2, top: (y / 100) * h - edge / 2, width: edge, height: edge };
}

/** What a screen reader says: the picture's name in words, or the emoji. */
export const labelOf = (what: string): string => (what[0] === '@' ? what.slice(1).replace('_', ' ') : what);
