// Pictures of people together, for the messages and events of the demonstration church.
import { type Person, person, put } from './figure.ts';
import { fill, HEIGHT, picture, tree, WIDTH } from './places.ts';
import { beam } from './scene.ts';
import { linear, n, type Picture, type Point, radial, seeded } from './svg.ts';

const SKINS = ['#5A3322', '#6E4029', '#4A2A1D', '#7B4A31', '#53301F', '#845136', '#62392A'] as const;
const HAIRS: NonNullable<Person['hair']>[] = [
  'short',
  'wrap',
  'round',
  'short',
  'bun',
  'braids',
  'short',
  'bald',
];
const HAIR = '#1D1113';
const pick = <T>(list: readonly T[], i: number): T => list[i % list.length]!;

const folder =
  '<path d="M-17-122L0-116L17-122V-102L0-96L-17-102Z" fill="#23101F"/><path d="M-14-123L0-118L14-123L14-120L0-114L-14-120Z" fill="#FFF8EA"/>';
const stole = '<path d="M-8-150L0-128L8-150L12-149L5-122V-74H-5V-122L-12-149Z" fill="#F6C65B"/>';
const choir = picture(
  'choir',
  linear('wall', [
    [0, '#F1D9B8'],
    [1, '#B9804F'],
  ]) +
    radial('light', [
      [0, '#FFF9E3', 0.95],
      [1, '#FFE3A6', 0],
    ]) +
    linear('floor', [
      [0, '#8A4B33'],
      [1, '#4E2620'],
    ]),
  fill('url(#wall)') +
    [190, 540, 890]
      .map((x, i) => {
        const wide = i === 1 ? 150 : 106;
        const top = i === 1 ? 36 : 90;
        const glass = ['#4E8FC0', '#E6A23C', '#B5476B', '#6AA874', '#7E57A8', '#F0C75E'];
        let parts = '';
        for (let row = 0; row < 7; row++)
          for (let column = 0; column < 3; column++)
            parts += `<rect x="${n(x - wide / 2 + (column * wide) / 3)}" y="${top + row * 48}" width="${n(wide / 3)}" height="48" fill="${pick(glass, row * 2 + column * 3 + i)}" stroke="#5B3A2E" stroke-width="3"/>`;
        const outline = `M${x - wide / 2} 400V${top + wide / 2}A${wide / 2} ${wide / 2} 0 0 1 ${x + wide / 2} ${top + wide / 2}V400Z`;
        return `<clipPath id="glass${i}"><path d="${outline}"/></clipPath><g clip-path="url(#glass${i})">${parts}</g><path d="${outline}" fill="none" stroke="#FFF3DC" stroke-width="11"/>`;
      })
      .join('') +
    `<circle cx="540" cy="250" r="440" fill="url(#light)" opacity=".75"/>${beam([540, -30], [540, 720], 420, '#FFF6D8', 0.35)}` +
    `<path d="M0 560H${WIDTH}V${HEIGHT}H0Z" fill="url(#floor)"/>` +
    [
      { y: 560, size: 1.42, from: 186, step: 118, count: 7 },
      { y: 628, size: 1.6, from: 130, step: 117, count: 8 },
      { y: 706, size: 1.8, from: 170, step: 124, count: 7 },
    ]
      .flatMap(({ y, size, from, step, count }, row) =>
        Array.from({ length: count }, (_, i) =>
          put(
            from + i * step,
            y,
            size,
            person({
              skin: pick(SKINS, i * 3 + row),
              hair: pick(HAIRS, i + row * 3),
              hairColor: HAIR,
              wear: 'robe',
              face: 'singing',
              tilt: ((i * 5 + row) % 7) - 3,
              top: row % 2 ? '#6A2C82' : '#5B2172',
              bottom: row % 2 ? '#6A2C82' : '#5B2172',
              left: [-10, -114],
              right: [10, -114],
            }) +
              stole +
              folder,
          ),
        ),
      )
      .join(''),
);

const dish = (x: number, y: number, size: number, food: string, bits: string): string =>
  put(
    x,
    y,
    size,
    `<ellipse cy="10" rx="46" ry="12" fill="#8A5A5A" opacity=".25"/><path d="M-44-8C-40 16 40 16 44-8Z" fill="#2F6F8F"/><ellipse cy="-8" rx="44" ry="11" fill="#F6F0E6"/><path d="M-36-9C-30-34 30-34 36-9C20-1-20-1-36-9Z" fill="${food}"/><g fill="${bits}"><circle cx="-14" cy="-20" r="4.5"/><circle cx="4" cy="-24" r="4.5"/><circle cx="16" cy="-15" r="4.5"/><circle cx="-4" cy="-12" r="4"/></g>`,
  );
const cup = (x: number, y: number): string =>
  `<path d="M${x - 11} ${y - 34}H${x + 11}L${x + 8} ${y}H${x - 8}Z" fill="#FFB64A" opacity=".9"/><path d="M${x - 11} ${y - 34}H${x + 11}L${x + 10} ${y - 26}H${x - 10}Z" fill="#fff" opacity=".8"/>`;
const guests: Person[] = [
  { top: '#D9537A', hair: 'wrap', hairColor: '#7B2348' },
  { top: '#3F77B5', hair: 'short', right: [34, -160] },
  { top: '#F0B43A', hair: 'round' },
  { top: '#FFF8EC', hair: 'bald', left: [-34, -158] },
  { top: '#2F7F79', hair: 'braids' },
  { top: '#A83E2C', hair: 'short' },
];
const meal = picture(
  'meal',
  linear('sky', [
    [0, '#F9D9A0'],
    [1, '#F4A96A'],
  ]) +
    linear('cloth', [
      [0, '#FFFDF8'],
      [1, '#EAD7C3'],
    ]) +
    radial('lamp', [
      [0, '#FFF9DC'],
      [0.3, '#FFE08A', 0.8],
      [1, '#FFD27A', 0],
    ]),
  fill('url(#sky)') +
    '<path d="M0 350Q280 290 560 330T1080 320V720H0Z" fill="#7FA35A"/>' +
    tree(90, 470, 2.6, '#7DA450', '#4F7B42', 4) +
    tree(1000, 470, 2.7, '#7DA450', '#4F7B42', 21) +
    tree(540, 380, 1.2, '#93B463', '#67914E', 9) +
    '<path d="M0 60Q270 190 540 110T1080 70" fill="none" stroke="#4A2E2A" stroke-width="3"/>' +
    [60, 170, 290, 410, 540, 670, 790, 910, 1020]
      .map((x) => {
        const t = (x % 540) / 540;
        const [from, middle, to] = x < 540 ? [60, 190, 110] : [110, 30, 70];
        const y = (1 - t) ** 2 * from! + 2 * t * (1 - t) * middle! + t * t * to!;
        return `<circle cx="${x}" cy="${n(y + 16)}" r="40" fill="url(#lamp)"/><circle cx="${x}" cy="${n(y + 16)}" r="9" fill="#FFF6CF"/>`;
      })
      .join('') +
    guests
      .map((look, i) =>
        put(
          128 + i * 165,
          i % 2 ? 742 : 728,
          2.16,
          person({
            hairColor: HAIR,
            ...look,
            skin: pick(SKINS, i * 2 + 1),
            face: 'smiling',
            tilt: i % 2 ? -7 : 7,
            wear: i % 2 ? 'trousers' : 'dress',
            bottom: look.top,
          }),
        ),
      )
      .join('') +
    `<path d="M-20 492H1100L1140 720H-60Z" fill="url(#cloth)"/><path d="M-20 492H1100V500H-20Z" fill="#fff"/><path d="M-60 640H1140V668H-60Z" fill="#D9537A" opacity=".75"/><path d="M-60 678H1140V686H-60Z" fill="#F0B43A" opacity=".9"/>` +
    dish(130, 560, 1.6, '#E0672C', '#4F8A47') +
    dish(330, 590, 1.75, '#F2D277', '#B5471F') +
    dish(760, 590, 1.75, '#E0672C', '#F6E3A0') +
    dish(960, 560, 1.6, '#6E9A4C', '#E0672C') +
    '<g transform="translate(546 586) scale(1.35)"><ellipse cy="18" rx="80" ry="12" fill="#8A5A5A" opacity=".25"/><path d="M-74 0H74L58 20H-58Z" fill="#9C5A32"/><circle cx="-42" cy="-12" r="21" fill="#F08A2E"/><circle cx="-4" cy="-16" r="23" fill="#D43F3A"/><circle cx="36" cy="-12" r="21" fill="#F3B43C"/><circle cx="14" cy="-38" r="18" fill="#7DA450"/><path d="M-70-4C-60-34-20-54 20-56C-16-40-40-20-50 4Z" fill="#F6CF4E"/></g>' +
    [232, 432, 660, 866].map((x, i) => cup(x, i % 2 ? 616 : 560)).join(''),
);

const rings = (x: number, y: number, wide: number): string =>
  [1, 1.5, 2.1]
    .map(
      (k, i) =>
        `<ellipse cx="${x}" cy="${y}" rx="${n(wide * k)}" ry="${n(wide * k * 0.17)}" fill="none" stroke="#FFF3D6" stroke-width="${3 - i * 0.7}" stroke-opacity="${0.75 - i * 0.2}"/>`,
    )
    .join('');
const baptism = picture(
  'baptism',
  linear('sky', [
    [0, '#7FB2D6'],
    [0.55, '#F7D9B0'],
    [1, '#FBC07C'],
  ]) +
    linear('water', [
      [0, '#F2C48C'],
      [0.25, '#7FB0C0'],
      [1, '#23587A'],
    ]) +
    radial('sun', [
      [0, '#FFFDF0'],
      [0.2, '#FFF0C0'],
      [1, '#FFE0A0', 0],
    ]) +
    `<clipPath id="above"><path d="M0 0H${WIDTH}V566H0Z"/></clipPath>`,
  fill('url(#sky)') +
    '<circle cx="760" cy="260" r="230" fill="url(#sun)"/>' +
    '<path d="M0 330Q160 240 330 290T640 300T1080 250V420H0Z" fill="#7B93A8" opacity=".8"/><path d="M0 360Q220 310 420 346T1080 330V430H0Z" fill="#5F8A6A"/>' +
    tree(60, 410, 1.5, '#6E9A54', '#3F7048', 3) +
    tree(190, 400, 1, '#7BA65C', '#487A4C', 6) +
    tree(1010, 404, 1.5, '#6E9A54', '#3F7048', 15) +
    '<path d="M0 400H1080V720H0Z" fill="url(#water)"/><path d="M0 398Q120 386 300 404Q200 428 0 430Z" fill="#D9BC8C"/>' +
    [
      [40, 'wrap', '#D9537A'],
      [84, 'short', '#3F77B5'],
      [128, 'round', '#F0B43A'],
      [170, 'bun', '#7A4AA0'],
      [212, 'short', '#FFF8EC'],
    ]
      .map(([x, hair, top], i) =>
        put(
          Number(x),
          418,
          0.62,
          person({
            skin: pick(SKINS, i + 2),
            hair: hair as Person['hair'],
            hairColor: HAIR,
            top: String(top),
            bottom: i % 2 ? '#2E4057' : String(top),
            wear: i % 2 ? 'trousers' : 'dress',
            ...(i % 2 === 0 && { right: [22, -196] as const, left: [-22, -196] as const }),
          }),
        ),
      )
      .join('') +
    Array.from(
      { length: 9 },
      (_, i) =>
        `<ellipse cx="${760 + ((i * 37) % 30) - 15}" cy="${412 + i * 16}" rx="${70 - i * 5}" ry="3.4" fill="#FFF3CF" opacity="${n(0.75 - i * 0.07)}"/>`,
    ).join('') +
    (() => {
      const chance = seeded(6);
      return Array.from({ length: 46 }, () => {
        const y = 440 + chance() * 270;
        const wide = (y - 400) * 0.2 + 12;
        const x = chance() * WIDTH;
        return `<path d="M${n(x)} ${n(y)}q${n(wide / 2)} -4 ${n(wide)} 0" stroke="#FFF6E0" stroke-opacity="${n(0.2 + chance() * 0.35)}" stroke-width="2.4" fill="none" stroke-linecap="round"/>`;
      }).join('');
    })() +
    `<g clip-path="url(#above)">${put(
      400,
      790,
      2.5,
      person({
        skin: SKINS[0],
        hairColor: HAIR,
        top: '#5B2172',
        bottom: '#5B2172',
        wear: 'robe',
        face: 'smiling',
        tilt: 8,
        right: [46, -118],
        left: [-26, -206],
        hands: 'open',
      }),
    )}${put(
      694,
      790,
      2.42,
      person({
        skin: SKINS[3],
        hairColor: HAIR,
        hair: 'bun',
        top: '#5B2172',
        bottom: '#5B2172',
        wear: 'robe',
        face: 'smiling',
        tilt: -8,
        left: [-42, -116],
      }),
    )}${put(546, 806, 2.4, person({ skin: SKINS[5], hairColor: HAIR, hair: 'round', top: '#FFFDF8', bottom: '#FFFDF8', wear: 'dress', face: 'smiling', left: [14, -124], right: [-14, -124], hands: 'closed' }))}</g>` +
    `<path d="M320 566H780C760 600 720 640 690 676H410C380 640 340 600 320 566Z" fill="#3F2A60" opacity=".3" filter="url(#haze)"/><path d="M500 566H592L580 660H512Z" fill="#fff" opacity=".35" filter="url(#soft)"/>` +
    rings(400, 568, 62) +
    rings(546, 570, 58) +
    rings(694, 568, 60),
);

const player = (x: number, y: number, size: number, team: string, look: Person): string =>
  `<ellipse cx="${x}" cy="${y}" rx="${n(size * 36)}" ry="${n(size * 6)}" fill="#1F4A2A" opacity=".35"/>${put(x, y, size, person({ hairColor: HAIR, top: team, bottom: '#FFFFFF', wear: 'shorts', ...look }))}`;
const football = picture(
  'football',
  linear('sky', [
    [0, '#6FB4E0'],
    [1, '#E8F3EA'],
  ]) +
    linear('grass', [
      [0, '#8CC063'],
      [1, '#3F8B45'],
    ]),
  fill('url(#sky)') +
    '<g fill="#fff" opacity=".85" filter="url(#soft)"><ellipse cx="250" cy="96" rx="120" ry="22"/><ellipse cx="300" cy="78" rx="62" ry="26"/><ellipse cx="700" cy="130" rx="96" ry="18"/></g>' +
    '<path d="M0 300Q220 210 460 270T1080 230V360H0Z" fill="#8FB7A0"/>' +
    tree(70, 352, 1.3, '#6FA94E', '#3F7B42', 5) +
    tree(200, 346, 1, '#7DB556', '#45824A', 8) +
    tree(560, 342, 0.9, '#7DB556', '#45824A', 10) +
    tree(690, 344, 1.1, '#6FA94E', '#3F7B42', 12) +
    '<path d="M0 340H1080V720H0Z" fill="url(#grass)"/>' +
    [0, 2, 4]
      .map(
        (i) =>
          `<path d="M0 ${[372, 0, 440, 0, 566][i]}H1080V${[402, 0, 494, 0, 650][i]}H0Z" fill="#fff" opacity=".08"/>`,
      )
      .join('') +
    '<path d="M0 404H1080M300 404Q420 470 200 720" stroke="#fff" stroke-width="5" fill="none" opacity=".75"/>' +
    '<g stroke="#fff" fill="none"><path d="M830 410V236H1120M830 236L900 210H1120" stroke-width="9" stroke-linecap="round"/>' +
    Array.from(
      { length: 12 },
      (_, i) =>
        `<path d="M${836 + i * 24} 238V404M834 ${246 + i * 14}H1100" stroke-width="1.4" opacity=".7"/>`,
    ).join('') +
    '</g>' +
    player(944, 424, 1.02, '#F0B43A', {
      skin: SKINS[2],
      left: [-48, -176],
      right: [48, -176],
      hands: 'open',
      bottom: '#23324A',
      feet: [
        [-20, -3],
        [20, -3],
      ],
    }) +
    player(420, 470, 1.1, '#2F6FB0', {
      skin: SKINS[4],
      left: [-34, -118],
      right: [36, -128],
      feet: [
        [-26, -16],
        [18, -3],
      ],
      tilt: 6,
    }) +
    player(150, 560, 1.5, '#D43F3A', {
      skin: SKINS[1],
      hair: 'round',
      left: [-38, -120],
      right: [34, -140],
      feet: [
        [-16, -3],
        [26, -22],
      ],
      tilt: 4,
    }) +
    player(800, 600, 1.62, '#2F6FB0', {
      skin: SKINS[5],
      left: [-40, -138],
      right: [34, -116],
      feet: [
        [-28, -12],
        [16, -3],
      ],
      chest: [-6, -142],
      tilt: -8,
    }) +
    player(520, 664, 1.95, '#D43F3A', {
      skin: SKINS[0],
      hair: 'short',
      left: [-46, -146],
      right: [42, -112],
      chest: [-8, -141],
      feet: [
        [-14, -3],
        [44, -30],
      ],
      tilt: 8,
    }) +
    '<ellipse cx="664" cy="668" rx="32" ry="6" fill="#1F4A2A" opacity=".35"/><g transform="translate(660 626)"><circle r="27" fill="#fff"/><path d="M0-10L10-3L6 9H-6L-10-3ZM0-27L8-22L0-16L-8-22ZM26-6L20 2L15-5L20-14ZM-26-6L-20 2L-15-5L-20-14ZM15 22L9 15L14 9L22 13ZM-15 22L-9 15L-14 9L-22 13Z" fill="#23202A"/></g>' +
    '<g fill="#2F6B35">' +
    Array.from(
      { length: 24 },
      (_, i) => `<path d="M${(i * 97) % 1080} ${700 - ((i * 53) % 70)}l4-16l3 12l5-18l2 22Z" opacity=".6"/>`,
    ).join('') +
    '</g>',
);

/** Everybody's hands meet the neighbours' half way. */
const circle = (count: number, [cx, cy]: Point, rx: number, ry: number): string => {
  const colors = [
    '#D9537A',
    '#FFF3E0',
    '#3F77B5',
    '#F0B43A',
    '#7A4AA0',
    '#2F7F79',
    '#E0672C',
    '#C9D6E6',
    '#A81E35',
    '#6E9A54',
  ];
  const people = Array.from({ length: count }, (_, i) => {
    const angle = ((i + 0.5) / count) * Math.PI * 2;
    const y = cy + ry * Math.sin(angle);
    return {
      i,
      x: cx + rx * Math.cos(angle),
      y,
      size: 1.16 + ((y - cy) / ry) * 0.3,
      near: Math.sin(angle) > 0.1,
    };
  });
  return [...people]
    .sort((a, b) => a.y - b.y)
    .map(({ i, x, y, size, near }) => {
      const [one, other] = [people[(i + 1) % count]!, people[(i + count - 1) % count]!];
      const to = (next: { x: number; y: number }): Point => [
        (next.x - x) / 2 / size,
        (next.y - y) / 2 / size - 90,
      ];
      const [left, right] = (one.x < other.x ? [to(one), to(other)] : [to(other), to(one)]) as [Point, Point];
      const skirt = i % 3 === 1;
      return put(
        x,
        y,
        size,
        person({
          skin: pick(SKINS, i * 2),
          hair: pick(HAIRS, i + 1),
          hairColor: i % 8 === 0 ? '#7B2348' : HAIR,
          top: pick(colors, i),
          bottom: skirt ? pick(colors, i) : '#2B2A42',
          wear: skirt ? 'dress' : 'trousers',
          face: 'quiet',
          look: near ? 'away' : undefined,
          tilt: near ? 0 : (i % 3) * 4 - 4,
          left: [Math.min(left[0], -22), left[1]],
          right: [Math.max(right[0], 22), right[1]],
        }),
      );
    })
    .join('');
};
const prayer = picture(
  'prayer',
  linear('sky', [
    [0, '#2A1C56'],
    [0.5, '#8C4A86'],
    [0.85, '#F2A071'],
  ]) +
    radial(
      'grass',
      [
        [0, '#E0B45C'],
        [0.35, '#7E7F4A'],
        [1, '#2A3A3A'],
      ],
      [0.5, 0.42, 0.62],
    ) +
    radial('lamp', [
      [0, '#FFF6D0'],
      [0.25, '#FFD470', 0.8],
      [1, '#FFB84A', 0],
    ]),
  fill('url(#sky)') +
    '<path d="M0 330Q240 250 480 300T1080 280V420H0Z" fill="#5B3768"/>' +
    tree(110, 400, 2.1, '#4E3B5E', '#33264A', 5) +
    tree(980, 400, 2.2, '#4E3B5E', '#33264A', 13) +
    '<path d="M0 380Q540 350 1080 380V720H0Z" fill="url(#grass)"/><circle cx="540" cy="520" r="330" fill="url(#lamp)" opacity=".7"/>' +
    '<g transform="translate(540 540)"><ellipse cy="4" rx="40" ry="8" fill="#3A2426" opacity=".5"/><path d="M-22-56H22L26 0H-26Z" fill="#FFE08A"/><path d="M-26-60H26V-54H-26ZM-28-2H28V6H-28ZM-22-56L-24 0M22-56L24 0M0-56V0" stroke="#4A2E2A" stroke-width="4" fill="#4A2E2A"/><path d="M-16-60Q0-84 16-60" stroke="#4A2E2A" stroke-width="4" fill="none"/><path d="M0-42C10-28 8-14 0-12C-8-14-10-28 0-42Z" fill="#F28C0F"/></g>' +
    circle(12, [540, 575], 330, 108),
);

export const pictures: Picture[] = [choir, meal, baptism, football, prayer];
