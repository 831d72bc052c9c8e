// People for the scenes, drawn from joints: (0, 0) is the ground between the feet, 180 units are a
// grown person's height, y goes down.
import { n, type Point } from './svg.ts';

export interface Person {
  /** Where the hands are; the elbows follow. */
  left?: Point;
  right?: Point;
  /** Elbow turned the other way. */
  bendLeft?: boolean;
  bendRight?: boolean;
  feet?: readonly [Point, Point];
  hips?: Point;
  chest?: Point;
  /** Tilt of the head in degrees; a face seen from the side looks left or right. */
  tilt?: number;
  look?: 'left' | 'right' | 'away';
  hands?: 'open' | 'closed';
  hair?: 'short' | 'bald' | 'round' | 'bun' | 'wrap' | 'braids' | 'cap';
  wear?: 'trousers' | 'shorts' | 'dress' | 'robe' | 'skirt';
  /** How wide the hem of a dress or robe is, and how far it blows to one side. */
  hem?: number;
  sway?: number;
  skin?: string;
  top?: string;
  bottom?: string;
  hairColor?: string;
  broad?: number;
  /** 1 for grown people, more for children. */
  headSize?: number;
  /** A quiet face with closed eyes, or one that sings or laughs. */
  face?: 'quiet' | 'singing' | 'smiling';
}

const shape = (d: string, fill: string): string => `<path d="${d}" fill="${fill}"/>`;

/** A limb: two circles joined by their outer tangents. */
export const limb = ([ax, ay]: Point, [bx, by]: Point, ra: number, rb: number): string => {
  const along = Math.atan2(by - ay, bx - ax);
  const length = Math.hypot(bx - ax, by - ay) || 1;
  const open = Math.acos(Math.max(-1, Math.min(1, (ra - rb) / length)));
  const on = (x: number, y: number, r: number, angle: number) =>
    `${n(x + r * Math.cos(angle))} ${n(y + r * Math.sin(angle))}`;
  return (
    `M${on(ax, ay, ra, along + open)}A${n(ra)} ${n(ra)} 0 1 1 ${on(ax, ay, ra, along - open)}` +
    `L${on(bx, by, rb, along - open)}A${n(rb)} ${n(rb)} 0 0 1 ${on(bx, by, rb, along + open)}Z`
  );
};

/** A limb of several bones whose joints bend softly; `radii` has one entry for each point. */
const tube = (points: readonly Point[], radii: readonly number[]): string => {
  let line = points.map(([x, y], i) => [x, y, radii[i]!] as const);
  for (let round = 0; round < 3; round++) {
    const cut: (readonly [number, number, number])[] = [line[0]!];
    for (let i = 0; i < line.length - 1; i++) {
      const a = line[i]!;
      const b = line[i + 1]!;
      const between = (t: number) =>
        [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t] as const;
      if (i > 0) cut.push(between(0.22));
      if (i < line.length - 2) cut.push(between(0.78));
    }
    cut.push(line.at(-1)!);
    line = cut;
  }
  return line
    .slice(1)
    .map((to, i) => limb([line[i]![0], line[i]![1]], [to[0], to[1]], line[i]![2], to[2]))
    .join('');
};

/** Knee and ankle, or elbow and wrist, on the way to a target; one out of reach is approached. */
const joint = (from: Point, to: Point, first: number, second: number, side: number): [Point, Point] => {
  const away = Math.hypot(to[0] - from[0], to[1] - from[1]) || 1;
  const reach = Math.min(away, (first + second) * 0.995);
  const angle = Math.atan2(to[1] - from[1], to[0] - from[0]);
  const inner = Math.acos(
    Math.max(-1, Math.min(1, (first ** 2 + reach ** 2 - second ** 2) / (2 * first * reach))),
  );
  return [
    [from[0] + first * Math.cos(angle + side * inner), from[1] + first * Math.sin(angle + side * inner)],
    [from[0] + reach * Math.cos(angle), from[1] + reach * Math.sin(angle)],
  ];
};

const hand = (elbow: Point, wrist: Point, open: boolean, thumb: number, skin: string): string => {
  const turn = (Math.atan2(wrist[1] - elbow[1], wrist[0] - elbow[0]) * 180) / Math.PI;
  const fingers = open
    ? [-17, -6, 5, 16]
        .map((angle, i) => {
          const radians = (angle * Math.PI) / 180;
          const length = [13.5, 15.5, 15, 12.5][i]!;
          return limb([6, angle * 0.14], [length * Math.cos(radians), length * Math.sin(radians)], 1.5, 1.1);
        })
        .join('') + limb([3, thumb * 2], [8, thumb * 7], 1.7, 1.2)
    : limb([5, 0], [10, thumb], 3.2, 2.4);
  return `<g transform="translate(${n(wrist[0])} ${n(wrist[1])}) rotate(${n(turn)})">${shape(limb([0, 0], [5.5, 0], 2.8, 3.7) + fingers, skin)}</g>`;
};

const lines = (d: string): string =>
  `<path d="${d}" fill="none" stroke="#1E0B0B" stroke-opacity=".7" stroke-linecap="round"/>`;
const CLOSED_EYES = 'M-6-.6Q-4 1-2-.6M2-.6Q4 1 6-.6';
const FACES = {
  quiet: lines(`${CLOSED_EYES}M-2.4 6Q0 7 2.4 6`),
  singing: `${lines(CLOSED_EYES)}<ellipse cy="6.6" rx="1.9" ry="2.3" fill="#3A0F12"/>`,
  smiling: `${lines('M-6-3.6Q-4-4.8-2-3.6M2-3.6Q4-4.8 6-3.6M-3.6 5.6Q0 9 3.6 5.6')}<g fill="#1E0B0B"><circle cx="-4" r="1"/><circle cx="4" r="1"/></g>`,
};

const head = (person: Person, skin: string, hairColor: string): string => {
  const { look, hair = 'short' } = person;
  const side = look === 'left' || look === 'right';
  const front = look === 'away' && hair !== 'bald' ? hairColor : skin;
  const face = side
    ? shape(
        'M-6 16C-6.6 9-11 5-11.5-2C-12-10-6-13.5 0-13.5C6-13.5 9.5-10 9.8-5C10-3.5 10.2-2.5 11-1L12.8 2.4C13 3.3 12 3.7 11.1 3.8L11.3 5.3L10.7 6.3L11 7.6C11 9.6 10.4 12.1 8 12.4C5 12.8 2.6 11.8 1.4 11C.6 13 1 15 1.6 18H-6Z',
        skin,
      )
    : shape('M-9.4-3C-9.4-9.5-5.6-13 0-13S9.4-9.5 9.4-3C9.4 4.5 5.4 12.4 0 12.4S-9.4 4.5-9.4-3Z', front);
  const crown = {
    bald: '',
    short: 'M-10-2C-11-10-6-14.6 0-14.6S11-10 10-2C8-7 5-8.6 0-8.6S-8-7-10-2Z',
    round: 'M-9.4 3C-18 2-18-21 0-21S18 2 9.4 3C9-5 7-8.5 0-8.5S-9-5-9.4 3Z',
    bun: 'M-10.4 0C-12-10-6-14.8 0-14.8S12-10 10.4 0C8-7 5-9 0-9S-8-7-10.4 0ZM-6.5-18.5A6.5 6 0 1 1 6.5-18.5A6.5 6 0 1 1-6.5-18.5Z',
    wrap: 'M-9.8 0C-15-8-15-23-2-25C12-27 18-12 9.8 0C8-6 5-8.4 0-8.4S-8-6-9.8 0Z',
    braids:
      'M-10.6-2C-11.6-10-6-14.8 0-14.8S11.6-10 10.6-2C12.5 6 13 13 12 20C9 22 5 20 5.4 14C9 8 9 2 7.6-6C4-9.4-4-9.4-7.6-6C-9 2-9 8-5.4 14C-5 20-9 22-12 20C-13 13-12.5 6-10.6-2Z',
    cap: 'M-10.5-4C-11-9-10-15-8-18C-4-20 4-20 8-18C10-15 11-9 10.5-4C6-7-6-7-10.5-4Z',
  }[hair];
  const marks = person.face && !look ? FACES[person.face] : '';
  const mirrored = look === 'left' ? ' scale(-1 1)' : '';
  return `<g transform="rotate(${person.tilt ?? 0})${mirrored}">${face}${marks}${crown && shape(crown, hairColor)}</g>`;
};

export const person = (look: Person = {}): string => {
  const {
    skin = '#1A0A1C',
    top = skin,
    bottom = top,
    hairColor = skin,
    wear = 'trousers',
    hips = [0, -94],
    chest = [hips[0], -143],
    feet = [
      [-10, -3],
      [10, -3],
    ],
    broad = wear === 'trousers' || wear === 'shorts' ? 19 : 16.5,
    hands = 'closed',
    hem = wear === 'robe' ? 25 : 30,
    sway = 0,
    headSize = 1,
  } = look;
  const [cx, cy] = chest;
  const [hx, hy] = hips;
  const narrow = broad * 0.68;
  const sides = [-1, 1] as const;

  const legs = sides
    .map((side, i) => {
      const hip: Point = [hx + side * 7.5, hy];
      const [knee, ankle] = joint(hip, feet[i]!, 46, 45, feet[i]![0] > hx + 14 ? -1 : 1);
      const color = wear === 'trousers' ? bottom : skin;
      const foot = limb([ankle[0], ankle[1]], [ankle[0] + side * 6, ankle[1] + 1.4], 3.2, 2);
      const thigh: Point = [hip[0] + (knee[0] - hip[0]) * 0.72, hip[1] + (knee[1] - hip[1]) * 0.72];
      const shorts = wear === 'shorts' ? shape(limb(hip, thigh, 9.8, 9.4), bottom) : '';
      return shape(tube([hip, knee, ankle], [9.4, 6.4, 4]), color) + shorts + shape(foot, hairColor);
    })
    .join('');

  const wide = narrow + (wear === 'trousers' || wear === 'shorts' ? 3.4 : 5.6);
  const outline = (side: number): string[] => [
    `${n(cx + side * 9)} ${n(cy - 3)} ${n(cx + side * broad)} ${n(cy - 4)} ${n(cx + side * broad)} ${n(cy + 8)}`,
    `${n(cx + side * (broad - 1))} ${n(cy + 20)} ${n(hx + side * narrow)} ${n(hy - 36)} ${n(hx + side * narrow)} ${n(hy - 24)}`,
    `${n(hx + side * narrow)} ${n(hy - 14)} ${n(hx + side * wide)} ${n(hy - 10)} ${n(hx + side * wide)} ${n(hy + 4)}`,
  ];
  const half = (side: number) =>
    `M${n(cx)} ${n(cy - 10)}L${n(cx + side * 4.6)} ${n(cy - 10)}C${outline(side).join('C')}L${n(hx)} ${n(hy + 8)}Z`;
  const body = shape(half(-1) + half(1), top);

  const length = { trousers: 0, shorts: 0, skirt: -42, dress: -14, robe: -6 }[wear];
  const waist = wear === 'robe' ? broad - 1 : narrow + 0.4;
  const from = wear === 'robe' ? cy + 12 : hy - 25;
  const skirt =
    wear === 'trousers' || wear === 'shorts'
      ? ''
      : shape(
          `M${n(hx - waist)} ${n(from)}C${n(hx - waist - 5)} ${n(hy - 4)} ${n(hx - hem + sway * 0.3)} ${n(hy + 45)} ${n(hx - hem + sway)} ${length}` +
            `Q${n(hx + sway)} ${length + 7} ${n(hx + hem + sway)} ${length}` +
            `C${n(hx + hem + sway * 0.3)} ${n(hy + 45)} ${n(hx + waist + 5)} ${n(hy - 4)} ${n(hx + waist)} ${n(from)}Z`,
          bottom,
        );

  const arms = sides
    .map((side) => {
      const shoulder: Point = [cx + side * (broad - 5.8), cy + 4];
      const rest: Point = [cx + side * (broad + 3), cy + 58];
      const target = (side < 0 ? look.left : look.right) ?? rest;
      const turned = side < 0 ? look.bendLeft : look.bendRight;
      // Elbows hang down and out.
      const ways = [1, -1].map((way) => joint(shoulder, target, 29, 26, way));
      ways.sort(([a], [b]) => b[1] - a[1] + side * 0.7 * (b[0] - a[0]));
      const [elbow, wrist] = ways[turned ? 1 : 0]!;
      const wrists = wear === 'robe' ? 6.5 : 3;
      return (
        hand(elbow, wrist, hands === 'open', side, skin) +
        shape(tube([shoulder, elbow, wrist], [6.4, 4.8, wrists]), top)
      );
    })
    .join('');

  const neck = shape(limb([cx, cy - 2], [cx, cy - 14], 5.4, 4.6), skin);
  const face = `<g transform="translate(${n(cx)} ${n(cy - 12 - 12.5 * headSize)}) scale(${headSize})">${head(look, skin, hairColor)}</g>`;
  return `${legs}${neck}${body}${skirt}${arms}${face}`;
};

/** Puts a drawing at a place; `size` 1 leaves it as it is, below 0 also mirrors it. */
export const put = (x: number, y: number, size: number, drawing: string): string =>
  `<g transform="translate(${n(x)} ${n(y)}) scale(${n(size)} ${n(Math.abs(size))})">${drawing}</g>`;
