// Lights a scene of solids and notes, for the painter, what lies where.
import { inkAt, linearRgb, type Stuff } from './cloth.ts';
import { away, type Body, own, type Solid, sides } from './solid.ts';
import { add, cross, dot, long, sub, times, unit, type V3 } from './vector.ts';

export interface Lamp {
  /** A place, or for the sun a direction to look for it. */
  at?: V3;
  towards?: V3;
  color: string;
  power: number;
  /** How hard the edge of a shadow is: 4 is soft, 30 hard; for a lamp at a place, at 1 metre. */
  edge?: number;
}

export interface Glow {
  at: V3;
  color: string;
  power: number;
  /** In metres, where the glow has fallen to a third. */
  size: number;
}

export interface Scene {
  width: number;
  height: number;
  eye: V3;
  target: V3;
  /** The picture's angle from top to bottom in degrees. */
  angle: number;
  bodies: Body[];
  lamps: Lamp[];
  /** Light from everywhere, from above and from below. */
  above: string;
  below: string;
  sky: (towards: V3) => V3;
  /** Colour and share of the air at 10 metres. */
  haze?: readonly [string, number];
  glows?: Glow[];
  seed: number;
}

/** What the painter looks at: colours (0 to 1), distance, which body, how finely to paint. */
export interface View {
  width: number;
  height: number;
  color: Float32Array;
  depth: Float32Array;
  which: Int16Array;
  fine: Float32Array;
}

const FAR = 400;
let nearest: Solid | undefined;

const bodyAway = (body: Body, x: number, y: number, z: number): number => {
  let all = 1e9;
  let best = 1e9;
  for (const solid of body.solids) {
    const { middle, reach, soft } = solid;
    const limit = all + soft + reach;
    if ((x - middle[0]) ** 2 + (y - middle[1]) ** 2 + (z - middle[2]) ** 2 > limit * limit) continue;
    const d = away(solid, x, y, z);
    if (d < best) {
      best = d;
      nearest = solid;
    }
    const gap = soft - Math.abs(all - d);
    all = Math.min(all, d) - (gap > 0 && soft > 0 ? (gap * gap) / (4 * soft) : 0);
  }
  return all;
};

/** The bodies that a line can touch, or a cone that widens by `spread` for each metre. */
const onTheWay = (bodies: readonly Body[], from: V3, way: V3, spread = 0): Body[] =>
  bodies.filter((body) => {
    const [x, y, z] = [body.x - from[0], body.y - from[1], body.z - from[2]];
    const ahead = x * way[0] + y * way[1] + z * way[2];
    if (ahead < -body.radius) return false;
    const off = x * x + y * y + z * z - ahead * ahead;
    return off < (body.radius + Math.max(0, ahead) * spread) ** 2;
  });

interface Hit {
  far: number;
  body: Body;
  solid: Solid;
}

const march = (bodies: readonly Body[], from: V3, way: V3, start = 0): Hit | null => {
  const near = onTheWay(bodies, from, way);
  if (!near.length) return null;
  let far = start;
  for (let i = 0; i < 160 && far < FAR; i++) {
    const [x, y, z] = [from[0] + way[0] * far, from[1] + way[1] * far, from[2] + way[2] * far];
    let free = 1e9;
    for (const body of near) {
      const outside = Math.sqrt((x - body.x) ** 2 + (y - body.y) ** 2 + (z - body.z) ** 2) - body.radius;
      if (outside > free) continue;
      const d = outside > 0.3 ? outside : bodyAway(body, x, y, z);
      if (d < 0.0008 * far + 0.0004 && outside <= 0.3) return { far, body, solid: nearest! };
      if (d < free) free = d;
    }
    far += Math.max(free, 0.0006 * far);
  }
  return null;
};

const shadow = (bodies: readonly Body[], from: V3, way: V3, until: number, edge: number): number => {
  const near = onTheWay(bodies, from, way, 1 / edge);
  let end = 0;
  for (const body of near) end = Math.max(end, dot(sub([body.x, body.y, body.z], from), way) + body.radius);
  end = Math.min(end, until);
  let light = 1;
  let far = 0.03;
  for (let i = 0; i < 60 && far < end; i++) {
    const [x, y, z] = [from[0] + way[0] * far, from[1] + way[1] * far, from[2] + way[2] * far];
    let step = 1.5;
    for (const body of near) {
      const outside = Math.sqrt((x - body.x) ** 2 + (y - body.y) ** 2 + (z - body.z) ** 2) - body.radius;
      const close = outside < far / edge + 0.02;
      const free = close ? bodyAway(body, x, y, z) : outside;
      if (close) light = Math.min(light, (edge * free) / far);
      step = Math.min(step, free);
    }
    if (light < 0.02) return 0;
    far += Math.max(0.025, step);
  }
  return light * light * (3 - 2 * light);
};

const normal = (body: Body, [x, y, z]: V3, e: number): V3 => {
  const a = bodyAway(body, x + e, y - e, z - e);
  const b = bodyAway(body, x - e, y - e, z + e);
  const c = bodyAway(body, x - e, y + e, z - e);
  const d = bodyAway(body, x + e, y + e, z + e);
  return unit([a - b - c + d, -a - b + c + d, -a + b - c + d]);
};

/** Corners and folds get less of the light from everywhere. */
const openness = (bodies: readonly Body[], at: V3, out: V3): number => {
  let closed = 0;
  for (const far of [0.05, 0.14, 0.32]) {
    const [x, y, z] = add(at, times(out, far));
    let free = far;
    for (const body of bodies)
      if (Math.hypot(x - body.x, y - body.y, z - body.z) < body.radius + far)
        free = Math.min(free, bodyAway(body, x, y, z));
    closed += (far - free) / far;
  }
  return Math.max(0.12, 1 - closed * 0.36);
};

/** Two planes, light and half light, the way a wall painter blocks a form in. */
const blocked = (facing: number): number => {
  const step = (from: number, to: number) => {
    const t = Math.max(0, Math.min(1, (facing - from) / (to - from)));
    return t * t * (3 - 2 * t);
  };
  return 0.5 * step(0, 0.3) + 0.5 * step(0.42, 0.85);
};

const mixed = (a: V3, b: V3, t: number): V3 => [
  a[0] + (b[0] - a[0]) * t,
  a[1] + (b[1] - a[1]) * t,
  a[2] + (b[2] - a[2]) * t,
];

const lit = (scene: Scene, at: V3, out: V3, made: Stuff, color: V3): V3 => {
  const open = openness(scene.bodies, at, out);
  const around = mixed(linearRgb(scene.below), linearRgb(scene.above), out[1] * 0.5 + 0.5);
  let sum = times(around, open);
  for (const lamp of scene.lamps) {
    const to = lamp.at ? sub(lamp.at, at) : times(unit(lamp.towards!), 60);
    const far = long(to);
    const way = unit(to);
    const facing = dot(out, way);
    if (facing <= 0) continue;
    const start = add(at, times(out, 0.012));
    const edge = (lamp.edge ?? 9) * (lamp.at ? Math.max(0.7, far) : 1);
    const seen = shadow(scene.bodies, start, way, far - (lamp.at ? 0.25 : 0), edge);
    const power = lamp.power * blocked(facing) * seen * (lamp.at ? 1 / (0.4 + far * far) : 1);
    sum = add(sum, times(linearRgb(lamp.color), power));
  }
  return [0, 1, 2].map((i) => color[i]! * (sum[i]! + made.glow)) as unknown as V3;
};

/** Far waves are too small to be seen one by one, so the water calms with the distance. */
const ripple = (x: number, z: number, calm: number): V3 =>
  unit([
    calm * (0.05 * Math.sin(x * 3.1 + z * 5.3) + 0.035 * Math.sin(x * 8.7 - z * 6.1)),
    1,
    calm * (0.07 * Math.sin(z * 7.9 + Math.sin(x * 1.7) * 2) + 0.04 * Math.sin(z * 17 + x * 3)),
  ]);

const look = (scene: Scene, from: V3, way: V3, mirrored = false): { color: V3; hit: Hit | null } => {
  const hit = march(scene.bodies, from, way, mirrored ? 0.02 : 0);
  if (!hit) return { color: scene.sky(way), hit };
  const at = add(from, times(way, hit.far));
  const { made } = hit.solid;
  const [x, y, z] = own(hit.solid, ...at);
  const ink = inkAt(made, x, y, z, sides(hit.solid));
  let color = lit(
    scene,
    at,
    normal(hit.body, at, 0.002 + hit.far * 0.0007),
    made,
    mixed(made.rgb, made.ink, ink),
  );
  if (made.water && !mirrored) {
    const out = ripple(at[0], at[2], 1 / (1 + (hit.far / 14) ** 2));
    const back = sub(way, times(out, 2 * dot(way, out)));
    const up = unit([back[0], Math.abs(back[1]) + 0.01, back[2]]);
    const shine = 0.2 + made.water * (1 - Math.max(0, -dot(way, out))) ** 3;
    color = mixed(color, look(scene, add(at, [0, 0.01, 0]), up, true).color, shine);
  }
  if (scene.haze) {
    const air = 1 - (1 - scene.haze[1]) ** (hit.far / 10);
    color = mixed(color, linearRgb(scene.haze[0]), air);
  }
  return { color, hit };
};

const glowing = (scene: Scene, from: V3, way: V3, until: number): V3 => {
  let sum: V3 = [0, 0, 0];
  for (const glow of scene.glows ?? []) {
    const to = sub(glow.at, from);
    const ahead = dot(to, way);
    if (ahead > until + glow.size) continue;
    const off = long(sub(to, times(way, ahead)));
    sum = add(sum, times(linearRgb(glow.color), glow.power * Math.exp(-off / glow.size)));
  }
  return sum;
};

/** Bright light rolls off like paint, which cannot be whiter than white. */
const toPaint = (light: number): number => (1 - Math.exp(-1.4 * light)) ** (1 / 2.2);
/** The light that ends up as just this colour, for skies that are painted and not lit. */
export const shown = (hex: string): V3 =>
  linearRgb(hex).map((value) => -Math.log(1 - Math.min(0.985, value)) / 1.4) as unknown as V3;

export const see = (scene: Scene): View => {
  const { width, height, eye } = scene;
  const front = unit(sub(scene.target, eye));
  const right = unit(cross(front, [0, 1, 0]));
  const up = cross(right, front);
  const spread = Math.tan((scene.angle * Math.PI) / 360);
  const count = width * height;
  const view: View = {
    width,
    height,
    color: new Float32Array(count * 3),
    depth: new Float32Array(count),
    which: new Int16Array(count),
    fine: new Float32Array(count),
  };
  for (let i = 0; i < count; i++) {
    const x = (((i % width) + 0.5 - width / 2) / height) * 2 * spread;
    const y = (1 - (Math.floor(i / width) + 0.5) / (height / 2)) * spread;
    const way = unit(add(front, add(times(right, x), times(up, y))));
    const { color, hit } = look(scene, eye, way);
    const glow = glowing(scene, eye, way, hit?.far ?? FAR);
    for (let c = 0; c < 3; c++) view.color[i * 3 + c] = toPaint(color[c]! + glow[c]!);
    view.depth[i] = hit?.far ?? FAR;
    view.which[i] = hit ? scene.bodies.indexOf(hit.body) : -1;
    view.fine[i] = hit?.solid.made.fine ?? 0;
  }
  return view;
};
