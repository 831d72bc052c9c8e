// Things that stand about in the murals.
import { seeded } from '../svg.ts';
import { cloth, stuff } from './cloth.ts';
import { shown } from './light.ts';
import { type Body, ball, body, bone, box, drum, roof, type Solid } from './solid.ts';
import { add, placed, times, turned, unit, type V3 } from './vector.ts';

export const GROUND = (color: string, more: Parameters<typeof stuff>[1] = {}): Body =>
  body([box([0, -0.1, 0], [60, 0.1, 60], stuff(color, more))]);

/** A tall drum with a skin on top and a painted belly. */
export const ngoma = (at: V3, size: number, color: string, ink: string): Body => {
  const up = (y: number): V3 => add(at, [0, y * size, 0]);
  return body([
    drum(up(0), 0.17 * size, 0.27 * size, 0.62 * size, cloth(color, 'diamonds', ink, 0.2), { soft: 0.02 }),
    drum(up(0.62), 0.285 * size, 0.285 * size, 0.05 * size, stuff('#6A2B1A'), { round: 0.01 }),
    drum(up(0.665), 0.26 * size, 0.25 * size, 0.02 * size, stuff('#F0DDB4')),
  ]);
};

/** Keys towards the player, who stands where `facing` points away from. */
export const keyboard = (at: V3, facing: number): Body => {
  const axes = turned(facing);
  const put = (x: number, y: number, z: number): V3 => placed(at, axes, [x, y, z]);
  const dark = stuff('#2C1518');
  const keys = Array.from({ length: 9 }, (_, i) =>
    box(put(-0.44 + i * 0.11, 0.955, -0.07), [0.022, 0.012, 0.06], dark, { axes }),
  );
  return body([
    box(put(0, 0.88, 0), [0.62, 0.05, 0.17], stuff('#7C1F2B'), { axes, round: 0.02 }),
    box(put(0, 0.935, -0.05), [0.56, 0.012, 0.11], stuff('#FFF1D2', { fine: 0.5 }), { axes }),
    ...keys,
    bone(put(-0.42, 0.05, 0.1), put(0.42, 0.84, 0), 0.022, 0.022, dark),
    bone(put(0.42, 0.05, 0.1), put(-0.42, 0.84, 0), 0.022, 0.022, dark),
  ]);
};

/** An open Bible; its pages give a little light. */
export const book = (at: V3, size: number, glow = 0.5, facing = 0): Body => {
  const leaf = (side: number): Solid[] => {
    const axes = turned(facing, 12, side * 9);
    const middle = placed(at, turned(facing), [side * 0.15 * size, 0.045 * size, 0]);
    return [
      box(
        middle,
        [0.15 * size, 0.022 * size, 0.2 * size],
        stuff('#FFF0CC', { glow, fine: 0.8, print: 'lines', ink: '#8A5A3A', size: 0.058 * size }),
        { axes, round: 0.01 },
      ),
      box(add(middle, [0, -0.03 * size, 0]), [0.165 * size, 0.012 * size, 0.215 * size], stuff('#5A1622'), {
        axes,
      }),
    ];
  };
  return body([...leaf(1), ...leaf(-1)]);
};

/** A storm lantern; the flame in it shines by itself. */
export const lantern = (at: V3, size: number): Body => {
  const up = (y: number): V3 => add(at, [0, y * size, 0]);
  const iron = stuff('#4A1E16');
  return body([
    drum(up(0), 0.11 * size, 0.1 * size, 0.06 * size, iron, { round: 0.01 }),
    ball(up(0.19), times([0.09, 0.13, 0.09], size), stuff('#FFC54A', { glow: 2.6, fine: 0.6 })),
    drum(up(0.31), 0.08 * size, 0.045 * size, 0.07 * size, iron, { round: 0.01 }),
    ball(up(0.17), times([0.045, 0.08, 0.1], size), stuff('#FFF6D8', { glow: 9, fine: 0.6 })),
    bone(up(0.4), up(0.42), 0.03 * size, 0.03 * size, iron),
  ]);
};

export const tree = (at: V3, size: number, color: string, seed: number): Body => {
  const chance = seeded(seed);
  const wood = stuff('#5A2E1E');
  const crown = add(at, [0, 2.6 * size, 0]);
  const leaves = Array.from({ length: 11 }, () => {
    const way = unit([chance() * 2 - 1, chance() * 0.9 - 0.25, chance() * 2 - 1]);
    const lump = (0.5 + chance() * 0.35) * size;
    return ball(add(crown, times(way, 0.95 * size)), [lump * 1.25, lump * 0.8, lump * 1.1], stuff(color), {
      soft: 0.12 * size,
    });
  });
  return body([
    bone(at, add(at, [0.1 * size, 1.9 * size, 0]), 0.16 * size, 0.1 * size, wood),
    bone(
      add(at, [0.08 * size, 1.5 * size, 0]),
      add(at, [0.7 * size, 2.5 * size, 0]),
      0.08 * size,
      0.05 * size,
      wood,
    ),
    bone(
      add(at, [0.08 * size, 1.4 * size, 0]),
      add(at, [-0.6 * size, 2.4 * size, 0]),
      0.08 * size,
      0.05 * size,
      wood,
    ),
    ...leaves,
  ]);
};

export const bowl = (at: V3, size: number, food: string, pot = '#8A3A1E'): Body =>
  body([
    drum(at, 0.13 * size, 0.24 * size, 0.12 * size, stuff(pot), { round: 0.015 }),
    ball(add(at, [0, 0.12 * size, 0]), times([0.2, 0.08, 0.2], size), stuff(food, { fine: 0.4 })),
  ]);

export const house = (at: V3, size: V3, wall: string, top: string, facing = 0): Body => {
  const axes = turned(facing);
  const [x, y, z] = size;
  const put = (a: number, b: number, c: number): V3 => placed(at, axes, [a, b, c]);
  return body([
    box(put(0, y / 2, 0), [x / 2, y / 2, z / 2], stuff(wall), { axes }),
    roof(put(0, y, 0), [x * 0.6, x * 0.3, z * 0.56], stuff(top), { axes }),
    box(put(0, y * 0.28, z / 2), [x * 0.11, y * 0.28, 0.03], stuff('#3A1814'), { axes }),
  ]);
};

type Stop = readonly [height: number, color: string];
/** Sky whose colour changes with the height above the horizon (0 level, 1 straight up). */
export const skyOf = (stops: readonly Stop[]): ((way: V3) => V3) => {
  const list = stops.map(([height, color]) => [height, shown(color)] as const);
  return ([, y]) => {
    const after = Math.max(
      1,
      list.findIndex(([height]) => height >= y),
    );
    const [from, a] = list[y > list.at(-1)![0] ? list.length - 1 : after - 1]!;
    const [to, b] = list[y > list.at(-1)![0] ? list.length - 1 : after]!;
    const t = to === from ? 0 : Math.max(0, (y - from) / (to - from));
    return [a[0] + (b[0] - a[0]) * t, a[1] + (b[1] - a[1]) * t, a[2] + (b[2] - a[2]) * t];
  };
};
