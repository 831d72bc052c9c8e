// A child with a lamp in a dark street, and a church on its hill above the city.
import { seeded } from '../svg.ts';
import { stuff } from './cloth.ts';
import { type Scene, shown } from './light.ts';
import { person, SKINS } from './people.ts';
import { GROUND, house, lantern, skyOf, tree } from './props.ts';
import { type Body, ball, body, bone, box, roof } from './solid.ts';
import { between, turned, type V3 } from './vector.ts';

const NIGHT = skyOf([
  [-1, '#16323C'],
  [0, '#2C5A60'],
  [0.3, '#173C4A'],
  [1, '#0E2430'],
]);
const stars = (way: V3): V3 => {
  const [x, y] = [way[0] / -way[2], way[1] / -way[2]];
  const cell = [Math.floor(x * 22), Math.floor(y * 22)] as const;
  const chance = seeded(cell[0] * 91 + cell[1] * 57 + 7);
  const [sx, sy] = [(cell[0] + 0.25 + chance() * 0.5) / 22, (cell[1] + 0.25 + chance() * 0.5) / 22];
  const size = 0.0025 + chance() * 0.003;
  return Math.hypot(x - sx, y - sy) < size && chance() > 0.2 ? [1.4, 1.1, 0.6] : NIGHT(way);
};
const LAMP: V3 = [0.36, 0.62, 0.36];

export const street: Scene = {
  width: 768,
  height: 1024,
  seed: 17,
  eye: [0.1, 1.0, 4.6],
  target: [0.08, 0.86, 0],
  angle: 26,
  bodies: [
    GROUND('#9A5A30'),
    house([-1.5, 0, -1.9], [1.7, 2.1, 1.5], '#C9803C', '#7C1F2B', 32),
    house([1.62, 0, -2.3], [1.8, 1.9, 1.5], '#B5503A', '#4A2230', -32),
    house([-1.5, 0, -5], [1.9, 2.5, 1.6], '#8F5A4A', '#4A2230', 24),
    house([1.5, 0, -5.6], [1.9, 2.3, 1.6], '#A0622E', '#5A2618', -24),
    body([
      box([-1.12, 1.22, -4.05], [0.14, 0.16, 0.05], stuff('#FFC45F', { glow: 1.2 }), { axes: turned(24) }),
      box([1.18, 1.2, -4.7], [0.14, 0.16, 0.05], stuff('#FFC45F', { glow: 1.2 }), { axes: turned(-24) }),
    ]),
    ...person({
      at: [0, 0, 0],
      size: 0.74,
      headSize: 1.32,
      legs: 'walking',
      top: '#E3912A',
      print: 'dots',
      ink: '#8C2233',
      hair: 'afro',
      skin: SKINS[0],
      left: [0.42, 1.3, 0.42],
      right: [-0.28, 0.82, 0.14],
      head: [8, 0, 0],
      mood: 'smiling',
    }),
    lantern(LAMP, 0.72),
    body([bone([0.32, 0.98, 0.36], [0.36, 0.95, 0.36], 0.012, 0.012, stuff('#4A1E16'))]),
  ],
  lamps: [
    { at: [0.4, 0.86, 0.62], color: '#FFBC5E', power: 5.5, edge: 6 },
    { at: [0.1, 1.5, -0.7], color: '#F2963A', power: 2.6, edge: 3 },
  ],
  above: '#2C5E6C',
  below: '#2E3A44',
  sky: stars,
  glows: [
    { at: [0.36, 0.77, 0.36], color: '#FFC45F', power: 0.9, size: 0.11 },
    { at: [0.36, 0.77, 0.36], color: '#E9852C', power: 0.2, size: 0.5 },
  ],
};

const church = (at: V3, k: number): Body => {
  const [x, y, z] = at;
  const cream = stuff('#FBE9C8', { fine: 0.5 });
  const red = stuff('#A83A1C', { fine: 0.3 });
  const dark = stuff('#4A1E1E', { fine: 0.5 });
  return body([
    box([x, y + 0.9 * k, z], [0.95 * k, 0.9 * k, 1.8 * k], cream),
    roof([x, y + 1.75 * k, z], [1.2 * k, 1.05 * k, 1.95 * k], red),
    box([x, y + 1.7 * k, z + 2 * k], [0.52 * k, 1.7 * k, 0.5 * k], cream),
    roof([x, y + 3.35 * k, z + 2 * k], [0.68 * k, 1.15 * k, 0.62 * k], red),
    box([x, y + 5 * k, z + 2 * k], [0.05 * k, 0.55 * k, 0.05 * k], cream),
    box([x, y + 5.15 * k, z + 2 * k], [0.28 * k, 0.05 * k, 0.05 * k], cream),
    box([x, y + 0.55 * k, z + 2.5 * k], [0.24 * k, 0.55 * k, 0.03 * k], dark),
    ball([x, y + 2.4 * k, z + 2.5 * k], [0.2 * k, 0.3 * k, 0.04 * k], dark),
  ]);
};

const city = (): Body[] => {
  const chance = seeded(21);
  const walls = ['#E9C48A', '#C9753C', '#F6E3BC', '#A84A2A', '#E09A48'];
  return Array.from({ length: 10 }, (_, block) =>
    body(
      Array.from({ length: 18 }, () => {
        const [x, z] = [-40 + block * 8 + chance() * 8, -38 - chance() * 22];
        const tall = chance() > 0.84 ? 1.7 + chance() * 1.5 : 0.6 + chance() * 0.7;
        return box(
          [x, tall - 3, z],
          [0.8 + chance() * 0.9, tall, 1],
          stuff(walls[Math.floor(chance() * 5)]!, { print: 'windows', ink: '#5A3030', size: 1.1 }),
        );
      }),
    ),
  );
};

/** The hill's own height at a place. */
const HILL = { at: [3, -7, -3], radii: [19, 9.6, 15] } as const;
const onHill = (x: number, z: number): V3 => {
  const [dx, dz] = [(x - HILL.at[0]) / HILL.radii[0], (z - HILL.at[2]) / HILL.radii[2]];
  return [x, HILL.at[1] + HILL.radii[1] * Math.sqrt(Math.max(0, 1 - dx * dx - dz * dz)), z];
};
const path = (): Body => {
  const at = (t: number): V3 => {
    const [x, y, z] = onHill(3.4 + 3.2 * Math.sin(t * 5.2) * t - 2 * t * t, 0.6 + t * 10.5);
    return [x, y - 0.12, z];
  };
  const sand = stuff('#F0C98A');
  return body(
    Array.from({ length: 26 }, (_, i) =>
      bone(at(i / 26), at((i + 1) / 26), 0.24 + i * 0.016, 0.256 + i * 0.016, sand),
    ),
  );
};
/** Shrubs, some in bloom. */
const shrubs = (): Body[] => {
  const chance = seeded(33);
  const colors = ['#3E6A2E', '#57802E', '#2E5A3A', '#D9702A', '#E9B04A'];
  return Array.from({ length: 34 }, (_, i) => {
    const at = onHill(-9 + chance() * 21, -3 + chance() * 13);
    const size = 0.2 + chance() * 0.32;
    return body([ball(at, [size * 1.4, size, size * 1.2], stuff(colors[i % colors.length]!))]);
  }).filter(({ x, z }) => Math.abs(x - 3.6) > 2.2 || z < -3);
};
const walkers = [
  [3.9, 3.4, '#E3912A', 0.62],
  [4.4, 3.9, '#8C2233', 0.58],
  [4.5, 6.2, '#F6E3BC', 0.62],
  [4.0, 6.4, '#C4551F', 0.4],
] as const;

const EVENING = skyOf([
  [-1, '#F6C273'],
  [0, '#FFE3A0'],
  [0.04, '#FBC76A'],
  [0.09, '#F09A48'],
  [0.15, '#C9704A'],
  [0.3, '#4F6A70'],
  [1, '#1D5B5E'],
]);
/** The lake fills the view below the horizon; the evening lies on it in streaks. */
const overTheLake = (way: V3): V3 => {
  const [x, y] = [way[0] / -way[2], way[1] / -way[2]];
  if (y < 0) {
    const streak = Math.sin(y * 900 + Math.sin(x * 23) * 2) * Math.sin(x * 31 + y * 400);
    const shine = Math.exp(-(((x + 0.12) / 0.13) ** 2)) * 0.75 + Math.exp(y / 0.012) * 0.35;
    return between(shown('#1F7478'), shown('#FFD98E'), Math.min(0.95, shine * (0.6 + 0.6 * streak)));
  }
  const ridge = 0.02 + 0.013 * Math.sin(x * 7 + 2) + 0.008 * Math.sin(x * 17);
  return y < ridge ? shown('#6A6A70') : EVENING(way);
};

export const hill: Scene = {
  width: 1024,
  height: 575,
  seed: 18,
  eye: [0, 8.7, 25],
  target: [0, 5.0, 0],
  angle: 26,
  bodies: [
    body([ball([0, -4.6, -42], [75, 2.2, 21], stuff('#7A8A34'))]),
    ...city(),
    body([
      ball(HILL.at, HILL.radii, stuff('#6E8A2E'), { soft: 1.5 }),
      ball([-13, -7, 3], [13, 8, 11], stuff('#4E7A34'), { soft: 1.5 }),
    ]),
    path(),
    ...shrubs(),
    church(onHill(3.2, -2.6), 1.05),
    ...walkers.flatMap(([x, z, top, size]) =>
      person({ at: onHill(x, z), facing: 180, size: size * 1.5, top, skin: SKINS[1] }),
    ),
    tree(onHill(7.4, -2), 1.15, '#3E6A2E', 4),
    tree(onHill(9.6, 0), 0.9, '#5A7A2E', 14),
    tree(onHill(-1.4, -4), 0.9, '#4E7A2E', 6),
    tree([-9.4, 0.1, 6], 1.5, '#2E5A3A', 7),
    tree([-6.4, 0.4, 3], 1, '#4E7A35', 12),
  ],
  lamps: [{ towards: [-0.75, 0.75, 0.5], color: '#FFC878', power: 2.5, edge: 9 }],
  above: '#4E7480',
  below: '#6A4A2A',
  sky: overTheLake,
  haze: ['#F3B96C', 0.022],
};
