// People as solids, 1.7 metres tall, posed by their joints; z is where they face, x their left.
import { cloth, type Mood, type Print, type Stuff, stuff } from './cloth.ts';
import { type Body, ball, body, bone, drum, type Solid } from './solid.ts';
import { type Axes, add, between, long, placed, sub, times, turned, unit, type V3 } from './vector.ts';

export const SKINS = ['#7A4326', '#5B2F1C', '#8F5430', '#4A2618', '#A0623A', '#683620'] as const;

export interface Look {
  at: V3;
  /** Degrees; 0 faces the viewer. */
  facing?: number;
  size?: number;
  legs?: 'standing' | 'walking' | 'chair' | 'floor' | 'kneeling';
  /** Degrees forward and to the side. */
  lean?: number;
  sway?: number;
  /** Head: turned, nodding, leaning. */
  head?: V3;
  /** Hands in the person's own metres, before `size`. */
  left?: V3;
  right?: V3;
  hands?: 'open' | 'closed';
  skin?: string;
  hair?: 'short' | 'afro' | 'bun' | 'wrap' | 'bald' | 'braids' | 'cap';
  hairColor?: string;
  wear?: 'trousers' | 'dress' | 'robe';
  top?: string;
  print?: Print;
  ink?: string;
  bottom?: string;
  sleeves?: 'long' | 'short';
  broad?: number;
  headSize?: number;
  mood?: Mood;
  beard?: boolean;
}

/** Elbow or knee between two joints, bent towards `out`. */
const bend = (from: V3, to: V3, first: number, second: number, out: V3): [V3, V3] => {
  const reach = Math.min(long(sub(to, from)), (first + second) * 0.99);
  const way = unit(sub(to, from));
  const share = (first * first - second * second + reach * reach) / (2 * reach);
  const off = Math.sqrt(Math.max(0, first * first - share * share));
  const side = sub(out, times(way, out[0] * way[0] + out[1] * way[1] + out[2] * way[2]));
  return [add(add(from, times(way, share)), times(unit(side), off)), add(from, times(way, reach))];
};

const handOf = (elbow: V3, wrist: V3, side: number, open: boolean, skin: Stuff): Solid[] => {
  const way = unit(sub(wrist, elbow));
  const palm = add(wrist, times(way, 0.05));
  if (!open) return [bone(wrist, add(wrist, times(way, 0.07)), 0.038, 0.04, skin)];
  const across: V3 = unit([way[1], -way[0], 0.15 * side]);
  const finger = (spread: number, length: number) =>
    bone(
      palm,
      add(palm, add(times(way, length), times(across, spread))),
      0.023,
      0.016,
      skin,
      [0, 0, 1],
      1,
      0.006,
    );
  return [
    bone(wrist, palm, 0.034, 0.05, skin, [0, 0, 1], 1.4),
    finger(-0.085, 0.12),
    finger(-0.03, 0.16),
    finger(0.03, 0.16),
    finger(0.085, 0.12),
    finger(-0.115 * side, 0.035),
  ];
};

const hairOf = (look: Look, at: V3, axes: Axes, k: number): Solid[] => {
  const dark = stuff(look.hairColor ?? '#1E1210');
  const put = (x: number, y: number, z: number): V3 => placed(at, axes, [x * k, y * k, z * k]);
  const lump = (place: V3, radii: V3, made = dark) =>
    ball(place, times(radii, k), made, { axes, soft: 0.006 });
  const wrap = cloth(look.hairColor ?? '#C4551F', 'bands', look.ink ?? '#E9B04A', 0.09);
  switch (look.hair ?? 'short') {
    case 'bald':
      return [];
    case 'short':
      return [lump(put(0, 0.048, -0.034), [0.107, 0.112, 0.115])];
    case 'afro':
      return [lump(put(0, 0.085, -0.075), [0.165, 0.155, 0.15])];
    case 'bun':
      return [
        lump(put(0, 0.048, -0.034), [0.108, 0.112, 0.115]),
        lump(put(0, 0.18, -0.05), [0.062, 0.055, 0.06]),
      ];
    case 'braids':
      return [
        lump(put(0, 0.048, -0.036), [0.112, 0.115, 0.117]),
        ...[-1, 1].map((side) =>
          bone(put(side * 0.09, 0.02, -0.05), put(side * 0.12, -0.2, -0.03), 0.045 * k, 0.03 * k, dark),
        ),
      ];
    case 'wrap':
      return [
        lump(put(0, 0.075, -0.035), [0.125, 0.115, 0.135], wrap),
        lump(put(0.03, 0.17, -0.03), [0.1, 0.075, 0.09], wrap),
      ];
    case 'cap':
      return [drum(put(0, 0.05, -0.012), 0.112 * k, 0.1 * k, 0.085 * k, wrap, { axes, soft: 0.005 })];
  }
};

const headOf = (look: Look, neck: V3, axes: Axes): Solid[] => {
  const skin = stuff(look.skin ?? SKINS[0], { fine: 0.8 });
  const face = stuff(look.skin ?? SKINS[0], { fine: 1, print: look.mood ?? 'quiet', ink: '#1C0A08' });
  const k = look.headSize ?? 1.08;
  const at = placed(neck, axes, [0, 0.145 * k, 0.025 * k]);
  const put = (x: number, y: number, z: number): V3 => placed(at, axes, [x * k, y * k, z * k]);
  return [
    ball(at, times([0.1, 0.128, 0.112], k), face, { axes }),
    ball(
      put(0, -0.066, 0.022),
      times([0.072, 0.066, 0.076], k),
      { ...face, print: undefined },
      { axes, soft: 0.04 },
    ),
    bone(put(0, 0.01, 0.105), put(0, -0.026, 0.116), 0.013 * k, 0.021 * k, skin),
    ...[-1, 1].map((side) =>
      ball(put(side * 0.1, -0.012, -0.005), times([0.015, 0.03, 0.02], k), skin, { axes }),
    ),
    ...(look.beard
      ? [
          ball(put(0, -0.082, 0.046), times([0.084, 0.07, 0.085], k), stuff(look.hairColor ?? '#1E1210'), {
            axes,
          }),
        ]
      : []),
    ...hairOf(look, at, axes, k),
  ];
};

const HIPS = { standing: 0.93, walking: 0.9, chair: 0.52, floor: 0.13, kneeling: 0.5 };
/** Knees and feet of the person's left side; the other side mirrors them. */
const LEGS: Record<
  NonNullable<Look['legs']>,
  readonly [knee: V3, foot: V3, otherKnee?: V3, otherFoot?: V3]
> = {
  standing: [
    [0.11, 0.5, 0.03],
    [0.12, 0.06, 0],
  ],
  walking: [
    [0.1, 0.5, 0.16],
    [0.09, 0.07, 0.2],
    [-0.1, 0.48, 0.02],
    [-0.1, 0.1, -0.26],
  ],
  chair: [
    [0.14, 0.52, 0.44],
    [0.13, 0.06, 0.42],
  ],
  floor: [
    [0.37, 0.16, 0.28],
    [-0.06, 0.07, 0.4],
  ],
  kneeling: [
    [0.12, 0.07, 0.18],
    [0.12, 0.06, -0.26],
  ],
};

/** Trunk, head and arms, each a body of its own. */
export const person = (look: Look): Body[] => {
  const { size = 1, legs = 'standing', wear = 'dress', broad = 1 } = look;
  const turn = turned(look.facing ?? 0);
  const up = turned(0, look.lean ?? 0, look.sway ?? 0);
  const skin = stuff(look.skin ?? SKINS[0], { fine: 0.6 });
  const top = cloth(look.top ?? '#B4471F', look.print, look.ink);
  const plain = cloth(look.bottom ?? look.top ?? '#B4471F', look.bottom ? undefined : look.print, look.ink);
  const hip: V3 = [0, HIPS[legs], 0];
  const spine = (x: number, y: number, z: number): V3 => placed(hip, up, [x * broad, y, z]);
  const neck = spine(0, 0.56, 0);
  const solids: Solid[] = [
    bone(spine(0, 0.02, 0), spine(0, 0.36, 0), 0.155 * broad, 0.178 * broad, top, up[2], 1.25),
    bone(spine(-0.15, 0.47, 0), spine(0.15, 0.47, 0), 0.075, 0.075, top, up[2]),
    bone(spine(0, 0.48, 0), neck, 0.062, 0.052, skin),
  ];
  const arms: Solid[][] = [];
  for (const side of [1, -1]) {
    const shoulder = spine(side * 0.185, 0.465, 0);
    const rest: V3 = [side * 0.3, hip[1] - 0.06, 0.1];
    const hand = (side > 0 ? look.left : look.right) ?? rest;
    const [elbow, wrist] = bend(shoulder, hand, 0.29, 0.27, [side * 0.8, -0.7, -0.35]);
    const sleeve = look.sleeves === 'long' || wear === 'robe';
    const cuff = sleeve ? wrist : between(shoulder, elbow, 0.72);
    arms.push([
      ...(sleeve
        ? [
            bone(shoulder, elbow, 0.08, 0.07, top),
            bone(elbow, wrist, 0.068, wear === 'robe' ? 0.085 : 0.054, top),
          ]
        : [
            bone(shoulder, cuff, 0.083, 0.08, top),
            bone(shoulder, elbow, 0.06, 0.055, skin),
            bone(elbow, wrist, 0.055, 0.038, skin),
          ]),
      ...handOf(elbow, wrist, side, look.hands === 'open', skin),
    ]);
    const pose = LEGS[legs];
    const mirror = ([x, y, z]: V3): V3 => [x * side, y, z];
    const knee = side < 0 && pose[2] ? pose[2] : mirror(pose[0]);
    const foot = side < 0 && pose[3] ? pose[3] : mirror(pose[1]);
    const hidden = wear !== 'trousers' && (legs === 'standing' || legs === 'walking');
    if (!hidden) solids.push(bone([side * 0.085, hip[1], 0], knee, 0.112, 0.08, plain));
    solids.push(
      bone(knee, foot, 0.072, 0.05, wear === 'trousers' ? plain : skin),
      bone(
        foot,
        add(foot, [side * 0.02, -0.02, 0.13]),
        0.045,
        0.035,
        wear === 'trousers' ? stuff('#2A1512') : skin,
      ),
    );
  }
  if (wear === 'trousers')
    solids.push(
      bone(spine(-0.06, -0.01, 0), spine(0.06, -0.01, 0), 0.155 * broad, 0.155 * broad, top, up[2], 1.15),
      bone([-0.07, hip[1] - 0.1, 0], [0.07, hip[1] - 0.1, 0], 0.125, 0.125, plain),
    );
  else solids.push(...skirtOf(legs, hip, wear === 'robe' ? 0.06 : 0.16, plain));
  const head = headOf(look, neck, turned(...(look.head ?? [0, 0, 0]), up));
  return [solids, head, ...arms].map((part) =>
    body(part.map((solid) => settled(solid, look.at, turn, size))),
  );
};

/** A skirt hangs when its wearer stands and lies over the knees when not. */
const skirtOf = (legs: NonNullable<Look['legs']>, hip: V3, hem: number, made: Stuff): Solid[] => {
  if (legs === 'standing' || legs === 'walking')
    return [
      drum([0, hem, 0], 0.3, 0.135, hip[1] + 0.1 - hem, made, { folds: 0.03, soft: 0.05, round: 0.01 }),
    ];
  if (legs === 'chair')
    return [
      bone([-0.1, 0.5, 0.1], [0.1, 0.5, 0.1], 0.13, 0.13, made),
      drum([0, 0.14, 0.38], 0.24, 0.19, 0.4, made, { folds: 0.02, soft: 0.06 }),
    ];
  return [ball([0, 0.1, 0.16], [0.42, 0.14, 0.34], made, { soft: 0.08 })];
};

const settled = (solid: Solid, at: V3, turn: Axes, size: number): Solid => {
  const [x, y, z] = add(at, times(placed([0, 0, 0], turn, [solid.x, solid.y, solid.z]), size));
  const rows = [0, 3, 6].map((i) => placed([0, 0, 0], turn, solid.axes.slice(i, i + 3) as unknown as V3));
  const drumLike = { round: solid.round * (solid.round < 0.5 ? size : 1) };
  return {
    ...solid,
    ...drumLike,
    x,
    y,
    z,
    axes: rows.flat(),
    a: solid.a * size,
    b: solid.b * size,
    c: solid.c * size,
    soft: solid.soft * size,
    folds: solid.folds * size,
  };
};
