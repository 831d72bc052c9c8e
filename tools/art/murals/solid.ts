// Round and square things that a scene is built from, and how far away each is from a point.
import type { Stuff } from './cloth.ts';
import { type Axes, along, long, sub, UPRIGHT, type V3 } from './vector.ts';

enum Kind {
  Bone,
  Ball,
  Box,
  Drum,
  Roof,
}

/** `a`, `b`, `c` are the kind's own measures; neighbours closer than `soft` melt together. */
export interface Solid {
  kind: Kind;
  x: number;
  y: number;
  z: number;
  axes: readonly number[];
  a: number;
  b: number;
  c: number;
  round: number;
  soft: number;
  folds: number;
  made: Stuff;
  /** The ball around it, squared where it is compared; `body` fills it in. */
  middle: V3;
  reach: number;
}

interface More {
  axes?: Axes;
  round?: number;
  soft?: number;
  folds?: number;
}

const solid = (kind: Kind, at: V3, [a, b, c]: V3, made: Stuff, more: More): Solid => ({
  kind,
  x: at[0],
  y: at[1],
  z: at[2],
  axes: (more.axes ?? UPRIGHT).flat(),
  a,
  b,
  c,
  round: more.round ?? 0,
  soft: more.soft ?? 0,
  folds: more.folds ?? 0,
  made,
  middle: at,
  reach: 0,
});

/** A limb from `from` to `to`, `thin` times less deep than wide. */
export const bone = (
  from: V3,
  to: V3,
  ra: number,
  rb: number,
  made: Stuff,
  front: V3 = [0, 0, 1],
  thin = 1,
  soft = 0.03,
): Solid =>
  solid(Kind.Bone, from, [ra, rb, Math.max(long(sub(to, from)), 1e-3 + Math.abs(ra - rb))], made, {
    axes: along(sub(to, from), front),
    soft,
    round: thin,
  });

export const ball = (at: V3, radii: V3, made: Stuff, more: More = {}): Solid =>
  solid(Kind.Ball, at, radii, made, { soft: 0.015, ...more });

/** `half` are the distances from the middle to the sides. */
export const box = (at: V3, half: V3, made: Stuff, more: More = {}): Solid =>
  solid(Kind.Box, at, half, made, more);

/** A drum, a pot or a skirt standing on `at`: radius below, radius above, height. */
export const drum = (
  at: V3,
  below: number,
  above: number,
  height: number,
  made: Stuff,
  more: More = {},
): Solid => solid(Kind.Drum, at, [below, above, height / 2], made, more);

/** A gable roof over `at`: half its width, its height, half its length along z. */
export const roof = (at: V3, size: V3, made: Stuff, more: More = {}): Solid =>
  solid(Kind.Roof, at, size, made, more);

const boneAway = (s: Solid, x: number, y: number, deep: number): number => {
  const z = deep * s.round;
  const slope = (s.a - s.b) / s.c;
  const rise = Math.sqrt(Math.max(0, 1 - slope * slope));
  const out = Math.sqrt(x * x + z * z);
  const k = y * rise - out * slope;
  let d: number;
  if (k < 0) d = Math.sqrt(out * out + y * y) - s.a;
  else if (k > rise * s.c) d = Math.sqrt(out * out + (y - s.c) ** 2) - s.b;
  else d = out * rise + y * slope - s.a;
  return d / s.round;
};

const ballAway = (s: Solid, x: number, y: number, z: number): number => {
  const [p, q, r] = [x / s.a, y / s.b, z / s.c];
  const k = Math.sqrt(p * p + q * q + r * r);
  const [p2, q2, r2] = [p / s.a, q / s.b, r / s.c];
  return k < 1e-6 ? -Math.min(s.a, s.b, s.c) : (k * (k - 1)) / Math.sqrt(p2 * p2 + q2 * q2 + r2 * r2);
};

const boxAway = (s: Solid, x: number, y: number, z: number): number => {
  const [p, q, r] = [Math.abs(x) - s.a + s.round, Math.abs(y) - s.b + s.round, Math.abs(z) - s.c + s.round];
  const outside = Math.sqrt(Math.max(p, 0) ** 2 + Math.max(q, 0) ** 2 + Math.max(r, 0) ** 2);
  return outside + Math.min(Math.max(p, q, r), 0) - s.round;
};

const drumAway = (s: Solid, x: number, up: number, z: number): number => {
  const h = s.c;
  const y = up - h;
  let out = Math.sqrt(x * x + z * z);
  if (s.folds) {
    const loose = Math.min(1, Math.max(0, 0.5 - y / (2 * h)));
    out += s.folds * loose * Math.cos(Math.atan2(x, z) * 9 + Math.sin(y * 5) * 0.8);
  }
  const cax = out - Math.min(out, y < 0 ? s.a : s.b);
  const cay = Math.abs(y) - h;
  const [kx, ky] = [s.b - s.a, 2 * h];
  const t = Math.min(1, Math.max(0, ((s.b - out) * kx + (h - y) * ky) / (kx * kx + ky * ky)));
  const [cbx, cby] = [out - s.b + kx * t, y - h + ky * t];
  const d = Math.sqrt(Math.min(cax * cax + cay * cay, cbx * cbx + cby * cby));
  return ((cbx < 0 && cay < 0 ? -d : d) - s.round) * (s.folds ? 0.75 : 1);
};

const roofAway = (s: Solid, x: number, y: number, z: number): number => {
  const slope = (Math.abs(x) * s.b + (y - s.b) * s.a) / Math.sqrt(s.a * s.a + s.b * s.b);
  return Math.max(slope, -y, Math.abs(z) - s.c);
};

export const own = (s: Solid, px: number, py: number, pz: number): V3 => {
  const [x, y, z] = [px - s.x, py - s.y, pz - s.z];
  const m = s.axes;
  return [
    m[0]! * x + m[1]! * y + m[2]! * z,
    m[3]! * x + m[4]! * y + m[5]! * z,
    m[6]! * x + m[7]! * y + m[8]! * z,
  ];
};

export const away = (s: Solid, px: number, py: number, pz: number): number => {
  const x0 = px - s.x;
  const y0 = py - s.y;
  const z0 = pz - s.z;
  const m = s.axes;
  const x = m[0]! * x0 + m[1]! * y0 + m[2]! * z0;
  const y = m[3]! * x0 + m[4]! * y0 + m[5]! * z0;
  const z = m[6]! * x0 + m[7]! * y0 + m[8]! * z0;
  switch (s.kind) {
    case Kind.Bone:
      return boneAway(s, x, y, z);
    case Kind.Ball:
      return ballAway(s, x, y, z);
    case Kind.Box:
      return boxAway(s, x, y, z);
    case Kind.Drum:
      return drumAway(s, x, y, z);
    case Kind.Roof:
      return roofAway(s, x, y, z);
  }
};

/** For prints: the half sides of a square thing or a mat, nothing for a round one. */
export const sides = (s: Solid): V3 | null => {
  if (s.kind === Kind.Box) return [s.a, s.b, s.c];
  return s.kind === Kind.Drum && s.c < 0.03 ? [s.a, s.c, s.a] : null;
};

/** The ball around one solid; long ones have their middle half way up. */
const held = (s: Solid): Solid => {
  const up = s.kind === Kind.Bone ? s.c / 2 : s.kind === Kind.Drum ? s.c : s.kind === Kind.Roof ? s.b / 2 : 0;
  const middle: V3 = [s.x + s.axes[3]! * up, s.y + s.axes[4]! * up, s.z + s.axes[5]! * up];
  const wide = Math.max(s.a, s.b);
  const reach = {
    [Kind.Bone]: up + wide,
    [Kind.Drum]: Math.hypot(s.c, wide) + s.folds + s.round,
    [Kind.Roof]: Math.hypot(s.a, s.b / 2, s.c),
    [Kind.Ball]: Math.max(wide, s.c),
    [Kind.Box]: Math.hypot(s.a, s.b, s.c),
  }[s.kind];
  return { ...s, middle, reach };
};

/** Things that belong together, in the ball that holds them all. */
export interface Body {
  solids: Solid[];
  x: number;
  y: number;
  z: number;
  radius: number;
}

export const body = (parts: Solid[]): Body => {
  const solids = parts.map(held);
  const [x, y, z] = [0, 1, 2].map(
    (axis) => solids.reduce((sum, s) => sum + s.middle[axis]!, 0) / solids.length,
  ) as unknown as V3;
  const radius = Math.max(...solids.map((s) => long(sub(s.middle, [x, y, z])) + s.reach));
  return { solids, x, y, z, radius: radius + 0.02 };
};
