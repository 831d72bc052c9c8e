// A baptism at sunrise and a meal in the yard.
import { seeded } from '../svg.ts';
import { cloth, stuff } from './cloth.ts';
import { type Scene, shown } from './light.ts';
import { type Look, person, SKINS } from './people.ts';
import { bowl, GROUND, house, skyOf, tree } from './props.ts';
import { type Body, ball, body, bone, box, drum } from './solid.ts';
import { between, type V3 } from './vector.ts';

const DAWN = skyOf([
  [-1, '#F2A24A'],
  [0, '#FFD98A'],
  [0.045, '#FBB54C'],
  [0.085, '#EE8634'],
  [0.125, '#C9562F'],
  [0.17, '#7C3A4A'],
  [0.26, '#2F5058'],
  [1, '#1D4A55'],
]);
const SUN: V3 = [0.1, 0.075, -1];
/** The sun over far hills; clouds lie in bars across it. */
const sunrise = (way: V3): V3 => {
  const [x, y] = [way[0] / -way[2], way[1] / -way[2]];
  const ridge = 0.035 + 0.018 * Math.sin(x * 9 + 1) + 0.012 * Math.sin(x * 21);
  if (way[2] < 0 && y > 0 && y < ridge) return shown('#7A3A3E');
  const off = Math.hypot(x - SUN[0], y - SUN[1]);
  if (off < 0.052) return [3, 1.9, 0.75];
  const bar = Math.sin(y * 62 + Math.sin(x * 5) * 1.6) > 0.55 && y > 0.1 ? 0.4 : 0;
  const color = between(DAWN(way), shown('#FFC98A'), bar);
  return between(color, [2.2, 1.5, 0.6], Math.exp(-off / 0.085) * 0.7);
};

const DEEP = -0.78;
const baptised: Look[] = [
  {
    at: [-0.52, DEEP, 0.1],
    facing: 24,
    wear: 'robe',
    top: '#7C1F2B',
    skin: SKINS[0],
    size: 1.1,
    right: [-0.46, 1.94, 0.12],
    left: [0.34, 1.22, 0.36],
    hands: 'open',
    head: [12, -4, 0],
    mood: 'singing',
  },
  {
    at: [0.14, DEEP - 0.06, 0.34],
    facing: -62,
    lean: -34,
    top: '#FFF3DA',
    wear: 'robe',
    skin: SKINS[0],
    hair: 'short',
    left: [-0.06, 1.2, 0.06],
    right: [0.06, 1.24, 0.06],
    head: [0, -8, 0],
  },
  {
    at: [0.86, DEEP, 0.0],
    facing: -42,
    wear: 'robe',
    top: '#1D5B5E',
    skin: SKINS[4],
    hair: 'wrap',
    hairColor: '#E3912A',
    right: [-0.4, 1.2, 0.34],
    left: [0.0, 1.2, 0.42],
    head: [0, 14, 0],
    mood: 'smiling',
  },
];
const ashore: Look[] = [
  {
    at: [-3.25, 0.05, -6],
    facing: 40,
    hands: 'open',
    left: [0.4, 2, 0.1],
    right: [-0.4, 2, 0.1],
    top: '#E3912A',
    hair: 'wrap',
    hairColor: '#1D5B5E',
  },
  { at: [-2.78, 0.05, -6.2], facing: 40, wear: 'trousers', top: '#F0DDB4', bottom: '#3A2320' },
  { at: [-2.3, 0.04, -5.9], facing: 40, hands: 'open', right: [-0.4, 2, 0.1], top: '#8C2233', hair: 'afro' },
  { at: [-1.92, 0.02, -6], facing: 30, size: 0.65, headSize: 1.35, top: '#1D5B5E' },
];
const reeds = (x: number, seed: number) => {
  const chance = seeded(seed);
  return body(
    Array.from({ length: 13 }, () => {
      const [a, z] = [x + (chance() - 0.5) * 1.0, 2.1 + chance() * 0.5];
      const tall = 0.5 + chance() * 0.75;
      return bone(
        [a, -0.1, z],
        [a + (chance() - 0.5) * 0.5, tall, z],
        0.02,
        0.012,
        stuff(chance() > 0.5 ? '#3F5A3A' : '#274A44'),
      );
    }),
  );
};

export const baptism: Scene = {
  width: 1024,
  height: 768,
  seed: 13,
  eye: [0, 1.2, 6.2],
  target: [0.02, 0.7, 0],
  angle: 25,
  bodies: [
    body([box([0, -0.1, 0], [300, 0.1, 300], stuff('#1D5B5E', { water: 0.75 }))]),
    body([ball([-4.2, -0.1, -6.4], [3.4, 0.2, 1.5], stuff('#A0622E'))]),
    tree([-4.1, 0, -7.2], 1.15, '#3E5A35', 5),
    ...[...baptised, ...ashore].flatMap((look, i) => person({ skin: SKINS[i % SKINS.length], ...look })),
    reeds(-1.75, 3),
    reeds(1.85, 8),
  ],
  lamps: [
    { towards: [0.35, 0.3, -1], color: '#FFC069', power: 3.2, edge: 6 },
    { towards: [-0.7, 0.55, 0.75], color: '#FFD9AE', power: 1.6, edge: 4 },
  ],
  above: '#5E7276',
  below: '#8A5030',
  sky: sunrise,
};

const guests: Partial<Look>[] = [
  { top: '#E3912A', print: 'diamonds', ink: '#7C1F2B', hair: 'wrap', hairColor: '#7C1F2B' },
  { top: '#1D5B5E', wear: 'trousers', bottom: '#3A2320' },
  { top: '#8C2233', print: 'dots', ink: '#F6DFAE', hair: 'afro' },
  { top: '#F0DDB4', wear: 'trousers', bottom: '#1D5B5E', hair: 'cap', hairColor: '#C4551F' },
  { top: '#C4551F', print: 'waves', ink: '#F6DFAE', hair: 'braids', size: 0.72, headSize: 1.3 },
  { top: '#1D5B5E', print: 'leaves', ink: '#E9B04A', hair: 'bun' },
  { top: '#8C2233', wear: 'trousers', bottom: '#2E1C24', hair: 'bald', beard: true },
  { top: '#F0B13E', hair: 'wrap', hairColor: '#1D5B5E', print: 'dots', ink: '#8C2233' },
  { top: '#F0DDB4', wear: 'trousers', bottom: '#1D5B5E', size: 0.72, headSize: 1.3 },
];
const seated = (look: Partial<Look>, i: number): Look => {
  const angle = (i / guests.length) * 360 + 20;
  const radians = (angle * Math.PI) / 180;
  const taking = i % 3 === 0;
  return {
    skin: SKINS[(i * 2 + 1) % SKINS.length],
    legs: 'floor',
    lean: taking ? 20 : 8,
    head: [((i * 37) % 50) - 25, 4, 0],
    left: taking ? [0.14, 0.4, 0.68] : [0.16, 0.44, 0.36],
    right: [-0.14, i % 2 ? 0.6 : 0.4, 0.4],
    mood: 'smiling',
    ...look,
    at: [1.62 * Math.sin(radians), 0, 1.42 * Math.cos(radians)],
    facing: angle + 180,
  };
};
const mat = body([drum([0, 0, 0], 1.12, 1.12, 0.03, cloth('#E0B05A', 'diamonds', '#8C2233', 0.3))]);
const plant = ([x, y, z]: V3, size: number): Body[] => [
  body([drum([x, y, z], 0.15 * size, 0.22 * size, 0.32 * size, stuff('#B5502A'), { round: 0.02 })]),
  body(
    [-0.16, 0, 0.17].map((off, i) =>
      ball(
        [x + off * size, y + (0.5 + (i % 2) * 0.2) * size, z],
        [0.2 * size, 0.24 * size, 0.2 * size],
        stuff('#4E7A35'),
      ),
    ),
  ),
];
const dishes = [
  bowl([0, 0.03, 0], 1.5, '#F8ECD0', '#7C1F2B'),
  bowl([-0.5, 0.03, 0.28], 1.05, '#C4451A', '#1D5B5E'),
  bowl([0.52, 0.03, 0.2], 1.05, '#5E7A30', '#F0DDB4'),
  bowl([0.2, 0.03, -0.55], 1.05, '#E3912A', '#1D5B5E'),
  bowl([-0.42, 0.03, -0.42], 0.9, '#8A3A1E', '#F0DDB4'),
  bowl([0.1, 0.03, 0.66], 0.8, '#F0B13E', '#8A3A1E'),
];

export const meal: Scene = {
  width: 1024,
  height: 1024,
  seed: 14,
  eye: [0.5, 5.2, 5.8],
  target: [0, 0.5, -0.5],
  angle: 30,
  bodies: [
    GROUND('#C98A4A'),
    mat,
    ...dishes,
    ...guests.map(seated).flatMap(person),
    ...person({
      at: [-1.7, 0, -1.75],
      facing: 38,
      top: '#8C2233',
      print: 'diamonds',
      ink: '#E9B04A',
      hair: 'wrap',
      hairColor: '#E3912A',
      skin: SKINS[1],
      left: [0.14, 1.12, 0.4],
      right: [-0.14, 1.12, 0.4],
      mood: 'smiling',
      lean: 6,
    }),
    bowl([-1.43, 1.08, -1.4], 1.1, '#F8ECD0', '#1D5B5E'),
    house([0.9, 0, -3.6], [4.4, 2.1, 1.6], '#F0DDB4', '#8A3A1E'),
    body([box([0.9, 0.17, -2.8], [2.21, 0.17, 0.02], stuff('#1D5B5E'))]),
    ...[-0.35, 0.15, 1.75].flatMap((x, i) => plant([x, 0, -2.5], [0.9, 0.65, 0.85][i]!)),
    tree([-3.5, 0, -3.8], 0.95, '#4E6A35', 9),
  ],
  lamps: [{ towards: [-0.85, 0.75, 0.25], color: '#FFD598', power: 2.3, edge: 8 }],
  above: '#4E6A70',
  below: '#8A4A26',
  sky: () => shown('#E9B04A'),
};
