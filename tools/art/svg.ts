/** One file that the renderer makes; the ending of `file` chooses the format. */
export interface Picture {
  file: string;
  width: number;
  height: number;
  svg: () => string;
  /** JPEG and WebP only, 1 to 100. */
  quality?: number;
}

export type Point = readonly [x: number, y: number];

export const n = (value: number): string => String(Math.round(value * 100) / 100);

/** A document of the given size whose coordinates start at `view` (x, y, width, height). */
export const page = (width: number, height: number, body: string, view = [0, 0, width, height]): string =>
  `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}" viewBox="${view.map(n).join(' ')}">${body}</svg>`;

type Stop = readonly [offset: number, color: string, opacity?: number];

const stops = (list: readonly Stop[]): string =>
  list
    .map(
      ([offset, color, opacity = 1]) =>
        `<stop offset="${offset}" stop-color="${color}" stop-opacity="${opacity}"/>`,
    )
    .join('');

/** Linear gradient; the direction is in fractions of the painted shape, top to bottom unless told. */
export const linear = (id: string, list: readonly Stop[], [x1, y1, x2, y2] = [0, 0, 0, 1]): string =>
  `<linearGradient id="${id}" x1="${x1}" y1="${y1}" x2="${x2}" y2="${y2}">${stops(list)}</linearGradient>`;

export const radial = (id: string, list: readonly Stop[], [cx, cy, r] = [0.5, 0.5, 0.5]): string =>
  `<radialGradient id="${id}" cx="${cx}" cy="${cy}" r="${r}">${stops(list)}</radialGradient>`;

export const blur = (id: string, amount: number): string =>
  `<filter id="${id}" x="-50%" y="-50%" width="200%" height="200%"><feGaussianBlur stdDeviation="${amount}"/></filter>`;

/** Closed outline of a swept stroke: `width(t)` wide along `at(t)`, t from 0 to 1. */
export const sweep = (at: (t: number) => Point, width: (t: number) => number, steps = 90): string => {
  const left: string[] = [];
  const right: string[] = [];
  for (let i = 0; i <= steps; i++) {
    const t = i / steps;
    const [x, y] = at(t);
    const [ax, ay] = at(Math.max(0, t - 0.001));
    const [bx, by] = at(Math.min(1, t + 0.001));
    const length = Math.hypot(bx - ax, by - ay) || 1;
    const half = width(t) / 2;
    const dx = (-(by - ay) / length) * half;
    const dy = ((bx - ax) / length) * half;
    left.push(`${n(x + dx)} ${n(y + dy)}`);
    right.unshift(`${n(x - dx)} ${n(y - dy)}`);
  }
  return `M${left.join('L')}L${right.join('L')}Z`;
};

/** The same numbers at every run, so that a picture is only rewritten when its drawing changes. */
export const seeded = (seed: number): (() => number) => {
  let state = seed >>> 0;
  return () => {
    state = (state + 0x6d2b79f5) >>> 0;
    let mixed = Math.imul(state ^ (state >>> 15), state | 1);
    mixed ^= mixed + Math.imul(mixed ^ (mixed >>> 7), mixed | 61);
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 4294967296;
  };
};
