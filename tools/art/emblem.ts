import { blur, linear, n, type Picture, type Point, page, radial, sweep } from './svg.ts';

/** The emblem is drawn round (0, 0); the ring reaches this far out. */
export const RADIUS = 227;

export const NIGHT = '#12021A';

const turn = (degrees: number, radius: number): Point => {
  const angle = (degrees * Math.PI) / 180;
  return [radius * Math.sin(angle), -radius * Math.cos(angle)];
};

/** One brush stroke that goes once round and passes its own beginning. `weight` is its full width. */
const ringPath = (weight = 30): string =>
  sweep(
    (t) => turn(24 + 352 * t, RADIUS - 22 + 12 * t - weight / 2 + 10),
    (t) => 2 + (weight - 2) * Math.sin(Math.PI * t) ** 0.5,
    160,
  );

// Leaning a little to the left, as written by hand.
const lean = (points: readonly (readonly Point[])[]): string =>
  points
    .map((curve, i) => (i ? 'C' : 'M') + curve.map(([x, y]) => `${n(x - 0.045 * y)} ${n(y)}`).join(' '))
    .join('');

const LEFT_LOBE: readonly (readonly Point[])[] = [
  [[0, 172]],
  [
    [-64, 84],
    [-150, 6],
    [-150, -74],
  ],
  [
    [-150, -113],
    [-130, -145],
    [-90, -145],
  ],
  [
    [-58, -145],
    [-22, -128],
    [0, -84],
  ],
];
const RIGHT_LOBE: readonly (readonly Point[])[] = [
  [[0, -84]],
  [
    [22, -128],
    [58, -145],
    [90, -145],
  ],
  [
    [130, -145],
    [150, -113],
    [150, -74],
  ],
  [
    [150, 6],
    [64, 84],
    [0, 172],
  ],
];

const heartPath = `${lean(LEFT_LOBE)}${lean(RIGHT_LOBE).replace('M', 'L')}Z`;
/** The near leaf of the heart: its left lobe, whose edge runs on over the middle down to the tip. */
const leafPath = `${lean(LEFT_LOBE)}C38 -14 68 66 -7.74 172Z`;
const foldPath = 'M3.78 -84C38 -14 68 66 -7.74 172';

export const emblemDefs =
  linear(
    'gold',
    [
      [0, '#FFE6AE'],
      [0.42, '#F9B233'],
      [1, '#E8800C'],
    ],
    [0, 0, 1, 1],
  ) +
  linear('leaf', [
    [0, '#FFFDF8'],
    [1, '#FFE3B8'],
  ]) +
  linear('far', [
    [0, '#FFCB69'],
    [1, '#EE8710'],
  ]) +
  radial(
    'night',
    [
      [0, '#6E1C78'],
      [0.5, '#3A0A3E'],
      [1, '#16031F'],
    ],
    [0.5, 0.34, 0.74],
  ) +
  radial('glow', [
    [0, '#FFC766', 0.5],
    [0.55, '#F28C0F', 0.14],
    [1, '#F28C0F', 0],
  ]) +
  blur('soft', 9);

export const ring = (weight?: number): string =>
  `<path d="${ringPath(weight)}" transform="translate(4 0)" fill="url(#gold)"/>`;

export const heart = (): string =>
  `<path d="${heartPath}" fill="url(#far)"/>` +
  `<clipPath id="inside"><path d="${heartPath}"/></clipPath>` +
  `<g clip-path="url(#inside)"><path d="${foldPath}" transform="translate(9 3)" fill="none" stroke="#8A3A00" stroke-opacity=".5" stroke-width="16" filter="url(#soft)"/></g>` +
  `<path d="${leafPath}" fill="url(#leaf)"/>`;

/** The heart for places that take one colour only: the far leaf is thinner, not darker. */
export const flatHeart = (color: string, far = color): string =>
  `<g transform="scale(.92)" fill="${color}"><path d="${heartPath}" fill="${far}" fill-opacity=".72"/><path d="${leafPath}"/></g>`;

const flat = (weight: number): string =>
  `<path d="${ringPath(weight)}" transform="translate(4 0)" fill="#fff"/>${flatHeart('#fff')}`;

const centred = (size: number, radius: number, body: string): string => {
  const half = (RADIUS * size) / (2 * radius);
  return page(size, size, `<defs>${emblemDefs}</defs>${body}`, [-half, -half, 2 * half, 2 * half]);
};

const disc = `<circle r="${RADIUS + 4}" fill="url(#night)"/>`;
const light = `<circle r="${RADIUS - 20}" fill="url(#glow)"/>`;
const whole = (weight?: number): string => `${light}${ring(weight)}<g transform="scale(.92)">${heart()}</g>`;
const background = `<rect x="-900" y="-900" width="1800" height="1800" fill="url(#night)"/>`;

export const pictures: Picture[] = [
  { file: 'assets/emblem.png', width: 552, height: 552, svg: () => centred(552, 271, disc + whole()) },
  { file: 'assets/logo.png', width: 240, height: 240, svg: () => centred(240, 118, disc + whole(34)) },
  { file: 'assets/favicon.png', width: 96, height: 96, svg: () => centred(96, 47, disc + whole(42)) },
  {
    file: 'assets/icon.png',
    width: 1024,
    height: 1024,
    svg: () => centred(1024, 366, background + whole(34)),
  },
  // For the browser build on a home screen.
  { file: 'public/icon.png', width: 192, height: 192, svg: () => centred(192, 69, background + whole(34)) },
  // Phones cut the adaptive layers to a shape of their own; only the middle 61 % is always seen.
  {
    file: 'assets/adaptive-foreground.png',
    width: 1024,
    height: 1024,
    svg: () => centred(1024, 290, whole(34)),
  },
  {
    file: 'assets/adaptive-background.png',
    width: 432,
    height: 432,
    svg: () => centred(432, 122, background),
  },
  {
    file: 'assets/adaptive-monochrome.png',
    width: 1024,
    height: 1024,
    svg: () => centred(1024, 290, flat(36)),
  },
  { file: 'assets/splash.png', width: 768, height: 768, svg: () => centred(768, 360, whole()) },
  { file: 'assets/notification.png', width: 96, height: 96, svg: () => centred(96, 44, flat(46)) },
];
