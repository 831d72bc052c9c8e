// The start animation lets the name rise piece by piece. The pieces are fixed rectangles that hold no
// whole letters, so the lettering is drawn once and every pixel goes to exactly one of them.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { emblemDefs, heart, ring } from './emblem.ts';
import { n, type Point, page, sweep } from './svg.ts';

const WIDTH = 1090;
const HEIGHT = 1080;
const MIDDLE = 540.5;
const RING_CENTRE = `translate(${MIDDLE} 249)`;

const CREAM = '#FFF4E0';
const GOLD = '#F9B233';

type Box = readonly [x: number, y: number, width: number, height: number];

const HALVO: Box[] = [
  [108, 441, 221, 244],
  [312, 439, 198, 242],
  [504, 504, 127, 176],
  [623, 501, 85, 179],
  [630, 450, 63, 61],
  [702, 501, 150, 181],
  [835, 458, 130, 225],
];
const ORVANE: Box[] = [
  [15, 620, 84, 248],
  [101, 675, 303, 195],
  [396, 672, 219, 269],
  [597, 674, 199, 197],
  [773, 675, 198, 198],
  [941, 635, 136, 237],
];
const FELLOWSHIP: Box[] = [
  [152, 904, 89, 127],
  [222, 936, 103, 97],
  [310, 900, 54, 131],
  [354, 900, 53, 131],
  [397, 933, 112, 100],
  [486, 938, 161, 96],
  [631, 935, 84, 98],
  [700, 901, 106, 130],
  [799, 935, 49, 96],
  [803, 906, 37, 38],
  [837, 934, 126, 130],
];
const DOTS: Box[] = [
  [86, 952, 52, 49],
  [955, 952, 53, 49],
];

const fonts = fileURLToPath(new URL('../../node_modules/@expo-google-fonts', import.meta.url));
const face = (family: string, file: string): string =>
  `@font-face{font-family:${family};src:url(data:font/ttf;base64,${readFileSync(join(fonts, file)).toString('base64')})}`;
const style = () =>
  `<style>${face('capitals', 'cinzel/600SemiBold/Cinzel_600SemiBold.ttf')}${face('hand', 'literata/500Medium_Italic/Literata_500Medium_Italic.ttf')}text{white-space:pre}</style>`;

/** Letters set one by one: `[letter, x]`, x being the left end of its advance. */
type Line = readonly (readonly [letter: string, x: number])[];
const set = (line: Line, family: string, size: number, baseline: number, color: string): string[] =>
  line.map(
    ([letter, x]) =>
      `<text x="${n(x)}" y="${baseline}" font-family="${family}" font-size="${size}" fill="${color}">${letter}</text>`,
  );

/** Half a laurel wreath beside the second word; the right one is its mirror picture. */
const sprig = (mirror: boolean): string => {
  const stem = (t: number): Point => [93 - 52 * Math.sin(0.35 + t * 2.3), 864 - 212 * t];
  const leaf = 'M0 0C8-13 26-15 42 0C26 9 10 9 0 0Z';
  let leaves = '';
  for (let i = 0; i <= 7; i++) {
    const t = 0.1 + i * 0.115;
    const [x, y] = stem(t);
    const [ax, ay] = stem(t + 0.05);
    const along = (Math.atan2(ay - y, ax - x) * 180) / Math.PI;
    const size = 0.9 - i * 0.05;
    for (const side of [-1, 1]) {
      leaves += `<path transform="translate(${n(x)} ${n(y)}) rotate(${n(along + side * 40)}) scale(${n(size)} ${n(-side * size)})" d="${leaf}"/>`;
    }
  }
  const [x, y] = stem(0.96);
  leaves += `<path transform="translate(${n(x)} ${n(y)}) rotate(-70) scale(.55)" d="${leaf}"/>`;
  const place = mirror ? ` transform="translate(${2 * MIDDLE} 0) scale(-1 1)"` : '';
  return `<g fill="${GOLD}"${place}><path d="${sweep(stem, (t) => 5 - 3 * t)}"/>${leaves}</g>`;
};

const halvo = set(
  [
    ['H', 108.5],
    ['A', 303.6],
    ['L', 477],
    ['V', 613.5],
    ['O', 781.6],
  ],
  'capitals',
  222,
  668,
  CREAM,
);
const orvane = [
  sprig(false),
  ...set(
    [
      ['O', 97.7],
      ['R', 259.6],
      ['V', 406.8],
      ['A', 549.7],
      ['N', 696.4],
      ['E', 860.5],
    ],
    'capitals',
    188,
    856,
    CREAM,
  ),
  sprig(true),
];
const dot = (x: number, y: number, radius: number): string =>
  `<circle cx="${x}" cy="${y}" r="${radius}" fill="${GOLD}"/>`;
const fellowship = [
  ...set(
    [
      ['F', 148],
      ['e', 244],
      ['l', 326],
      ['l', 373],
      ['o', 417],
      ['w', 507],
      ['s', 626],
      ['h', 703],
      ['ı', 799],
      ['p', 851],
    ],
    'hand',
    136,
    1022,
    GOLD,
  ),
  dot(822, 927, 10.5),
];

interface Group {
  files: readonly string[];
  boxes: readonly Box[];
  shapes: readonly string[];
}
const numbered = (name: string, boxes: readonly Box[], first = 0): string[] =>
  boxes.map((_, i) => `assets/intro/${name}${i + first}.png`);

const groups: readonly Group[] = [
  {
    files: ['assets/intro/ring.png'],
    boxes: [[313, 13, 455, 466]],
    shapes: [`<g transform="${RING_CENTRE}">${ring()}</g>`],
  },
  {
    files: ['assets/intro/heart.png'],
    boxes: [[395, 104, 304, 319]],
    shapes: [`<g transform="${RING_CENTRE} scale(.92)">${heart()}</g>`],
  },
  { files: numbered('halvo', HALVO), boxes: HALVO, shapes: halvo },
  { files: numbered('orvane', ORVANE), boxes: ORVANE, shapes: orvane },
  { files: numbered('fellow', FELLOWSHIP), boxes: FELLOWSHIP, shapes: fellowship },
  { files: numbered('dot', DOTS, 1), boxes: DOTS, shapes: [dot(105.5, 976.5, 10), dot(975.5, 976.5, 10)] },
];

const drawing = (body: string): string => page(WIDTH, HEIGHT, `<defs>${style()}${emblemDefs}</defs>${body}`);

/** The whole lettering, which the pieces have to show again. */
const whole = (): string => drawing(groups.flatMap((group) => group.shapes).join(''));

/**
 * Runs in the page. Gives each box's picture; fails when a shape leaves the boxes.
 * A shape that no box holds whole is parted where its boxes overlap, in the column with the least ink.
 */
const cut = async ({ all, single, boxes }: { all: string; single: string[]; boxes: readonly Box[] }) => {
  const read = async (svg: string): Promise<ImageData> => {
    const image = new Image();
    image.src = `data:image/svg+xml,${encodeURIComponent(svg)}`;
    await image.decode();
    const canvas = new OffscreenCanvas(image.width, image.height);
    const context = canvas.getContext('2d')!;
    context.drawImage(image, 0, 0);
    return context.getImageData(0, 0, image.width, image.height);
  };
  const source = await read(all);
  const pieces = boxes.map(([, , width, height]) => new ImageData(width, height));
  const give = (box: number, x: number, y: number) => {
    const from = (y * source.width + x) * 4;
    const [left, top, width] = boxes[box]!;
    pieces[box]!.data.set(source.data.subarray(from, from + 4), ((y - top) * width + x - left) * 4);
  };
  // Drawn at a fraction of their size, two edges that only touch would let the ground shine through.
  const shared = 3;

  for (const svg of single) {
    const shape = await read(svg);
    const ink = new Array<number>(shape.width).fill(0);
    const inked: [x: number, y: number, alpha: number][] = [];
    for (let i = 0; i < shape.width * shape.height; i++) {
      const alpha = shape.data[i * 4 + 3]!;
      if (!alpha) continue;
      const x = i % shape.width;
      inked.push([x, (i - x) / shape.width, alpha]);
      ink[x]! += alpha;
    }
    const holds = ([left, top, width, height]: Box, x: number, y: number) =>
      x >= left && x < left + width && y >= top && y < top + height;
    const home = boxes.findIndex((box) => inked.every(([x, y]) => holds(box, x, y)));
    const leastInk = (from: number, to: number): number => {
      let best = from;
      for (let x = from; x < to; x++) if (ink[x]! < ink[best]!) best = x;
      return best;
    };
    for (const [x, y, alpha] of inked) {
      if (home >= 0) {
        give(home, x, y);
        continue;
      }
      const holders = boxes.flatMap((box, i) => (holds(box, x, y) ? [i] : []));
      holders.sort((a, b) => boxes[a]![0] - boxes[b]![0]);
      const first = holders[0];
      const second = holders[1];
      if (first === undefined) throw new Error(`The lettering leaves its boxes at ${x}, ${y}.`);
      if (second === undefined) {
        give(first, x, y);
        continue;
      }
      const end = boxes[first]![0] + boxes[first]![2];
      const nested = boxes[second]![0] + boxes[second]![2] <= end;
      const border = nested ? end : leastInk(boxes[second]![0], end);
      const margin = alpha === 255 && !nested ? shared : 0;
      if (x < border + margin) give(first, x, y);
      if (x >= border - margin) give(second, x, y);
    }
  }
  return pieces.map((piece) => {
    const canvas = document.createElement('canvas');
    canvas.width = piece.width;
    canvas.height = piece.height;
    canvas.getContext('2d')!.putImageData(piece, 0, 0);
    return canvas.toDataURL().split(',')[1]!;
  });
};

/** Runs in the page. The largest difference of any pixel between the whole and the pieces laid together. */
const compare = async ({ all, pieces }: { all: string; pieces: { png: string; box: Box }[] }) => {
  const canvas = new OffscreenCanvas(1090, 1080);
  const context = canvas.getContext('2d')!;
  const lay = async (source: string, x: number, y: number) => {
    const image = new Image();
    image.src = source;
    await image.decode();
    context.drawImage(image, x, y);
  };
  const read = () => context.getImageData(0, 0, canvas.width, canvas.height).data;
  const ground = () => {
    context.fillStyle = '#2C072F';
    context.fillRect(0, 0, canvas.width, canvas.height);
  };
  ground();
  await lay(`data:image/svg+xml,${encodeURIComponent(all)}`, 0, 0);
  const expected = read();
  ground();
  for (const { png, box } of pieces) await lay(`data:image/png;base64,${png}`, box[0], box[1]);
  return read().reduce((most, value, i) => Math.max(most, Math.abs(value - expected[i]!)), 0);
};

/** Cuts the lettering into its files and checks that together they show the whole again. */
export const cutIntro = async (
  tab: Page,
  shrink: (png: Buffer) => Buffer,
): Promise<{ file: string; bytes: Buffer }[]> => {
  // The script runner marks functions with a helper that the page doesn't have.
  await tab.evaluate('globalThis.__name = (named) => named');
  const made: { file: string; bytes: Buffer; box: Box }[] = [];
  for (const { files, boxes, shapes } of groups) {
    const pictures = await tab.evaluate(cut, {
      all: drawing(shapes.join('')),
      single: shapes.map(drawing),
      boxes,
    });
    pictures.forEach((png, i) => {
      made.push({ file: files[i]!, bytes: shrink(Buffer.from(png, 'base64')), box: boxes[i]! });
    });
  }
  const pieces = made.map(({ bytes, box }) => ({ png: bytes.toString('base64'), box }));
  const difference = await tab.evaluate(compare, { all: whole(), pieces });
  if (difference > 24)
    throw new Error(`The intro's pieces don't add up to the whole (off by ${difference}).`);
  return made;
};
