// Pictures without people, or with people far away, for the messages and events of the demonstration church.
import { person, put } from './figure.ts';
import { beam } from './scene.ts';
import { blur, linear, n, type Picture, page, radial, seeded } from './svg.ts';

export const WIDTH = 1080;
export const HEIGHT = 720;

export const picture = (name: string, defs: string, body: string): Picture => ({
  file: `supabase/seed/pictures/${name}.jpg`,
  width: WIDTH,
  height: HEIGHT,
  quality: 80,
  svg: () => page(WIDTH, HEIGHT, `<defs>${defs}${blur('soft', 3)}${blur('haze', 18)}</defs>${body}`),
});

export const fill = (paint: string): string => `<rect width="${WIDTH}" height="${HEIGHT}" fill="${paint}"/>`;

/** A round tree; `leaf` is its lit side, `shade` the other. */
export const tree = (
  x: number,
  ground: number,
  size: number,
  leaf: string,
  shade: string,
  seed: number,
): string => {
  const chance = seeded(seed);
  const balls = (color: string, dx: number, dy: number, count: number, wide: number) =>
    Array.from({ length: count }, () => {
      const angle = chance() * Math.PI * 2;
      const away = Math.sqrt(chance()) * wide;
      return `<circle cx="${n(dx + away * Math.cos(angle) * 1.15)}" cy="${n(dy + away * Math.sin(angle) * 0.8)}" r="${n(15 + chance() * 11)}" fill="${color}"/>`;
    }).join('');
  return put(
    x,
    ground,
    size,
    `<path d="M-6 0C-4-30-5-60-3-96H4C5-60 5-30 8 0ZM0-60L-24-92L-20-95L2-68ZM2-50L26-86L22-89L0-58Z" fill="#3A2426"/>${balls(shade, 0, -118, 26, 50)}${balls(leaf, -10, -130, 16, 38)}`,
  );
};

/** An acacia: a flat crown on a forked trunk. */
const acacia = (x: number, ground: number, size: number, color: string): string =>
  put(
    x,
    ground,
    size,
    `<path fill="${color}" d="M-5 0C-3-30-8-52-40-84L-36-88C-12-70-4-60 0-46C4-64 14-76 40-92L43-88C18-66 8-40 8 0ZM-86-84C-80-100-50-108-20-106C0-118 40-118 56-106C80-106 98-98 94-88C60-80 30-86 0-82C-30-78-60-76-86-84Z"/>`,
  );

const stars = (seed: number, count: number, depth: number): string => {
  const chance = seeded(seed);
  return Array.from(
    { length: count },
    () =>
      `<circle cx="${n(chance() * WIDTH)}" cy="${n(chance() * depth)}" r="${n(0.7 + chance() * 1.5)}" fill="#FFF6DE" opacity="${n(0.3 + chance() * 0.6)}"/>`,
  ).join('');
};

const arch = (x: number, y: number, width: number, height: number, paint: string): string =>
  `<path d="M${x - width / 2} ${y}V${y - height + width / 2}A${width / 2} ${width / 2} 0 0 1 ${x + width / 2} ${y - height + width / 2}V${y}Z" fill="${paint}"/>`;
const panes = (x: number, y: number, width: number, height: number): string =>
  `${arch(x, y, width + 12, height + 6, '#F1DCCB')}${arch(x, y, width, height, 'url(#lamp)')}<path d="M${x} ${y}V${y - height}M${x - width / 2} ${y - height * 0.36}H${x + width / 2}M${x - width / 2} ${y - height * 0.66}H${x + width / 2}" stroke="#8A4A2C" stroke-width="3"/>`;

const church = picture(
  'church',
  linear('sky', [
    [0, '#1E0B3C'],
    [0.42, '#5E2A73'],
    [0.68, '#D2655E'],
    [0.86, '#F9B25B'],
    [1, '#FFD68A'],
  ]) +
    linear(
      'wall',
      [
        [0, '#E9CDBB'],
        [1, '#A77C86'],
      ],
      [0, 0, 1, 0.3],
    ) +
    linear('roof', [
      [0, '#5B2A4E'],
      [1, '#2C1236'],
    ]) +
    radial(
      'lamp',
      [
        [0, '#FFF6CF'],
        [0.6, '#FFC95E'],
        [1, '#F29A2E'],
      ],
      [0.5, 0.6, 0.7],
    ) +
    linear('grass', [
      [0, '#3C3A46'],
      [1, '#17111F'],
    ]),
  fill('url(#sky)') +
    stars(3, 90, 330) +
    '<path d="M0 500Q180 410 380 460T760 440T1080 470V720H0Z" fill="#5A2A5E" opacity=".75"/><path d="M0 540Q280 500 560 520T1080 520V720H0Z" fill="url(#grass)"/>' +
    tree(150, 590, 1.7, '#3E3348', '#261C33', 8) +
    tree(965, 585, 1.9, '#3E3348', '#261C33', 12) +
    '<path d="M330 350L560 210L790 350V590H330Z" fill="url(#wall)"/><path d="M306 366L560 196L814 366L800 382L560 226L320 382Z" fill="url(#roof)"/>' +
    '<path d="M724 590V236H848V590Z" fill="#D7B4AC"/><path d="M786 590V236H848V590Z" fill="#A97F8B"/><path d="M708 240L786 118L864 240Z" fill="url(#roof)"/><path d="M783 120V64H789V120ZM768 80H804V86H768Z" fill="#FFE2A0"/>' +
    panes(786, 350, 38, 74) +
    panes(786, 500, 34, 70) +
    panes(404, 512, 46, 112) +
    panes(656, 512, 46, 112) +
    `<circle cx="560" cy="318" r="37" fill="#F1DCCB"/><circle cx="560" cy="318" r="31" fill="url(#lamp)"/><path d="M560 287V349M529 318H591M538 296L582 340M582 296L538 340" stroke="#8A4A2C" stroke-width="3"/>` +
    arch(530, 590, 98, 172, '#F1DCCB') +
    arch(530, 590, 82, 162, 'url(#lamp)') +
    '<path d="M489 590L496 470L530 436V590ZM571 590L564 470" fill="#7C3F2A" opacity=".55"/>' +
    '<path d="M489 590H571L700 720H360Z" fill="#F6B45E" opacity=".55" filter="url(#soft)"/><path d="M489 590H571L660 720H400Z" fill="#D9A184" opacity=".6"/>' +
    '<g filter="url(#haze)" opacity=".55"><circle cx="530" cy="540" r="90" fill="#FFC765"/><circle cx="404" cy="460" r="46" fill="#FFC765"/><circle cx="656" cy="460" r="46" fill="#FFC765"/></g>' +
    put(452, 672, 0.62, person({ skin: '#1F0E22', wear: 'dress', hair: 'wrap', right: [30, -92] })) +
    put(492, 676, 0.4, person({ skin: '#1F0E22', headSize: 1.35, left: [-24, -128] })) +
    put(618, 660, 0.6, person({ skin: '#1F0E22' })) +
    put(650, 662, 0.56, person({ skin: '#1F0E22', wear: 'skirt', hair: 'bun' })) +
    put(560, 622, 0.42, person({ skin: '#2A1226', wear: 'dress', hair: 'round' })),
);

const hill = (seed: number, y: number, wave: number, paint: string): string => {
  const chance = seeded(seed);
  let d = `M0 ${y}`;
  for (let x = 0; x < WIDTH; x += 180)
    d += `S${x + 90 + chance() * 30} ${n(y - wave + chance() * wave * 2)} ${x + 180} ${n(y - wave / 2 + chance() * wave)}`;
  return `<path d="${d}V720H0Z" fill="${paint}"/>`;
};
const sunrise = picture(
  'sunrise',
  linear('sky', [
    [0, '#4B4E92'],
    [0.34, '#B56A93'],
    [0.58, '#F79A62'],
    [0.78, '#FFD58B'],
  ]) +
    radial('sun', [
      [0, '#FFFDF0'],
      [0.14, '#FFF3C4'],
      [0.3, '#FFDD8E', 0.65],
      [1, '#FFC56E', 0],
    ]) +
    linear('far', [
      [0, '#C98292'],
      [1, '#F2B48C'],
    ]) +
    linear('mid', [
      [0, '#8E5880'],
      [1, '#D48D83'],
    ]) +
    linear('near', [
      [0, '#57386B'],
      [1, '#8F5972'],
    ]) +
    linear('front', [
      [0, '#33213F'],
      [1, '#1B1026'],
    ]),
  fill('url(#sky)') +
    '<circle cx="640" cy="365" r="360" fill="url(#sun)"/><circle cx="640" cy="365" r="46" fill="#FFFBE6"/>' +
    '<g fill="#FFE3C2" opacity=".5" filter="url(#soft)"><path d="M80 170Q240 148 400 172Q260 182 80 170ZM700 120Q860 96 1020 126Q880 138 700 120ZM330 250Q470 236 600 254Q470 264 330 250Z"/></g>' +
    hill(4, 420, 34, 'url(#far)') +
    hill(14, 484, 30, 'url(#mid)') +
    '<path d="M0 520Q400 480 1080 526V560Q500 520 0 556Z" fill="#FFE2B4" opacity=".4" filter="url(#haze)"/>' +
    hill(23, 556, 28, 'url(#near)') +
    hill(31, 640, 22, 'url(#front)') +
    acacia(226, 650, 1.75, '#24162F') +
    acacia(880, 640, 1.1, '#24162F') +
    '<g fill="none" stroke="#4A2C56" stroke-width="3.4" stroke-linecap="round"><path d="M430 210Q442 198 452 210Q464 198 476 208M500 176Q509 167 517 176Q526 167 535 174M388 262Q396 254 403 262Q411 254 418 260"/></g>',
);

const bible = picture(
  'bible',
  linear('wood', [
    [0, '#9B5E37'],
    [1, '#5E321F'],
  ]) +
    linear(
      'left',
      [
        [0, '#E8D3B2'],
        [0.12, '#FFF7E6'],
        [0.86, '#FBEBCF'],
        [1, '#C9A985'],
      ],
      [0, 0, 1, 0],
    ) +
    linear(
      'right',
      [
        [0, '#C9A985'],
        [0.14, '#FFF5E0'],
        [0.9, '#FFFBF0'],
        [1, '#E8D3B2'],
      ],
      [0, 0, 1, 0],
    ) +
    linear('cover', [
      [0, '#4E1A56'],
      [1, '#2A0A33'],
    ]),
  (() => {
    const chance = seeded(9);
    let grain = '';
    for (let y = 14; y < HEIGHT; y += 13)
      grain += `<path d="M0 ${y}Q${n(300 + chance() * 200)} ${n(y - 8 + chance() * 16)} 1080 ${n(y + chance() * 8)}" stroke="#3E1D12" stroke-opacity="${n(0.08 + chance() * 0.2)}" stroke-width="${n(1 + chance() * 2)}" fill="none"/>`;
    let text = '';
    for (const side of [-1, 1]) {
      for (let column = 0; column < 2; column++) {
        for (let row = 0; row < 19; row++) {
          const y = -158 + row * 17.5;
          const from = side * 26 + (side < 0 ? -344 + column * 172 : column * 172);
          const indent = row % 6 === 0 ? 16 : 0;
          const end = row % 6 === 5 ? 70 + chance() * 40 : 148;
          const sag = (x: number) => n(y + 16 * Math.cos((Math.abs(x) / 400) * Math.PI * 0.9));
          const middle = from + end / 2;
          text += `<path d="M${n(from + indent)} ${sag(from + indent)}Q${n(middle)} ${sag(middle)} ${n(from + end)} ${sag(from + end)}" stroke="${row === 0 ? '#A3352C' : '#6B5546'}" stroke-width="${row === 0 ? 6 : 4}" stroke-opacity=".62" stroke-dasharray="${n(20 + chance() * 22)} 5 ${n(12 + chance() * 16)} 5" fill="none"/>`;
        }
      }
    }
    return (
      fill('url(#wood)') +
      grain +
      '<g transform="translate(500 392) rotate(-5) scale(.94)"><path d="M-420-196H420V236H-420Z" fill="#1A0A12" opacity=".5" filter="url(#haze)" transform="translate(14 22)"/><path d="M-414-196Q-412-206-400-206H400Q412-206 414-196V214Q412 226 400 226H-400Q-412 226-414 214Z" fill="url(#cover)"/>' +
      '<path d="M0-176C-110-214-280-212-396-196V206C-280 190-110 190 0 222C110 190 280 190 396 206V-196C280-212 110-214 0-176Z" fill="#D9BE97"/>' +
      '<path d="M0-184C-110-222-280-220-388-204V196C-280 180-110 180 0 212Z" fill="url(#left)"/><path d="M0-184C110-222 280-220 388-204V196C280 180 110 180 0 212Z" fill="url(#right)"/>' +
      `${text}<path d="M18-184C30-60 24 90 34 262L46 250L58 264C46 90 50-60 36-190Z" fill="#B3263C"/></g>` +
      beam([1050, -60], [330, 760], 320, '#FFE9B8', 0.55) +
      beam([760, -80], [60, 740], 130, '#FFE9B8', 0.35) +
      '<g transform="translate(972 108)"><circle r="82" fill="#1A0A12" opacity=".4" filter="url(#haze)" cx="10" cy="14"/><circle r="78" fill="#EFE6DA"/><circle r="60" fill="#FFFDF8"/><circle r="52" fill="#5B2E1B"/><path d="M-30-24Q0-44 30-20" stroke="#B9794E" stroke-width="6" stroke-linecap="round" fill="none" opacity=".8"/><path d="M64 34Q108 44 96 76Q70 92 44 62" fill="none" stroke="#EFE6DA" stroke-width="15"/></g>' +
      '<g transform="translate(96 600) rotate(-28)" fill="#4E7A4A"><path d="M0 0C40-34 90-34 130 0C90 26 40 26 0 0Z"/><path d="M-10 10C10-40 50-74 96-82C88-38 50 0-10 10Z" fill="#6E9A5C"/></g>'
    );
  })(),
);

const petals = (count: number, length: number, width: number, color: string, middle: string): string =>
  `${Array.from({ length: count }, (_, i) => `<path transform="rotate(${n((360 / count) * i)})" d="M0 0C${-width}${-length * 0.45} ${-width * 0.8}${-length} 0${-length}S${width}${-length * 0.45} 0 0Z" fill="${color}"/>`).join('')}<circle r="${n(length * 0.24)}" fill="${middle}"/>`;
const flower = (x: number, y: number, size: number, kind: number): string => {
  const [light, deep, middle] = [
    ['#FFF6EA', '#F3D9C2', '#F2B33D'],
    ['#F58FA6', '#D75478', '#7A1F3D'],
    ['#F9B24A', '#E2801F', '#7A3A12'],
    ['#B689D9', '#7E4BAE', '#F7D271'],
  ][kind]!;
  return put(
    x,
    y,
    size,
    `<g transform="rotate(${n((x * 7 + y) % 60)})">${petals(9, 52, 15, deep!, middle!)}<g transform="rotate(20)">${petals(9, 40, 12, light!, middle!)}</g></g>`,
  );
};
const flowers = picture(
  'flowers',
  linear(
    'wall',
    [
      [0, '#F6E3D3'],
      [1, '#E2BCA8'],
    ],
    [0, 0, 1, 1],
  ) +
    linear('table', [
      [0, '#FFF9F1'],
      [1, '#E9D6C6'],
    ]) +
    linear(
      'vase',
      [
        [0, '#7B3A86'],
        [0.35, '#5B1F66'],
        [1, '#2E0A36'],
      ],
      [0, 0, 1, 0],
    ),
  fill('url(#wall)') +
    '<g opacity=".6" filter="url(#soft)"><path d="M90-20L360-20L520 560L250 560Z" fill="#FFF7E4"/><path d="M420-20L520-20L690 560L590 560Z" fill="#FFF7E4"/></g><path d="M0 560H1080V720H0Z" fill="url(#table)"/>' +
    '<ellipse cx="580" cy="654" rx="190" ry="24" fill="#8A5A5A" opacity=".35" filter="url(#haze)"/>' +
    [
      [540, 90],
      [400, 150],
      [680, 130],
      [300, 260],
      [790, 250],
      [250, 350],
      [830, 360],
      [470, 60],
      [620, 60],
    ]
      .map(
        ([x, y]) =>
          `<path d="M540 470Q${n((540 + x!) / 2 + (x! < 540 ? -20 : 20))} ${n((470 + y!) / 2)} ${x} ${y}" stroke="#4F7A4E" stroke-width="7" fill="none"/><path transform="translate(${x} ${y}) rotate(${n((Math.atan2(y! - 470, x! - 540) * 180) / Math.PI)})" d="M-70 0C-40-34 10-32 44 0C10 26-40 28-70 0Z" fill="${x! % 4 ? '#5F8F5B' : '#42704A'}"/>`,
      )
      .join('') +
    [
      [360, 250, 1.25, 1],
      [700, 230, 1.3, 2],
      [540, 150, 1.35, 0],
      [440, 330, 1.4, 2],
      [640, 330, 1.45, 1],
      [540, 260, 1.3, 3],
      [300, 360, 1, 0],
      [770, 340, 1.05, 0],
      [450, 190, 0.95, 3],
      [640, 160, 0.9, 1],
      [540, 396, 1.35, 0],
      [390, 420, 0.95, 3],
      [700, 424, 1, 3],
    ]
      .map(([x, y, size, kind]) => flower(x!, y!, size!, kind!))
      .join('') +
    '<path d="M452 448H628C622 476 640 500 650 550C660 610 636 652 600 658H480C444 652 420 610 430 550C440 500 458 476 452 448Z" fill="url(#vase)"/><path d="M446 440H634V458H446Z" fill="#8E4C9A"/><path d="M470 500C452 540 452 590 470 626" stroke="#fff" stroke-opacity=".35" stroke-width="9" stroke-linecap="round" fill="none"/><path d="M431 548C480 562 600 562 649 548L652 566C600 580 480 580 429 566Z" fill="#F2B33D"/>' +
    flower(250, 640, 0.7, 1) +
    '<path d="M290 650Q340 662 390 652" stroke="#4F7A4E" stroke-width="6" fill="none" stroke-linecap="round"/>',
);

const student = (
  x: number,
  y: number,
  size: number,
  look: Parameters<typeof person>[0],
  bag: string,
): string =>
  put(
    x,
    y,
    size,
    `${person({ ...look, look: 'away' })}<path d="M-13-142Q0-150 13-142Q17-120 14-100Q0-94-14-100Q-17-120-13-142Z" fill="${bag}"/><path d="M-10-120Q0-114 10-120V-106Q0-101-10-106Z" fill="#fff" opacity=".22"/>`,
  );
const campus = picture(
  'campus',
  linear('sky', [
    [0, '#5FA6DA'],
    [0.7, '#CFE9F2'],
    [1, '#F6F1DC'],
  ]) +
    linear('wall', [
      [0, '#D98B5F'],
      [1, '#B9653F'],
    ]) +
    linear('lawn', [
      [0, '#8DBB62'],
      [1, '#4F8A47'],
    ]) +
    linear('path', [
      [0, '#F2DFC2'],
      [1, '#D9BC95'],
    ]),
  fill('url(#sky)') +
    '<g fill="#fff" opacity=".85" filter="url(#soft)"><ellipse cx="210" cy="120" rx="110" ry="24"/><ellipse cx="260" cy="102" rx="66" ry="28"/><ellipse cx="860" cy="90" rx="120" ry="22"/><ellipse cx="810" cy="74" rx="60" ry="26"/></g>' +
    '<path d="M0 440Q300 396 600 420T1080 410V720H0Z" fill="#6FA65A"/>' +
    '<path d="M150 250H930V470H150Z" fill="url(#wall)"/><path d="M130 232H950V256H130Z" fill="#F6E8D6"/><path d="M420 180L540 110L660 180V470H420Z" fill="#F3E1CB"/><path d="M400 186L540 100L680 186L672 198L540 120L408 198Z" fill="#8C3F2C"/><circle cx="540" cy="172" r="20" fill="#fff" stroke="#8C3F2C" stroke-width="5"/><path d="M540 172V160M540 172L549 176" stroke="#3A2426" stroke-width="3"/>' +
    [186, 250, 314, 378, 702, 766, 830, 894]
      .map(
        (x) =>
          `<path d="M${x - 17} 284H${x + 17}V344H${x - 17}ZM${x - 17} 376H${x + 17}V436H${x - 17}Z" fill="#4A7FA0" stroke="#F6E8D6" stroke-width="5"/><path d="M${x - 17} 300L${x + 8} 284H${x - 17}Z" fill="#fff" opacity=".4"/>`,
      )
      .join('') +
    [446, 494, 586, 634]
      .map(
        (x) =>
          `<path d="M${x - 8} 222H${x + 8}V470H${x - 8}Z" fill="#FFF8EC"/><path d="M${x + 2} 222H${x + 8}V470H${x + 2}Z" fill="#D9C4AA"/>`,
      )
      .join('') +
    '<path d="M506 470V330A34 34 0 0 1 574 330V470Z" fill="#5B2E26"/><path d="M424 210H656V224H424Z" fill="#FFF8EC"/><path d="M404 470H676V484H404ZM390 484H690V498H390Z" fill="#E9D6BC"/>' +
    '<path d="M0 486Q540 470 1080 486V720H0Z" fill="url(#lawn)"/><path d="M470 498H610L820 720H240Z" fill="url(#path)"/>' +
    tree(90, 540, 2.3, '#6FA94E', '#3F7B42', 5) +
    tree(990, 546, 2.4, '#7DB556', '#45824A', 17) +
    tree(300, 500, 1.1, '#7DB556', '#45824A', 7) +
    tree(790, 500, 1.15, '#6FA94E', '#3F7B42', 3) +
    put(520, 540, 0.5, person({ skin: '#5A3322', top: '#7A4AA0', bottom: '#2A2A3A', hairColor: '#1D1113' })) +
    put(
      556,
      542,
      0.5,
      person({ skin: '#6E4029', top: '#E98A7A', wear: 'dress', hair: 'bun', hairColor: '#1D1113' }),
    ) +
    '<g fill="#2E5A38" opacity=".25"><ellipse cx="460" cy="690" rx="60" ry="9"/><ellipse cx="580" cy="684" rx="60" ry="9"/><ellipse cx="700" cy="640" rx="44" ry="7"/></g>' +
    student(
      440,
      690,
      1.35,
      {
        skin: '#5A3322',
        top: '#E4572E',
        bottom: '#2E4057',
        hairColor: '#1D1113',
        feet: [
          [-12, -3],
          [9, -10],
        ],
      },
      '#2F6F8F',
    ) +
    student(
      566,
      684,
      1.3,
      {
        skin: '#6E4029',
        top: '#F4C95D',
        bottom: '#6A2C82',
        wear: 'skirt',
        hair: 'round',
        hairColor: '#1D1113',
        feet: [
          [-9, -10],
          [11, -3],
        ],
      },
      '#A23B5A',
    ) +
    student(
      694,
      642,
      1,
      { skin: '#4E2C1E', top: '#FFFFFF', bottom: '#3B5D7A', hairColor: '#1D1113' },
      '#3E7B4F',
    ),
);

export const pictures: Picture[] = [church, sunrise, bible, flowers, campus];
