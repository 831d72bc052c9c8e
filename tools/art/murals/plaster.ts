// The last touches on the wall: drawn contours below the paint, relief, grain, the shared colours.
import type { Field } from './field.ts';
import { blurred, clouds } from './field.ts';
import type { View } from './light.ts';

/** A dark, broken line of wine where one form ends before another. */
export const outlined = (view: View, seed: number): View => {
  const { width, height, depth, which } = view;
  const color = view.color.slice();
  const pressure = clouds(width, height, 26, seed + 9);
  const wine = [0.15, 0.045, 0.07];
  for (let y = 2; y < height - 2; y++)
    for (let x = 2; x < width - 2; x++) {
      const i = y * width + x;
      let edge = 0;
      for (const way of [1, 2, width, 2 * width])
        for (const j of [i - way, i + way]) {
          const gap = depth[j]! - depth[i]!;
          const bent = gap + depth[2 * i - j]! - depth[i]!;
          if (depth[i]! > 90) continue;
          if (bent > 0.05 * depth[i]! ** 0.5 || (which[j] !== which[i] && gap > 0.02)) edge++;
        }
      const ink = Math.min(1, edge / 3) * Math.min(1, Math.max(0, pressure[i]! * 2.2 - 0.35)) * 0.75;
      for (let c = 0; c < 3; c++) color[i * 3 + c] = color[i * 3 + c]! * (1 - ink) + wine[c]! * ink;
    }
  return { ...view, color };
};

const SHADES = [
  [0, [0.1, 0.045, 0.075]],
  [0.25, [0.33, 0.13, 0.11]],
  [0.55, [0.76, 0.43, 0.18]],
  [0.8, [0.95, 0.75, 0.43]],
  [1, [1, 0.95, 0.8]],
] as const;

/** The colour that the murals share at a lightness. */
const shade = (light: number, part: number): number => {
  const after = Math.max(
    1,
    SHADES.findIndex(([stop]) => stop >= light),
  );
  const [from, a] = SHADES[after - 1]!;
  const [to, b] = SHADES[after]!;
  return a[part]! + (b[part]! - a[part]!) * ((light - from) / (to - from));
};

export const finished = (canvas: Field & { relief: Float32Array }, seed: number): Buffer => {
  const { width, height, data } = canvas;
  const relief = blurred({ width, height, data: canvas.relief }, 0.7, 1).data;
  const worn = clouds(width, height, 90, seed + 3);
  const grain = clouds(width, height, 3, seed + 4);
  const bytes = Buffer.alloc(width * height * 3);
  for (let i = 0; i < width * height; i++) {
    const slope = (relief[i]! - relief[Math.min(relief.length - 1, i + width + 1)]!) * 0.28;
    const wall = 1 + slope + (worn[i]! - 0.5) * 0.09 + (grain[i]! - 0.5) * 0.05;
    const [r, g, b] = [data[i * 3]!, data[i * 3 + 1]!, data[i * 3 + 2]!];
    const light = Math.min(1, Math.max(0, r * 0.35 + g * 0.5 + b * 0.15));
    [r, g, b].forEach((value, part) => {
      const warm = value * 0.87 + shade(light, part) * 0.13;
      bytes[i * 3 + part] = Math.max(0, Math.min(255, Math.round(warm * wall * 255)));
    });
  }
  return bytes;
};

/** The same view in more pixels. */
export const enlarged = (view: View, width: number, height: number): View => {
  const grow = (from: Float32Array, parts: number): Float32Array => {
    const to = new Float32Array(width * height * parts);
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++) {
        const sx = Math.max(0, Math.min(view.width - 1.001, ((x + 0.5) * view.width) / width - 0.5));
        const sy = Math.max(0, Math.min(view.height - 1.001, ((y + 0.5) * view.height) / height - 0.5));
        const at = Math.floor(sy) * view.width + Math.floor(sx);
        const [tx, ty] = [sx % 1, sy % 1];
        for (let c = 0; c < parts; c++) {
          const value = (i: number) => from[i * parts + c]!;
          const upper = value(at) * (1 - tx) + value(at + 1) * tx;
          const lower = value(at + view.width) * (1 - tx) + value(at + view.width + 1) * tx;
          to[(y * width + x) * parts + c] = upper * (1 - ty) + lower * ty;
        }
      }
    return to;
  };
  return { ...view, width, height, color: grow(view.color, 3), fine: grow(view.fine, 1) };
};

/** White where the paint lies, black on the bare wall; between them a worn, uneven edge. */
export const patch = (width: number, height: number, seed: number): Buffer => {
  const broad = clouds(width, height, 120, seed);
  const small = clouds(width, height, 28, seed + 1);
  const bytes = Buffer.alloc(width * height * 3);
  for (let i = 0; i < width * height; i++) {
    const [x, y] = [i % width, Math.floor(i / width)];
    const [dx, dy] = [Math.min(x, width - 1 - x), Math.min(y, height - 1 - y)];
    const corner = Math.max(0, 80 - dx) ** 2 + Math.max(0, 80 - dy) ** 2;
    const inside = 80 - Math.sqrt(corner) - 8 - broad[i]! * 26 - small[i]! * 16;
    const cover = Math.max(0, Math.min(1, inside / 22));
    bytes.fill(Math.round(cover * cover * (3 - 2 * cover) * 15) * 17, i * 3, i * 3 + 3);
  }
  return bytes;
};
