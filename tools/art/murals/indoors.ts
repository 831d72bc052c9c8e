// Round the Bible at a long table, and round a lamp in a hostel room.
import { cloth, stuff } from './cloth.ts';
import { type Scene, shown } from './light.ts';
import { type Look, person, SKINS } from './people.ts';
import { book, GROUND, lantern } from './props.ts';
import { type Body, ball, body, bone, box, drum } from './solid.ts';

const TOP = 0.78;
const table = body([
  box([0, TOP - 0.03, 0], [1.95, 0.03, 0.46], stuff('#9A5426'), { round: 0.01 }),
  box([0, TOP - 0.12, 0.02], [1.55, 0.13, 0.47], cloth('#F0DDB4', 'diamonds', '#B4471F', 0.3), {
    round: 0.02,
  }),
  ...[-1.8, 1.8].map((x) => box([x, 0.36, 0.3], [0.05, 0.36, 0.05], stuff('#5A2618'))),
]);
const cup = (x: number, z: number, color: string): Body =>
  body([drum([x, TOP + 0.02, z], 0.035, 0.045, 0.1, stuff(color))]);

/** They lean towards the book, each with their hands on the table. */
const reader = (x: number, towards: number, look: Partial<Look>): Look => ({
  at: [x, 0, -0.62],
  facing: towards * 0.5,
  lean: 14,
  head: [towards * 0.6, 16, 0],
  left: [0.2, 0.88, 0.42],
  right: [-0.2, 0.88, 0.42],
  ...look,
});
const family: Look[] = [
  reader(-0.36, 14, {
    at: [-0.38, 0, -0.66],
    hair: 'wrap',
    hairColor: '#F0DDB4',
    ink: '#C4551F',
    top: '#8C2233',
    print: 'dots',
    skin: SKINS[1],
    mood: 'smiling',
    left: [0.14, 0.95, 0.6],
    size: 0.96,
  }),
  reader(0.36, -14, {
    at: [0.36, 0, -0.66],
    hair: 'short',
    hairColor: '#D8CDBB',
    beard: true,
    wear: 'trousers',
    top: '#1D5B5E',
    sleeves: 'long',
    skin: SKINS[3],
    right: [-0.2, 0.9, 0.46],
    sway: -3,
  }),
  reader(-1.0, 30, {
    hair: 'afro',
    top: '#E3912A',
    print: 'leaves',
    ink: '#7C1F2B',
    skin: SKINS[4],
    right: [-0.62, 1.38, 0.12],
    lean: 9,
    sway: 4,
  }),
  reader(1.0, -30, {
    hair: 'braids',
    top: '#C4551F',
    print: 'waves',
    ink: '#F6DFAE',
    skin: SKINS[2],
    size: 0.94,
    left: [0.02, 1.3, 0.22],
    lean: 18,
  }),
  reader(-1.58, 40, {
    wear: 'trousers',
    top: '#F0DDB4',
    skin: SKINS[5],
    lean: 17,
    size: 1.04,
    right: [-0.2, 0.95, 0.2],
  }),
  reader(1.58, -40, {
    wear: 'trousers',
    top: '#8C2233',
    print: 'bands',
    ink: '#E9B04A',
    hair: 'cap',
    hairColor: '#1D5B5E',
    skin: SKINS[0],
    lean: 14,
    right: [-0.6, 1.42, 0.12],
    sway: 3,
  }),
  {
    at: [-0.02, 0.28, -0.95],
    size: 0.66,
    headSize: 1.35,
    hair: 'bun',
    top: '#F0B13E',
    skin: SKINS[0],
    lean: 10,
    head: [0, 14, 0],
    mood: 'smiling',
  },
  {
    at: [-1.02, 0.1, 0.78],
    size: 0.66,
    headSize: 1.35,
    facing: 150,
    lean: 14,
    top: '#1D5B5E',
    wear: 'trousers',
    bottom: '#3A2320',
    skin: SKINS[2],
    left: [0.2, 1.16, 0.4],
    right: [-0.2, 1.16, 0.4],
  },
  {
    at: [1.12, 0.14, 0.8],
    size: 0.7,
    headSize: 1.35,
    facing: 205,
    lean: 14,
    top: '#E3912A',
    print: 'dots',
    ink: '#7C1F2B',
    hair: 'braids',
    skin: SKINS[3],
    left: [0.2, 1.1, 0.4],
    right: [-0.2, 1.1, 0.4],
  },
];

export const reading: Scene = {
  width: 1024,
  height: 516,
  seed: 12,
  eye: [0, 1.95, 5.2],
  target: [0, 1.06, 0],
  angle: 21.5,
  bodies: [
    GROUND('#6A2F1A'),
    body([
      box([0, 2, -2.0], [9, 2.4, 0.1], stuff('#B5652E')),
      box([0, 0.7, -1.95], [9, 0.7, 0.1], stuff('#1D5B5E')),
      box([0, 1.43, -1.93], [9, 0.04, 0.1], stuff('#F0DDB4')),
    ]),
    table,
    book([0, TOP + 0.03, 0.12], 1.25, 0.35),
    cup(-0.72, 0.2, '#1D5B5E'),
    cup(0.75, 0.12, '#C4551F'),
    ...family.flatMap(person),
  ],
  lamps: [
    { at: [0, 2.7, 1.5], color: '#FFD48A', power: 9.5, edge: 3 },
    { at: [0, 1.15, 0.35], color: '#FFC870', power: 1.7, edge: 4 },
  ],
  above: '#4A6064',
  below: '#7A3A20',
  sky: () => shown('#3A1620'),
  glows: [{ at: [0, TOP + 0.12, 0.1], color: '#FFC45F', power: 0.35, size: 0.3 }],
};

const bunk = (side: number): Body => {
  const x = side * 2.05;
  const wood = stuff('#7A3A1C');
  const bed = (y: number, sheet: ReturnType<typeof stuff>) => [
    box([x, y, -0.9], [0.55, 0.05, 1.15], wood),
    box([x, y + 0.1, -0.9], [0.52, 0.08, 1.12], sheet, { round: 0.05 }),
  ];
  return body([
    ...bed(0.36, cloth('#1D5B5E', 'bands', '#E9B04A', 0.5)),
    ...bed(1.72, cloth('#8C2233', 'checks', '#C4551F', 0.22)),
    ...[0.2, -2.0].flatMap((z) =>
      [-0.52, 0.52].map((off) => box([x + off, 1.1, z], [0.04, 1.1, 0.04], wood)),
    ),
  ]);
};
const guitar = body([
  ball([0.24, 0.42, -0.5], [0.19, 0.17, 0.06], stuff('#D9822E', { fine: 0.3 }), { soft: 0.05 }),
  ball([0.44, 0.48, -0.5], [0.13, 0.13, 0.055], stuff('#D9822E', { fine: 0.3 }), { soft: 0.05 }),
  ball([0.3, 0.44, -0.45], [0.055, 0.055, 0.025], stuff('#3A1814', { fine: 0.5 })),
  bone([0.46, 0.49, -0.46], [0.96, 0.68, -0.44], 0.026, 0.022, stuff('#5A2618')),
]);
const floorHands = { left: [0.14, 0.42, 0.36], right: [-0.14, 0.42, 0.36] } as const;
const students: Look[] = [
  {
    at: [-1.22, 0, 0.16],
    legs: 'floor',
    facing: 52,
    wear: 'trousers',
    top: '#E3912A',
    bottom: '#3A2320',
    skin: SKINS[2],
    ...floorHands,
    head: [0, 12, 0],
  },
  {
    at: [-0.62, 0, -0.72],
    legs: 'floor',
    facing: 32,
    top: '#8C2233',
    print: 'dots',
    ink: '#F6DFAE',
    hair: 'wrap',
    hairColor: '#E3912A',
    skin: SKINS[0],
    ...floorHands,
    mood: 'singing',
  },
  {
    at: [0.34, 0, -0.9],
    legs: 'floor',
    facing: -4,
    wear: 'trousers',
    top: '#F0DDB4',
    bottom: '#1D5B5E',
    hair: 'afro',
    skin: SKINS[1],
    left: [0.4, 0.6, 0.36],
    right: [-0.14, 0.47, 0.42],
    head: [-8, 4, 0],
    mood: 'singing',
  },
  {
    at: [1.05, 0, 0.3],
    legs: 'floor',
    facing: -38,
    wear: 'trousers',
    top: '#1D5B5E',
    bottom: '#5A2E1E',
    skin: SKINS[4],
    ...floorHands,
    mood: 'smiling',
    head: [0, 10, 0],
  },
  {
    at: [-1.62, 0, -0.7],
    legs: 'chair',
    facing: 55,
    top: '#C4551F',
    print: 'leaves',
    ink: '#F6DFAE',
    hair: 'braids',
    skin: SKINS[5],
    left: [0.12, 0.72, 0.4],
    right: [-0.12, 0.72, 0.4],
    head: [0, 14, 0],
  },
  {
    at: [1.6, 0, -0.75],
    legs: 'chair',
    facing: -55,
    wear: 'trousers',
    top: '#8C2233',
    bottom: '#2E1C24',
    hair: 'cap',
    hairColor: '#E3912A',
    skin: SKINS[3],
    left: [0.12, 0.8, 0.4],
    right: [-0.12, 0.72, 0.4],
    head: [0, 14, 0],
  },
  {
    at: [-0.62, 0, 1.42],
    legs: 'floor',
    facing: 160,
    top: '#1D5B5E',
    print: 'waves',
    ink: '#E9B04A',
    hair: 'bun',
    skin: SKINS[1],
    ...floorHands,
  },
];

export const hostel: Scene = {
  width: 1024,
  height: 657,
  seed: 16,
  eye: [0, 2.1, 5.0],
  target: [0, 0.88, -0.3],
  angle: 27,
  bodies: [
    GROUND('#7A3A1C', { print: 'planks', ink: '#3A1814', size: 0.36 }),
    body([
      box([0, 1.6, -2.3], [4, 1.7, 0.08], stuff('#A0622E')),
      ...[-1, 1].map((side) => box([side * 2.75, 1.6, 0], [0.08, 1.7, 3], stuff('#A0622E'))),
    ]),
    body([
      box([0, 1.72, -2.2], [0.55, 0.45, 0.03], stuff('#1B4A5C', { glow: 0.5 })),
      box([0, 1.72, -2.15], [0.025, 0.45, 0.02], stuff('#4A1E16')),
      box([0, 1.72, -2.15], [0.55, 0.025, 0.02], stuff('#4A1E16')),
      ball([0.26, 1.95, -2.16], [0.09, 0.09, 0.02], stuff('#FFF0CC', { glow: 1.6 })),
    ]),
    bunk(-1),
    bunk(1),
    body([box([0, 0.14, 0.3], [0.2, 0.14, 0.16], stuff('#8C2233'), { round: 0.02 })]),
    lantern([0, 0.28, 0.3], 1.1),
    book([0.42, 0.03, 0.95], 0.9, 0.1, -20),
    guitar,
    ...students.flatMap(person),
  ],
  lamps: [{ at: [0, 0.82, 0.36], color: '#FFBE62', power: 8, edge: 5 }],
  above: '#2F5460',
  below: '#5A2A20',
  sky: () => shown('#1A0E18'),
  glows: [{ at: [0, 0.49, 0.3], color: '#FFB24A', power: 0.8, size: 0.22 }],
};
