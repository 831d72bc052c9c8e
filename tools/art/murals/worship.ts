// A congregation that sings, and a circle that prays.
import { cloth, stuff } from './cloth.ts';
import { type Scene, shown } from './light.ts';
import { type Look, person, SKINS } from './people.ts';
import { GROUND, keyboard, lantern, ngoma } from './props.ts';
import { body, box, drum } from './solid.ts';
import { between, type V3 } from './vector.ts';

/** Painted rays of light that spread from a point behind the singers. */
const rays = (cx: number, cy: number): Scene['sky'] => {
  const [pale, warm, deep] = (['#FFEDB8', '#F2A93A', '#C4551F'] as const).map(shown) as [V3, V3, V3];
  return ([x, y, z]) => {
    const [dx, dy] = [x / -z - cx, y / -z - cy];
    const far = Math.min(1, Math.hypot(dx, dy) / 0.5);
    const ray = Math.sin(Math.atan2(dy, dx) * 13) > 0 ? 0.34 : 0;
    const t = Math.min(1, Math.max(0, far + ray * far));
    return t < 0.45 ? between(pale, warm, t / 0.45) : between(warm, deep, (t - 0.45) / 0.55);
  };
};

/** The choir's steps, from the front up. */
const steps = body(
  [0, 1, 2, 3].map((i) =>
    box([0, 0.06 + i * 0.09, -2.5 - i * 0.95], [6, 0.06 + i * 0.09, 2.4], stuff('#B5602E')),
  ),
);

const UP: Partial<Look> = { hands: 'open', mood: 'singing', head: [0, -14, 0] };
const singers: Look[] = [
  {
    at: [0, 0, 1.15],
    ...UP,
    size: 1.06,
    left: [0.56, 1.98, 0.1],
    right: [-0.56, 1.98, 0.1],
    hair: 'wrap',
    hairColor: '#F6DFAE',
    ink: '#8C2233',
    top: '#F0A52E',
    print: 'diamonds',
    skin: SKINS[1],
  },
  {
    at: [-0.86, 0.12, -0.45],
    ...UP,
    facing: 8,
    left: [0.3, 2.02, 0.1],
    right: [-0.42, 1.98, 0.1],
    wear: 'trousers',
    top: '#1D5B5E',
    bottom: '#2E1C24',
    skin: SKINS[3],
    head: [10, -18, -6],
  },
  {
    at: [0.9, 0.12, -0.45],
    ...UP,
    facing: -8,
    left: [0.48, 1.96, 0.1],
    right: [-0.2, 1.3, 0.2],
    hair: 'afro',
    top: '#8C2233',
    print: 'dots',
    ink: '#F6DFAE',
    skin: SKINS[2],
    head: [-12, -12, 8],
  },
  {
    at: [-1.85, 0.3, -1.25],
    ...UP,
    facing: 14,
    left: [0.34, 2.0, 0.1],
    hair: 'bun',
    top: '#F0DDB4',
    skin: SKINS[0],
  },
  {
    at: [0.02, 0.3, -1.25],
    ...UP,
    left: [0.4, 2.0, 0.1],
    right: [-0.4, 2.0, 0.1],
    hair: 'short',
    wear: 'trousers',
    top: '#F0DDB4',
    skin: SKINS[5],
  },
  {
    at: [1.85, 0.3, -1.25],
    ...UP,
    facing: -14,
    right: [-0.34, 2.02, 0.1],
    left: [0.4, 1.9, 0.1],
    hair: 'wrap',
    hairColor: '#1D5B5E',
    top: '#C4551F',
    print: 'waves',
    ink: '#F6DFAE',
    skin: SKINS[3],
  },
  {
    at: [-0.95, 0.48, -2.2],
    ...UP,
    left: [0.35, 2.0, 0.1],
    right: [-0.35, 2.0, 0.1],
    hair: 'afro',
    top: '#B4471F',
    skin: SKINS[2],
  },
  { at: [0.98, 0.48, -2.2], ...UP, right: [-0.3, 2.0, 0.1], hair: 'bald', top: '#1D5B5E', skin: SKINS[1] },
  {
    at: [-2.7, 0.48, -2.2],
    ...UP,
    left: [0.35, 2.0, 0.1],
    hair: 'wrap',
    hairColor: '#E3912A',
    top: '#8C2233',
    skin: SKINS[5],
  },
  { at: [2.7, 0.48, -2.2], ...UP, right: [-0.35, 2.0, 0.1], hair: 'short', top: '#E3912A', skin: SKINS[0] },
  {
    at: [0.05, 0.66, -3.15],
    ...UP,
    left: [0.35, 2.0, 0.1],
    right: [-0.35, 2.0, 0.1],
    top: '#8C2233',
    skin: SKINS[3],
  },
  { at: [-1.75, 0.66, -3.15], ...UP, right: [-0.35, 2.0, 0.1], top: '#1D5B5E', hair: 'bun', skin: SKINS[4] },
  { at: [1.75, 0.66, -3.15], ...UP, left: [0.35, 2.0, 0.1], top: '#F0DDB4', hair: 'afro', skin: SKINS[1] },
];
const drummer: Look = {
  at: [-1.24, 0, 1.0],
  facing: 26,
  lean: 12,
  wear: 'trousers',
  top: '#8C2233',
  print: 'waves',
  ink: '#E9B04A',
  hair: 'cap',
  hairColor: '#1D5B5E',
  skin: SKINS[3],
  left: [0.2, 1.3, 0.45],
  right: [-0.2, 1.03, 0.5],
  mood: 'smiling',
  head: [0, 8, 0],
};
const player: Look = {
  at: [1.3, 0, 0.85],
  facing: -28,
  lean: 10,
  top: '#1D5B5E',
  print: 'leaves',
  ink: '#E9B04A',
  hair: 'braids',
  skin: SKINS[4],
  left: [0.24, 1.02, 0.42],
  right: [-0.24, 1.02, 0.42],
  mood: 'smiling',
  head: [8, 14, 0],
};

export const singing: Scene = {
  width: 1024,
  height: 1024,
  seed: 11,
  eye: [0, 1.75, 7.4],
  target: [0, 1.42, 0],
  angle: 27,
  bodies: [
    GROUND('#B5602E'),
    steps,
    ...[...singers, drummer, player].flatMap(person),
    ngoma([-0.98, 0, 1.52], 1.2, '#C4551F', '#F6DFAE'),
    ngoma([-1.5, 0, 1.7], 1.0, '#1D5B5E', '#E9B04A'),
    keyboard([1.08, 0.06, 1.37], -28),
  ],
  lamps: [
    { towards: [-0.55, 0.75, 0.75], color: '#FFDDA6', power: 2, edge: 7 },
    { at: [0, 4.2, -3.4], color: '#FFC869', power: 26, edge: 3 },
  ],
  above: '#5E6A6C',
  below: '#8A4626',
  sky: rays(0, 0.06),
};

const circle: Partial<Look>[] = [
  { top: '#E3912A', print: 'diamonds', ink: '#7C1F2B', hair: 'wrap', hairColor: '#7C1F2B' },
  { top: '#1D5B5E', wear: 'trousers', bottom: '#2E1C24' },
  { top: '#F0DDB4', hair: 'bun' },
  { top: '#8C2233', wear: 'trousers', bottom: '#3A2320', hair: 'bald', beard: true },
  { top: '#C4551F', print: 'dots', ink: '#F6DFAE', hair: 'afro' },
  { top: '#F0DDB4', wear: 'trousers', bottom: '#5A2E1E', hair: 'short' },
  { top: '#1D5B5E', print: 'leaves', ink: '#E9B04A', hair: 'wrap', hairColor: '#E3912A' },
  { top: '#B4471F', wear: 'trousers', bottom: '#2E1C24', hair: 'short' },
  { top: '#7C1F2B', print: 'waves', ink: '#E9B04A', hair: 'braids' },
];
const RADIUS = 1.12;
const mat = body([drum([0, 0, 0], 1.85, 1.85, 0.02, cloth('#D9A050', 'diamonds', '#8C2233', 0.42))]);
const stool = body([drum([0, 0, 0], 0.2, 0.24, 0.5, stuff('#8F4A24'))]);
const inCircle = (look: Partial<Look>, i: number): Look => {
  const angle = ((i + 0.5) / circle.length) * 360;
  const radians = (angle * Math.PI) / 180;
  return {
    skin: SKINS[(i * 2 + 1) % SKINS.length],
    ...look,
    at: [RADIUS * Math.sin(radians), 0, RADIUS * Math.cos(radians)],
    facing: angle + 180,
    lean: 13,
    head: [0, 26, 0],
    left: [0.7, 1.46, 0.07],
    right: [-0.7, 1.46, 0.07],
  };
};

export const praying: Scene = {
  width: 1024,
  height: 674,
  seed: 15,
  eye: [0, 2.6, 4.9],
  target: [0, 0.98, 0],
  angle: 25,
  bodies: [GROUND('#A85F2C'), mat, ...circle.map(inCircle).flatMap(person), stool, lantern([0, 0.5, 0], 1)],
  lamps: [
    { at: [0, 0.95, 0.1], color: '#FFC870', power: 4, edge: 5 },
    { at: [-1.2, 4.2, 1.2], color: '#FFDDA6', power: 24, edge: 3 },
    { at: [0.4, 3.2, -3.2], color: '#F2A24A', power: 13, edge: 3 },
  ],
  above: '#4A6468',
  below: '#7A3A20',
  sky: () => shown('#3A1620'),
  glows: [{ at: [0, 0.72, 0], color: '#FFB84F', power: 0.5, size: 0.22 }],
};
