// Paints a view over with strokes, coarse to fine, each laid along the form it lies on.
import { seeded } from '../svg.ts';
import { blurred, type Field, flowOf, luminance } from './field.ts';
import type { View } from './light.ts';

interface Brush {
  /** Half the stroke's width and its greatest length, in pixels. */
  radius: number;
  length: number;
  /** How far off the canvas may be before a stroke is laid; lower where the view asks for fineness. */
  careless: number;
  opacity: number;
}

const BRUSHES: readonly Brush[] = [
  { radius: 24, length: 150, careless: 0, opacity: 1 },
  { radius: 12, length: 90, careless: 0.035, opacity: 0.95 },
  { radius: 6.5, length: 54, careless: 0.045, opacity: 0.92 },
  { radius: 3.6, length: 30, careless: 0.06, opacity: 0.9 },
  { radius: 2, length: 17, careless: 0.085, opacity: 0.9 },
];

const BRISTLES = 64;
/** Streaks along a stroke: how thick the paint lies at each bristle, changing slowly on the way. */
const bristles = (chance: () => number): Float32Array => {
  const raw = Float32Array.from({ length: BRISTLES * BRISTLES }, chance);
  const at = (x: number, y: number) => raw[(y & 63) * BRISTLES + (x & 63)]!;
  return raw.map((_, i) => {
    const [x, y] = [i % BRISTLES, Math.floor(i / BRISTLES)];
    const fine = (at(x, y) + at(x, y + 1) + at(x, y + 2) + at(x, y + 3)) / 4;
    const broad = (at(x >> 2, y >> 3) + at((x >> 2) + 1, y >> 3)) / 2;
    return fine * 0.55 + broad * 0.45;
  });
};

interface Canvas extends Field {
  /** Thickness of the paint, for the light that grazes it. */
  relief: Float32Array;
}

type Dot = readonly [x: number, y: number];
type Rgb = readonly [number, number, number];

const colorAt = ({ data, width }: Field, x: number, y: number): Rgb => {
  const i = (Math.floor(y) * width + Math.floor(x)) * 3;
  return [data[i]!, data[i + 1]!, data[i + 2]!];
};
const apart = (a: Rgb, b: Rgb): number =>
  Math.sqrt(0.3 * (a[0] - b[0]) ** 2 + 0.59 * (a[1] - b[1]) ** 2 + 0.25 * (a[2] - b[2]) ** 2);

/** Follows the flow both ways from a dot until the colour underneath is no longer the stroke's. */
const traced = (guide: Field, flow: Float32Array, from: Dot, color: Rgb, brush: Brush): Dot[] => {
  const { width, height } = guide;
  const walk = (sign: number): Dot[] => {
    const dots: Dot[] = [];
    let [x, y] = from;
    let [lastX, lastY] = [0, 0];
    for (let gone = 0; gone < brush.length / 2; gone += brush.radius) {
      const angle = flow[Math.floor(y) * width + Math.floor(x)]!;
      let [dx, dy] = [Math.cos(angle) * sign, Math.sin(angle) * sign];
      if (dx * lastX + dy * lastY < 0) [dx, dy] = [-dx, -dy];
      [lastX, lastY] = [dx, dy];
      x += dx * brush.radius;
      y += dy * brush.radius;
      if (x < 0 || y < 0 || x >= width || y >= height) break;
      if (apart(colorAt(guide, x, y), color) > 0.07) break;
      dots.push([x, y]);
    }
    return dots;
  };
  return [...walk(-1).reverse(), from, ...walk(1)];
};

const lay = (
  canvas: Canvas,
  dots: Dot[],
  color: Rgb,
  brush: Brush,
  hairs: Float32Array,
  luck: number,
): void => {
  const { radius: r } = brush;
  const xs = dots.map(([x]) => x);
  const ys = dots.map(([, y]) => y);
  const left = Math.max(0, Math.floor(Math.min(...xs) - r));
  const right = Math.min(canvas.width - 1, Math.ceil(Math.max(...xs) + r));
  const top = Math.max(0, Math.floor(Math.min(...ys) - r));
  const bottom = Math.min(canvas.height - 1, Math.ceil(Math.max(...ys) + r));
  const shift = Math.floor(luck * 4096);
  const whole = Math.max(1, dots.length - 1);
  for (let py = top; py <= bottom; py++)
    for (let px = left; px <= right; px++) {
      let near = r * r;
      let across = 0;
      let way = -1;
      for (let i = 0; i < whole; i++) {
        const [ax, ay] = dots[i]!;
        const [bx, by] = dots[i + 1] ?? [ax + 0.01, ay];
        const [vx, vy] = [bx - ax, by - ay];
        const t = Math.max(0, Math.min(1, ((px - ax) * vx + (py - ay) * vy) / (vx * vx + vy * vy)));
        const [ox, oy] = [px - ax - vx * t, py - ay - vy * t];
        const off = ox * ox + oy * oy;
        if (off >= near) continue;
        near = off;
        across = Math.sqrt(off) * (vx * oy - vy * ox < 0 ? -1 : 1);
        way = i + t;
      }
      if (way < 0) continue;
      const u = Math.floor((across / r + 1) * 10 + shift) & 63;
      const v = Math.floor((way * r) / 9 + shift / 64) & 63;
      const hair = hairs[v * BRISTLES + u]!;
      const dry = 0.18 + 0.42 * (way / whole) ** 2;
      const rim = Math.min(1, (1 - Math.sqrt(near) / r) * Math.min(r, 5) * 0.7);
      const cover = brush.opacity * rim * Math.max(0, Math.min(1, (hair - dry + 0.22) * 5));
      if (cover <= 0.01) continue;
      const i = py * canvas.width + px;
      const tone = 1 + (hair - 0.5) * 0.2;
      for (let c = 0; c < 3; c++)
        canvas.data[i * 3 + c] = canvas.data[i * 3 + c]! * (1 - cover) + color[c]! * tone * cover;
      canvas.relief[i] = canvas.relief[i]! * (1 - cover) + (hair + 0.35 * rim) * cover * Math.min(1, r / 7);
    }
};

const shuffled = (count: number, chance: () => number): number[] => {
  const order = Array.from({ length: count }, (_, i) => i);
  for (let i = count - 1; i > 0; i--) {
    const j = Math.floor(chance() * (i + 1));
    [order[i], order[j]] = [order[j]!, order[i]!];
  }
  return order;
};

/** Neighbouring strokes differ a little: warmer or cooler, lighter or darker. */
const mixedAnew = ([r, g, b]: Rgb, chance: () => number, amount: number): Rgb => {
  const light = 1 + (chance() - 0.5) * amount;
  const warm = (chance() - 0.5) * amount * 0.6;
  return [r * light * (1 + warm), g * light, b * light * (1 - warm * 1.4)];
};

export const painted = (view: View, ground: Rgb, seed: number): Canvas => {
  const { width, height } = view;
  const chance = seeded(seed);
  const hairs = bristles(chance);
  const canvas: Canvas = {
    width,
    height,
    data: new Float32Array(width * height * 3).map((_, i) => ground[i % 3]!),
    relief: new Float32Array(width * height),
  };
  const source: Field = { width, height, data: view.color };
  const flow = flowOf(luminance(source), 5, seed);
  const fine = blurred({ width, height, data: view.fine }, 5, 1).data;
  for (const brush of BRUSHES) {
    const guide = blurred(source, brush.radius * 0.33, 3);
    const cell = brush.radius * 0.95;
    const [columns, rows] = [Math.ceil(width / cell), Math.ceil(height / cell)];
    for (const i of shuffled(columns * rows, chance)) {
      const x = Math.min(width - 1, ((i % columns) + chance()) * cell);
      const y = Math.min(height - 1, (Math.floor(i / columns) + chance()) * cell);
      const wanted = colorAt(guide, x, y);
      const care = 1 - 0.7 * Math.min(1, fine[Math.floor(y) * width + Math.floor(x)]!);
      if (apart(wanted, colorAt(canvas, x, y)) < brush.careless * care) continue;
      const color = mixedAnew(wanted, chance, brush.radius > 5 ? 0.16 : 0.07);
      lay(canvas, traced(guide, flow, [x, y], wanted, brush), color, brush, hairs, chance());
    }
  }
  return canvas;
};
