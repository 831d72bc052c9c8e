// Sums over neighbouring pixels: softening a picture and finding which way its forms run.
import { seeded } from '../svg.ts';

export interface Field {
  width: number;
  height: number;
  data: Float32Array;
}

/** Softened by `sigma` pixels; `parts` numbers belong to each pixel. */
export const blurred = ({ width, height, data }: Field, sigma: number, parts: number): Field => {
  const reach = Math.ceil(sigma * 2.5);
  if (reach < 1) return { width, height, data };
  const weights = Array.from({ length: reach * 2 + 1 }, (_, i) =>
    Math.exp(-((i - reach) ** 2) / (2 * sigma * sigma)),
  );
  const sum = weights.reduce((a, b) => a + b, 0);
  const pass = (from: Float32Array, across: boolean): Float32Array => {
    const to = new Float32Array(from.length);
    for (let y = 0; y < height; y++)
      for (let x = 0; x < width; x++)
        for (let k = -reach; k <= reach; k++) {
          const sx = across ? Math.min(width - 1, Math.max(0, x + k)) : x;
          const sy = across ? y : Math.min(height - 1, Math.max(0, y + k));
          const weight = weights[k + reach]! / sum;
          for (let c = 0; c < parts; c++)
            to[(y * width + x) * parts + c]! += from[(sy * width + sx) * parts + c]! * weight;
        }
    return to;
  };
  return { width, height, data: pass(pass(data, true), false) };
};

export const luminance = ({ width, height, data }: Field): Field => ({
  width,
  height,
  data: Float32Array.from(
    { length: width * height },
    (_, i) => data[i * 3]! * 0.35 + data[i * 3 + 1]! * 0.5 + data[i * 3 + 2]! * 0.15,
  ),
});

/** Numbers from 0 to 1 that change smoothly over `size` pixels. */
export const clouds = (width: number, height: number, size: number, seed: number): Float32Array => {
  const chance = seeded(seed);
  const columns = Math.ceil(width / size) + 2;
  const knots = Float32Array.from({ length: columns * (Math.ceil(height / size) + 2) }, chance);
  const ease = (t: number) => t * t * (3 - 2 * t);
  return Float32Array.from({ length: width * height }, (_, i) => {
    const [x, y] = [(i % width) / size, Math.floor(i / width) / size];
    const at = Math.floor(y) * columns + Math.floor(x);
    const [tx, ty] = [ease(x % 1), ease(y % 1)];
    const upper = knots[at]! + (knots[at + 1]! - knots[at]!) * tx;
    const lower = knots[at + columns]! + (knots[at + columns + 1]! - knots[at + columns]!) * tx;
    return upper + (lower - upper) * ty;
  });
};

/** The angle at each pixel that runs along edges; where there are none, a slow swirl. */
export const flowOf = (gray: Field, sigma: number, seed: number): Float32Array => {
  const { width, height, data } = blurred(gray, 1.2, 1);
  const tensor = new Float32Array(width * height * 3);
  const swirl = clouds(width, height, 210, seed + 5);
  const at = (x: number, y: number) =>
    data[Math.min(height - 1, Math.max(0, y)) * width + Math.min(width - 1, Math.max(0, x))]!;
  for (let y = 0; y < height; y++)
    for (let x = 0; x < width; x++) {
      const i = y * width + x;
      const gx = at(x + 1, y) - at(x - 1, y);
      const gy = at(x, y + 1) - at(x, y - 1);
      const angle = -0.5 + (swirl[i]! - 0.5) * 2.6;
      const weak = 0.00002;
      tensor[i * 3] = gx * gx + weak * Math.sin(angle) ** 2;
      tensor[i * 3 + 1] = gy * gy + weak * Math.cos(angle) ** 2;
      tensor[i * 3 + 2] = gx * gy - weak * Math.sin(angle) * Math.cos(angle);
    }
  const soft = blurred({ width, height, data: tensor }, sigma, 3).data;
  return Float32Array.from({ length: width * height }, (_, i) => {
    const [a, b, c] = [soft[i * 3]!, soft[i * 3 + 1]!, soft[i * 3 + 2]!];
    return 0.5 * Math.atan2(2 * c, a - b) + Math.PI / 2;
  });
};
