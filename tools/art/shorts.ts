// The moving pictures of the demonstration church's short clips. Each is drawn anew for every moment, in seconds.
import { type Person, person, put } from './figure.ts';
import { tree } from './places.ts';
import { blur, linear, n, type Point, radial, seeded } from './svg.ts';

export const WIDE = 540;
export const HIGH = 960;

export interface Short {
  /** Also the name of its recorded words. */
  name: string;
  defs: string;
  draw(time: number): string;
}

const INK = '#1D1113';
const SKINS = ['#6E4029', '#4A2A1D', '#7B4A31', '#5A3322', '#845136'] as const;

/** How far something has come that happens between two moments; slow at both ends. */
const part = (time: number, from: number, to: number): number => {
  const share = Math.max(0, Math.min(1, (time - from) / (to - from)));
  return share * share * (3 - 2 * share);
};
/** Springs up a little too far and back. */
const pop = (time: number, from: number): number => {
  const t = time - from;
  return t <= 0 ? 0 : 1 - Math.exp(-7 * t) * Math.cos(13 * t);
};
const swing = (time: number, speed: number, far: number): number => Math.sin(time * speed) * far;

const rect = (x: number, y: number, w: number, h: number, paint: string, round = 0, more = ''): string =>
  `<rect x="${n(x)}" y="${n(y)}" width="${n(w)}" height="${n(h)}" rx="${round}" fill="${paint}" ${more}/>`;
const dot = (x: number, y: number, r: number, paint: string, more = ''): string =>
  `<circle cx="${n(x)}" cy="${n(y)}" r="${n(Math.max(0, r))}" fill="${paint}" ${more}/>`;
const way = (d: string, paint: string, more = ''): string => `<path d="${d}" fill="${paint}" ${more}/>`;
const line = (d: string, color: string, width: number, more = ''): string =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-linecap="round" stroke-linejoin="round" ${more}/>`;
const faded = (opacity: number, body: string): string =>
  opacity > 0 ? `<g opacity="${n(Math.min(1, opacity))}">${body}</g>` : '';
const turned = (x: number, y: number, angle: number, body: string, size = 1): string =>
  `<g transform="translate(${n(x)} ${n(y)}) rotate(${n(angle)}) scale(${n(size)})">${body}</g>`;
const heart = (x: number, y: number, size: number, color = '#F0477E'): string =>
  turned(x, y, 0, way('M0 9C-14-2-12-13-5-13C-2-13 0-10 0-8C0-10 2-13 5-13C12-13 14-2 0 9Z', color), size);
const sign = (x: number, y: number, size: number, text: string, color = '#FFFFFF'): string =>
  `<text x="${n(x)}" y="${n(y)}" font-size="${size}" font-weight="800" font-family="Arial" text-anchor="middle" fill="${color}">${text}</text>`;

/** A step of somebody who walks to the right; `phase` counts in radians. */
const step = (phase: number): Pick<Person, 'feet' | 'left' | 'right'> => {
  const [s, c] = [Math.sin(phase), Math.cos(phase)];
  return {
    feet: [
      [17 * s, -3 - 9 * Math.max(0, c)],
      [-17 * s, -3 - 9 * Math.max(0, -c)],
    ],
    left: [-14 - 17 * s, -88 - 4 * Math.abs(s)],
    right: [14 + 17 * s, -88 - 4 * Math.abs(s)],
  };
};

const steam = (x: number, y: number, time: number, size = 1): string =>
  [0, 1, 2]
    .map((i) => {
      const t = (time * 0.55 + i / 3) % 1;
      const bend = swing(time + i, 2.2, 9);
      return faded(
        0.5 * Math.sin(Math.PI * t),
        line(
          `M${n(x + (i - 1) * 13 * size)} ${n(y - t * 70 * size)}q${n(bend)} ${n(-16 * size)} 0 ${n(-32 * size)}`,
          '#FFFFFF',
          6 * size,
        ),
      );
    })
    .join('');

const stars = (seed: number, time: number, count: number, depth: number): string => {
  const chance = seeded(seed);
  return Array.from({ length: count }, () => {
    const [x, y, r, beat] = [chance() * WIDE, chance() * depth, 0.8 + chance() * 1.8, chance() * 6];
    return dot(x, y, r, '#FFF6DE', `opacity="${n(0.55 + 0.4 * Math.sin(time * 2.4 + beat))}"`);
  }).join('');
};

const bird = (x: number, y: number, time: number, size: number, color: string): string => {
  const lift = swing(time, 9, 7);
  return turned(x, y, 0, line(`M-20 ${n(-lift)}Q-9-9 0 0Q9-9 20 ${n(-lift)}`, color, 4), size);
};

const morning: Short = {
  name: 'good-that-you-are-here',
  defs:
    linear('sky', [
      [0, '#FBC15E'],
      [0.55, '#FFE2A6'],
      [1, '#FFF3D6'],
    ]) +
    radial('glow', [
      [0, '#FFFDF2'],
      [0.35, '#FFE49A'],
      [1, '#FFD98A', 0],
    ]) +
    linear('wall', [
      [0, '#E58A62'],
      [1, '#C8604A'],
    ]),
  draw(t) {
    const sun = 560 - 190 * part(t, 0, 6.5);
    const curtain = (side: number) => {
      const x = 270 + side * 215;
      const blow = swing(t + side, 1.7, 12);
      return way(
        `M${x} 110H${n(x - side * 96)}Q${n(x - side * (70 + blow))} 380 ${n(x - side * (56 - blow))} 690H${x}Z`,
        side < 0 ? '#F6D9C4' : '#F2CDB4',
      );
    };
    return (
      rect(0, 0, WIDE, HIGH, 'url(#wall)') +
      rect(52, 120, 436, 560, '#7C3B2E', 8) +
      rect(66, 134, 408, 532, 'url(#sky)') +
      `<clipPath id="view"><rect x="66" y="134" width="408" height="532"/></clipPath><g clip-path="url(#view)">` +
      dot(300, sun, 190, 'url(#glow)') +
      dot(300, sun, 46, '#FFFDF0') +
      way('M40 560Q160 470 290 540T560 520V700H40Z', '#C98B63') +
      way('M40 610Q210 540 330 600T560 590V700H40Z', '#7F9A52') +
      bird(90 + t * 38, 300 - t * 9, t, 0.8, '#7C3B2E') +
      bird(40 + t * 38, 340 - t * 7, t + 0.3, 0.6, '#7C3B2E') +
      '</g>' +
      rect(264, 134, 12, 532, '#7C3B2E') +
      curtain(-1) +
      curtain(1) +
      rect(36, 668, 468, 26, '#8F4A38', 6) +
      rect(396, 614, 46, 54, '#2F7F86', 8) +
      line('M442 628Q466 640 442 654', '#2F7F86', 8) +
      steam(419, 606, t, 0.8) +
      put(
        236,
        1130,
        3,
        person({
          skin: SKINS[0],
          hairColor: INK,
          hair: 'bun',
          top: '#7A2E86',
          wear: 'dress',
          face: 'smiling',
          hands: 'open',
          tilt: swing(t, 2, 4),
          right: [35 + swing(t, 7, 9), -196 + Math.abs(swing(t, 7, 3))],
        }),
      )
    );
  },
};

const loaf = (x: number, y: number, size: number): string =>
  turned(
    x,
    y,
    0,
    way('M-46 0C-54-30-36-46 0-46S54-30 46 0Z', '#C9782F') +
      way('M-40-6C-44-28-30-40 0-40S44-28 40-6Z', '#E29A45') +
      line('M-20-32L-12-16M0-35L8-18M20-32L28-16', '#FBE0AE', 5),
    size,
  );

const bread: Short = {
  name: 'new-every-morning',
  defs:
    linear('wall', [
      [0, '#3C4C6B'],
      [1, '#6F5A6E'],
    ]) +
    radial('fire', [
      [0, '#FFF0B0'],
      [0.45, '#FF9E3D'],
      [1, '#B23A1E'],
    ]) +
    radial('warm', [
      [0, '#FFB65C', 0.75],
      [1, '#FFB65C', 0],
    ]),
  draw(t) {
    const flame = 1 + swing(t, 11, 0.05) + swing(t, 17, 0.03);
    const places: Point[] = [
      [96, 812],
      [204, 806],
      [318, 812],
      [430, 806],
      [150, 768],
      [262, 764],
      [374, 768],
    ];
    return (
      rect(0, 0, WIDE, HIGH, 'url(#wall)') +
      Array.from({ length: 66 }, (_, i) =>
        rect(
          (i % 6) * 98 - (Math.floor(i / 6) % 2) * 49,
          90 + Math.floor(i / 6) * 54,
          94,
          50,
          '#FFFFFF',
          4,
          'opacity=".05"',
        ),
      ).join('') +
      way('M96 650V430A174 174 0 0 1 444 430V650Z', '#8A5A48') +
      way('M136 650V440A134 134 0 0 1 404 440V650Z', '#2A1216') +
      '<clipPath id="oven"><path d="M136 650V440A134 134 0 0 1 404 440V650Z"/></clipPath><g clip-path="url(#oven)">' +
      dot(270, 668, 176 * flame, 'url(#fire)') +
      [186, 236, 300, 352]
        .map((x, i) => {
          const high = 96 + swing(t + i, 9 + i, 20);
          return way(
            `M${x - 30} 650Q${x - 26} ${n(650 - high * 0.6)} ${x} ${n(650 - high)}Q${x + 26} ${n(650 - high * 0.6)} ${x + 30} 650Z`,
            '#FFD86B',
            'opacity=".8"',
          );
        })
        .join('') +
      '</g>' +
      rect(60, 646, 420, 44, '#A7705A', 6) +
      dot(270, 560, 360 * flame, 'url(#warm)') +
      put(
        404,
        838,
        1.9,
        person({
          skin: SKINS[2],
          hairColor: '#FFFFFF',
          hair: 'wrap',
          top: '#F4EDE2',
          bottom: '#D3533F',
          wear: 'dress',
          face: t > 3.9 ? 'smiling' : 'quiet',
          left: [-52 + swing(t, 3, 5), -112 - 10 * Math.abs(Math.sin(t * 3))],
          right: [10, -104],
        }),
      ) +
      rect(0, 806, WIDE, 160, '#7A4A33') +
      rect(0, 806, WIDE, 14, '#9A6245') +
      places.map(([x, y], i) => loaf(x, y + 14, 1.02 * pop(t, 0.4 + i * 0.62))).join('') +
      steam(204, 740, t) +
      steam(350, 740, t + 0.4)
    );
  },
};

const sermon: Short = {
  name: 'she-prayed-for-me',
  defs:
    linear('wall', [
      [0, '#F3DFC4'],
      [1, '#D7A679'],
    ]) +
    linear('pane', [
      [0, '#7FC4E8'],
      [0.5, '#F4C95D'],
      [1, '#E0617E'],
    ]),
  draw(t) {
    // The clock runs while he preaches, and rests when she has spoken.
    const hours = 700 * part(t, 0.2, 2.9);
    const laugh = t > 8.6 ? Math.abs(swing(t, 16, 4)) : 0;
    const arch = (x: number) =>
      way(`M${x} 520V250A55 55 0 0 1 ${x + 110} 250V520Z`, '#8C5B43') +
      way(`M${x + 10} 510V252A45 45 0 0 1 ${x + 100} 252V510Z`, 'url(#pane)') +
      line(`M${x + 55} 206V510M${x + 10} 330H${x + 100}M${x + 10} 420H${x + 100}`, '#8C5B43', 6);
    return (
      rect(0, 0, WIDE, HIGH, 'url(#wall)') +
      arch(40) +
      arch(390) +
      dot(270, 330, 62, '#6E4230') +
      dot(270, 330, 51, '#FFF8EA') +
      turned(270, 330, hours, line('M0 0V-38', INK, 6)) +
      turned(270, 330, hours / 12 - 60, line('M0 0V-25', INK, 8)) +
      rect(0, 790, WIDE, 170, '#9C5E42') +
      [0, 1, 2].map((i) => rect(0, 820 + i * 46, WIDE, 4, '#84492F')).join('') +
      put(
        336,
        900 - laugh,
        2.7,
        person({
          skin: SKINS[1],
          hairColor: INK,
          top: '#2C3557',
          bottom: '#1E2440',
          face: t > 8.6 ? 'smiling' : t < 3 ? 'singing' : 'quiet',
          tilt: -10 * part(t, 3, 3.8),
          left: t < 3 ? [-46, -150 + swing(t, 8, 16)] : [-40, -78],
          right: t < 3 ? [44, -146 + swing(t, 7, 18)] : [24, -88],
        }),
      ) +
      faded(
        part(t, 2.8, 3.4),
        put(
          190 - 60 * (1 - part(t, 2.8, 3.6)),
          908,
          1.62,
          person({
            skin: SKINS[2],
            hairColor: INK,
            hair: 'braids',
            headSize: 1.45,
            wear: 'dress',
            top: '#F0477E',
            face: 'smiling',
            tilt: 9,
            left: [-24, -84],
            right: [30, -132],
          }),
        ),
      ) +
      (t > 8.8
        ? [0, 1, 2].map((i) => heart(170 + i * 34, 640 - (t - 8.8) * 90 - i * 26, 1.6 + i * 0.3)).join('')
        : '')
    );
  },
};

const mango = (x: number, y: number, size = 1): string =>
  turned(
    x,
    y,
    12,
    way('M0-15C14-17 18 2 9 14C2 22-12 17-13 3C-14-8-8-14 0-15Z', '#F6A62B') +
      way('M0-15C-8-14-14-8-13 3C-12 12-6 18 0 18C-8 8-7-6 0-15Z', '#E9663C'),
    size,
  );

const mangoes: Short = {
  name: 'the-mangoes-are-ripe',
  defs: linear('sky', [
    [0, '#58B4D8'],
    [0.6, '#BFE6E0'],
    [1, '#F6EFC9'],
  ]),
  draw(t) {
    const chance = seeded(5);
    const bus = 760 - 560 * part(t, 6.4, 8.6);
    const falls = part(t, 4.3, 4.9) ** 2;
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      dot(430, 210, 50, '#FFF6CF') +
      way('M0 640Q140 560 300 620T540 590V960H0Z', '#8DB45B') +
      way('M0 720Q200 670 540 720V960H0Z', '#6E9A47') +
      way('M0 800H540V900H0Z', '#C98D5B') +
      line('M20 850H520', '#F4D9A8', 5, 'stroke-dasharray="34 26"') +
      `<g transform="rotate(${n(swing(t, 1.3, 0.8))} 190 800)">${tree(190, 800, 3.5, '#4E8B3A', '#2F6631', 21)}${Array.from(
        { length: 13 },
        () => mango(52 + chance() * 280, 330 + chance() * 170 + swing(t + chance() * 4, 2.4, 3), 1.05),
      ).join('')}</g>` +
      mango(262, 470 + 322 * falls, 1.2) +
      put(
        360,
        806,
        1.5,
        person({
          skin: SKINS[3],
          hairColor: '#D9D3CC',
          top: '#F4EDE2',
          bottom: '#7B5B3E',
          face: t > 7.2 ? 'smiling' : 'quiet',
          tilt: t < 3 ? 10 : 0,
          hands: 'open',
          right: t > 6.8 ? [36 + swing(t, 8, 8), -186] : [16, -112],
          left: [-22, -90],
        }),
      ) +
      rect(381, 690, 13, 20, '#20242E', 2) +
      turned(
        bus,
        890 + swing(t, 20, bus > 205 ? 1.5 : 0),
        0,
        rect(-150, -190, 330, 160, '#E9663C', 22) +
          rect(-150, -92, 330, 22, '#FBE0AE') +
          [-128, -54, 20, 94].map((x) => rect(x, -172, 62, 58, '#CFEAF2', 8)).join('') +
          `<clipPath id="seat"><rect x="-54" y="-172" width="62" height="58" rx="8"/></clipPath><g clip-path="url(#seat)">${put(
            -24,
            -2,
            0.86,
            person({
              skin: SKINS[0],
              hairColor: '#D9D3CC',
              top: '#2F7F86',
              face: 'smiling',
              hands: 'open',
              right: [26 + swing(t, 9, 7), -176],
            }),
          )}</g>` +
          [-86, 116].map((x) => dot(x, -28, 30, '#20242E') + dot(x, -28, 13, '#B9B2AA')).join(''),
      )
    );
  },
};

const sunday: Short = {
  name: 'come-on-sunday',
  defs:
    linear('sky', [
      [0, '#3E7CC4'],
      [0.7, '#A9D8EE'],
      [1, '#F7F1DA'],
    ]) +
    radial('door', [
      [0, '#FFF9DA'],
      [0.6, '#FFD670'],
      [1, '#F2A43A'],
    ]),
  draw(t) {
    const comes = (from: number, start: number, end: number, delay: number, look: Person, size = 1.45) => {
      const way = part(t, delay, delay + 3.4);
      const phase = way < 1 ? t * 8.5 : 0;
      const x = from + (end - from) * way;
      const flip = end > from ? 1 : -1;
      return put(x, start, flip * size, person({ ...look, ...(way < 1 ? step(phase) : {}) }));
    };
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      [0, 1]
        .map((i) => {
          const x = ((i * 330 + t * 14) % 760) - 110;
          return way(
            `M${n(x)} ${160 + i * 90}h150a28 28 0 0 0-34-34a42 42 0 0 0-78 4a26 26 0 0 0-38 30Z`,
            '#FFFFFF',
            'opacity=".85"',
          );
        })
        .join('') +
      way('M0 740Q260 690 540 740V960H0Z', '#7FA65A') +
      way('M100 770V470L270 330L440 470V770Z', '#F4E6D2') +
      way('M78 486L270 322L462 486L446 504L270 356L94 504Z', '#A23F35') +
      way('M264 322V236H276V322ZM246 258H294V270H246Z', '#F9B233') +
      dot(270, 448, 32, '#6FB7D6') +
      way('M206 770V610A64 64 0 0 1 334 610V770Z', '#7A3B2C') +
      way('M218 770V612A52 52 0 0 1 322 612V770Z', 'url(#door)') +
      way('M218 770H322L420 960H120Z', '#E7C48F') +
      put(
        270,
        778,
        1.12,
        person({
          skin: SKINS[4],
          hairColor: INK,
          hair: 'wrap',
          wear: 'dress',
          top: '#7A2E86',
          face: 'smiling',
          hands: 'open',
          left: [-34 + swing(t, 7, 7), -190],
          right: [36 - swing(t, 7, 7), -190],
        }),
      ) +
      comes(-60, 880, 150, 1.4, { skin: SKINS[0], hairColor: INK, top: '#2F7F86', bottom: '#243447' }) +
      comes(620, 905, 396, 2.6, {
        skin: SKINS[2],
        hairColor: INK,
        hair: 'bun',
        wear: 'dress',
        top: '#F28C0F',
        face: 'quiet',
      }) +
      (t > 3.6 && t < 6.4
        ? [0, 1, 2]
            .map((i) => sign(430 + i * 26, 600 - i * 26 + swing(t + i, 9, 7), 34, '♪', '#A23F35'))
            .join('')
        : '') +
      comes(
        -90,
        930,
        224,
        4.2,
        {
          skin: SKINS[3],
          hairColor: INK,
          headSize: 1.35,
          wear: 'shorts',
          top: '#F9B233',
          bottom: '#3A5BBF',
          face: 'smiling',
        },
        1.05,
      )
    );
  },
};

const sheep = (x: number, y: number, lean: number): string =>
  turned(
    x,
    y,
    lean,
    line('M-22 14V34M-8 16V36M12 16V36M24 14V34', '#2A2333', 6) +
      [-24, -8, 10, 25].map((dx, i) => dot(dx, i % 2 ? -6 : 2, 19, '#F6F1EA')).join('') +
      way('M34-12C50-16 56-2 50 8C44 14 34 8 32 0Z', '#2A2333') +
      dot(47, -4, 2, '#FFFFFF'),
  );

const night: Short = {
  name: 'let-it-be-you',
  defs:
    linear('sky', [
      [0, '#0B0A2A'],
      [0.65, '#272765'],
      [1, '#4B3F86'],
    ]) +
    radial('moon', [
      [0, '#FFF8DA', 0.8],
      [1, '#FFF8DA', 0],
    ]) +
    radial('lamp', [
      [0, '#FFD56B', 0.8],
      [1, '#FFB84A', 0],
    ]),
  draw(t) {
    const lit = 1 - part(t, 7, 7.5);
    const jumps = Array.from({ length: 4 }, (_, i) => {
      const way = t / 2.3 - i * 0.9;
      if (way < 0 || way > 1.7) return '';
      const x = -60 + way * 400;
      const high = Math.max(0, 1 - ((x - 268) / 104) ** 2);
      return sheep(x, 852 - 104 * high, (x < 268 ? -16 : 16) * Math.min(1, high * 2));
    }).join('');
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      stars(9, t, 90, 640) +
      dot(410, 250, 130, 'url(#moon)') +
      dot(410, 250, 50, '#FFF8DA') +
      dot(392, 238, 9, '#EFE3B5') +
      dot(424, 266, 13, '#EFE3B5') +
      way('M0 690Q160 610 330 680T540 650V960H0Z', '#1E2A4F') +
      rect(78, 560, 168, 150, '#5B4A78') +
      way('M58 570L162 470L266 570Z', '#332A55') +
      rect(130, 604, 64, 58, lit > 0.5 ? '#FFD56B' : '#2B2448', 4) +
      line('M162 604V662M130 633H194', '#332A55', 5) +
      faded(lit, dot(162, 633, 120, 'url(#lamp)')) +
      (t > 7.4
        ? [0, 1, 2]
            .map((i) => sign(206 + i * 26, 560 - i * 34 - (t - 7.4) * 18, 26 + i * 9, 'z', '#C9C2F2'))
            .join('')
        : '') +
      way('M0 800Q240 750 540 800V960H0Z', '#2F4A56') +
      line('M232 896V806M304 896V806M216 832H320M216 866H320', '#C9A27A', 11) +
      jumps
    );
  },
};

const thanks: Short = {
  name: 'i-will-wait',
  defs:
    linear('wall', [
      [0, '#1F8A8C'],
      [1, '#0E4F63'],
    ]) +
    linear('screen', [
      [0, '#FFF6EA'],
      [1, '#FBE3D0'],
    ]),
  draw(t) {
    const bubble = (y: number, width: number, mine: boolean, at: number, body: string) => {
      const size = pop(t, at);
      const x = mine ? 414 - width : 126;
      return size
        ? turned(
            mine ? 414 : 126,
            y,
            0,
            turned(mine ? -414 : -126, -y, 0, rect(x, y, width, 62, mine ? '#7A2E86' : '#FFFFFF', 30) + body),
            size,
          )
        : '';
    };
    const dots = (x: number, y: number) =>
      [0, 1, 2]
        .map((i) => dot(x + i * 22, y - Math.max(0, swing(t * 1.2 - i * 0.35, 6, 9)), 7, '#B48CBB'))
        .join('');
    return (
      rect(0, 0, WIDE, HIGH, 'url(#wall)') +
      Array.from({ length: 9 }, (_, i) =>
        dot((i * 137) % 540, 120 + ((i * 211) % 800), 40 + (i % 3) * 26, '#FFFFFF', 'opacity=".05"'),
      ).join('') +
      turned(
        270,
        640 + swing(t, 1.8, 5),
        swing(t, 1.3, 1.3),
        turned(
          -270,
          -640,
          0,
          rect(92, 330, 356, 660, '#14212B', 46) +
            rect(106, 344, 328, 640, 'url(#screen)', 34) +
            dot(156, 398, 26, '#F9B233') +
            dot(156, 391, 9, SKINS[1]) +
            way('M139 415A17 14 0 0 1 173 415Z', SKINS[1]) +
            `<text x="194" y="406" font-size="25" font-weight="800" font-family="Arial" fill="#2A0A2E">Teacher Grace</text>` +
            line('M124 440H416', '#EBCDBB', 3) +
            (t < 4 ? bubble(476, 104, true, 1.4, dots(340, 508)) : '') +
            bubble(476, 196, true, 4, sign(316, 516, 27, 'Thank you!')) +
            (t > 6.6 ? bubble(566, 104, false, 6.6, dots(157, 598)) : ''),
        ),
      ) +
      (t > 4.3
        ? [0, 1, 2, 3, 4]
            .map((i) => {
              const up = (t - 4.3) * 0.5 - i * 0.18;
              return up > 0 && up < 1
                ? faded(
                    1 - up,
                    heart(330 + i * 34 + swing(t + i, 3, 14), 470 - up * 330, 1.5 + (i % 3) * 0.5),
                  )
                : '';
            })
            .join('')
        : '')
    );
  },
};

const tired: Short = {
  name: 'come-when-you-are-tired',
  defs:
    linear('sky', [
      [0, '#5C3B78'],
      [0.55, '#E2786A'],
      [1, '#FBC27A'],
    ]) +
    radial('door', [
      [0, '#FFFBE0'],
      [0.5, '#FFDf8F'],
      [1, '#FFC65E', 0],
    ]),
  draw(t) {
    const way_ = part(t, 0, 5.7);
    const [x, y] = [70 + 250 * way_, 930 - 150 * way_];
    const phase = way_ < 1 ? t * 5 : 0;
    const drops = part(t, 5.6, 6.3);
    const size = 1.9 - 0.55 * way_;
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      bird(420 - t * 22, 240 + swing(t, 1, 10), t, 0.7, '#4B2A5C') +
      bird(470 - t * 22, 270 + swing(t, 1, 10), t + 0.4, 0.5, '#4B2A5C') +
      way('M0 700Q150 590 320 650T540 600V960H0Z', '#8C4A6A') +
      way('M0 960V860Q260 800 380 700Q450 650 540 660V960Z', '#54305A') +
      way('M0 960Q230 900 350 770L430 766Q330 920 190 960Z', '#C98A6B', 'opacity=".8"') +
      dot(408, 690, 190 + swing(t, 2, 8), 'url(#door)') +
      rect(346, 570, 126, 200, '#F1D5BE') +
      way('M326 584L409 506L492 584Z', '#6E3350') +
      rect(378, 646, 62, 124, '#FFF3C4', 4) +
      put(
        x,
        y,
        size,
        person({
          skin: SKINS[0],
          hairColor: INK,
          look: drops > 0.5 ? undefined : 'right',
          face: 'smiling',
          top: '#3B6EA8',
          bottom: '#243447',
          chest: [drops > 0.5 ? 0 : 9, -141],
          ...(phase ? step(phase) : {}),
          ...(drops > 0 && {
            left: [-30, -112 - 60 * drops] as const,
            right: [30, -112 - 60 * drops] as const,
          }),
        }),
      ) +
      turned(
        x - size * (17 + 46 * drops),
        y - size * (128 - 112 * drops) + Math.abs(swing(phase, 1, 5)),
        -30 * drops,
        way('M-30 20C-44-8-24-34 2-34S44-10 32 20C20 32-18 32-30 20Z', '#B08A4E') +
          line('M-20-22C-4-12 8-12 22-24M-2-34L4-50L14-36', '#7E5F30', 5),
        size * 0.86,
      )
    );
  },
};

const patience: Short = {
  name: 'patience',
  defs: linear('sky', [
    [0, '#F7C59F'],
    [0.6, '#FBE7C6'],
    [1, '#FDF6E3'],
  ]),
  draw(t) {
    const years = Math.max(1, Math.round(41 * part(t, 4.4, 6.2)));
    const sits = (x: number, look: Person) =>
      put(
        x,
        858,
        2.05,
        person({
          hips: [0, -58],
          chest: [0, -107],
          feet: [
            [-14, -2],
            [14, -2],
          ],
          ...look,
        }),
      );
    const talks = t < 8.4;
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      way('M0 720Q180 660 540 710V960H0Z', '#A7BD74') +
      tree(456, 780, 3.1, '#7FA24E', '#5B7F3E', 33) +
      tree(40, 770, 2.2, '#8FB05A', '#668A45', 14) +
      rect(66, 720, 408, 22, '#8A5637', 8) +
      rect(66, 672, 408, 20, '#9C6544', 8) +
      rect(92, 742, 16, 122, '#6E4230') +
      rect(432, 742, 16, 122, '#6E4230') +
      rect(66, 754, 408, 24, '#A86F4B', 8) +
      sits(176, {
        skin: SKINS[1],
        hairColor: '#E7E2DC',
        top: '#6C7F4E',
        bottom: '#4C3B33',
        face: talks ? 'singing' : 'smiling',
        tilt: swing(t, 5, 4),
        hands: 'open',
        left: [-40, -112 + swing(t, 5, 14)],
        right: [22, -70],
      }) +
      sits(356, {
        skin: SKINS[2],
        hairColor: '#7A2E86',
        hair: 'wrap',
        wear: 'dress',
        top: '#F0A93C',
        face: t > 6.6 ? 'smiling' : 'quiet',
        tilt: t > 6.8 ? -12 : 5,
        left: t > 6.8 ? [-56, -74] : [-14, -70],
        right: [14, -70],
      }) +
      [0, 1, 2]
        .map((i) => {
          const up = (t * 0.7 + i / 3) % 1;
          return talks
            ? faded(Math.sin(Math.PI * up), rect(90 - i * 14, 540 - up * 90, 64, 30, '#FFFFFF', 15))
            : '';
        })
        .join('') +
      (t > 4.3
        ? heart(270, 470, 6.4 * pop(t, 4.3) + swing(t, 5, 0.25)) + sign(270, 480, 44, String(years))
        : '')
    );
  },
};

const bags: Short = {
  name: 'two-heavy-bags',
  defs: linear('sky', [
    [0, '#7FC6E6'],
    [1, '#FDEBC8'],
  ]),
  draw(t) {
    const moved = t * 105;
    const colors = ['#E9663C', '#2F7F86', '#F9B233', '#7A2E86', '#6C9A4B'];
    const shops = Array.from({ length: 9 }, (_, i) => {
      const x = i * 220 - moved;
      const color = colors[i % colors.length]!;
      return x > -240 && x < 560
        ? rect(x, 430, 206, 330, i % 2 ? '#F4E2CB' : '#EBD0B2', 4) +
            rect(x + 22, 590, 74, 170, '#7A4A33', 4) +
            rect(x + 112, 590, 76, 92, '#BEE0EA', 4) +
            Array.from({ length: 6 }, (_, j) =>
              way(`M${n(x - 6 + j * 36.4)} 520h36.4v34a18 18 0 0 1-36.4 0Z`, j % 2 ? '#FFFFFF' : color),
            ).join('')
        : '';
    }).join('');
    const bag = (x: number, y: number, color: string) =>
      turned(
        x,
        y,
        swing(t, 7, 5),
        line('M-12 0Q0-26 12 0', INK, 4) +
          way('M-26 0H26L32 62H-32Z', color) +
          dot(-9, -4, 10, '#7FA24E') +
          dot(9, -5, 9, '#E0503A'),
      );
    const alone = 1 - part(t, 2.4, 3.4);
    const bob = Math.abs(swing(t, 7, 5));
    const laughs = t > 5.6;
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      dot(120, 250, 44, '#FFF3C4') +
      shops +
      rect(0, 760, WIDE, 200, '#C9B08E') +
      rect(0, 760, WIDE, 12, '#A98D69') +
      Array.from({ length: 10 }, (_, i) =>
        rect(
          ((i * 130 - moved * 1.2) % 1300) + (i * 130 < moved * 1.2 ? 1300 : 0) - 130,
          884,
          70,
          10,
          '#E5D2B3',
          4,
        ),
      ).join('') +
      put(
        196 + 60 * alone,
        886 - bob,
        2,
        person({
          skin: SKINS[0],
          hairColor: INK,
          top: '#F7F2EA',
          bottom: '#2C3557',
          face: laughs ? 'smiling' : 'quiet',
          tilt: alone > 0.5 ? 12 : laughs ? swing(t, 12, 5) : 0,
          ...step(t * 7),
          ...(alone < 0.5 && { left: [-28, -70] as const, right: [28, -70] as const }),
        }),
      ) +
      (alone < 0.5 ? bag(140, 752 - bob, '#2F7F86') + bag(254, 752 - bob, '#E9663C') : '') +
      put(
        390 + 260 * alone,
        884 - bob,
        1.9,
        person({
          skin: SKINS[4],
          hairColor: '#E9663C',
          hair: 'wrap',
          wear: 'dress',
          top: '#6C9A4B',
          face: 'smiling',
          tilt: laughs ? swing(t + 1, 12, 6) : -6,
          ...step(t * 7 + 1),
        }),
      ) +
      (laughs
        ? [0, 1, 2]
            .map((i) =>
              sign(250 + i * 52, 470 - Math.abs(swing(t + i * 0.3, 6, 20)), 36 + i * 5, 'ha', '#A23F35'),
            )
            .join('')
        : '')
    );
  },
};

const lamp: Short = {
  name: 'everyone-in-the-house',
  defs:
    radial('light', [
      [0, '#FFF3B8', 0.8],
      [0.4, '#FFD36B', 0.25],
      [1, '#FFC24A', 0],
    ]) +
    linear('sky', [
      [0, '#141237'],
      [1, '#3A2D63'],
    ]) +
    blur('soft', 6),
  draw(t) {
    const rooms: [x: number, y: number, at: number, color: string, look: Person][] = [
      [82, 620, 1.2, '#E7B98C', { hair: 'wrap', wear: 'dress', top: '#7A2E86' }],
      [276, 620, 1.5, '#D9A47C', { top: '#2F7F86', bottom: '#243447' }],
      [82, 400, 2.5, '#E2AE86', { hair: 'braids', headSize: 1.4, wear: 'dress', top: '#F0477E' }],
      [276, 400, 5, '#EDC39A', { headSize: 1.3, wear: 'shorts', top: '#F9B233', bottom: '#3A5BBF' }],
    ];
    const on = part(t, 0.7, 1.3);
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      stars(4, t, 60, 380) +
      way('M0 830H540V960H0Z', '#241B44') +
      way('M46 396L270 250L494 396Z', '#5C2C4A') +
      rect(66, 386, 408, 450, '#3B2440') +
      rooms
        .map(([x, y, at, color, look], i) => {
          const shown = part(t, at, at + 0.5);
          const caught = i === 3;
          const child = (look.headSize ?? 1) > 1;
          return (
            rect(x, y, 182, 204, '#1E1430') +
            faded(
              shown,
              rect(x, y, 182, 204, color) +
                rect(x + 16, y + 22, 42, 48, '#8FC4DC', 3) +
                put(
                  x + 100,
                  y + 204,
                  child ? 0.74 : 1,
                  person({
                    skin: SKINS[i]!,
                    hairColor: INK,
                    face: caught && t < 6.1 ? 'singing' : 'smiling',
                    hands: 'open',
                    left: caught ? [-26, -126] : [-30, -150 + swing(t + i, 5, 10)],
                    right: caught ? [30, -126 - 20 * part(t, 5.2, 5.6)] : [20, -92],
                    ...look,
                  }),
                ) +
                (caught
                  ? rect(x + 134, y + 120, 34, 44, '#FFFFFF', 6, 'opacity=".9"') +
                    rect(x + 130, y + 112, 42, 12, '#C24A3A', 4) +
                    sign(x + 151, y + 152, 12, 'SUGAR', '#3B2440') +
                    rect(x + 126, y + 164, 50, 40, '#8A5637', 3)
                  : ''),
            )
          );
        })
        .join('') +
      rect(258, 386, 18, 450, '#4E3152') +
      rect(66, 604, 408, 16, '#4E3152') +
      faded(on, dot(267, 612, 330 + swing(t, 7, 8), 'url(#light)')) +
      way('M246 640H288L280 606H254Z', '#F9B233') +
      way(
        `M267 606C252 590 262 578 267 ${n(562 + swing(t, 13, 4))}C272 578 282 590 267 606Z`,
        on > 0.1 ? '#FFF6CF' : '#3B2440',
      )
    );
  },
};

const bus: Short = {
  name: 'a-slow-bus',
  defs:
    linear('sky', [
      [0, '#2B4C7E'],
      [0.6, '#E58C6B'],
      [1, '#FAD08A'],
    ]) +
    radial('phone', [
      [0, '#DDF6FF', 0.85],
      [1, '#DDF6FF', 0],
    ]),
  draw(t) {
    const moved = t * 16;
    const bump = swing(t, 14, 1.2);
    const heads: [x: number, hair: Person['hair'], at: number, top: string][] = [
      [92, 'short', 6.4, '#6C9A4B'],
      [210, 'bun', 5.5, '#E9663C'],
      [328, 'short', 4.6, '#2F7F86'],
      [446, 'wrap', 6.9, '#F9B233'],
    ];
    return (
      rect(0, 0, WIDE, HIGH, 'url(#sky)') +
      Array.from({ length: 8 }, (_, i) => {
        const high = 130 + ((i * 67) % 150);
        const x = i * 96 - moved;
        return (
          rect(x, 560 - high, 84, high + 160, '#3E3760') +
          Array.from({ length: 8 }, (_, j) =>
            rect(
              x + 14 + (j % 2) * 34,
              576 - high + Math.floor(j / 2) * 38,
              20,
              22,
              '#FFD98A',
              2,
              `opacity="${(i + j) % 3 ? 0.75 : 0.15}"`,
            ),
          ).join('')
        );
      }).join('') +
      rect(0, 800, WIDE, 160, '#3A3444') +
      Array.from({ length: 7 }, (_, i) => rect(i * 120 - ((moved * 3) % 120), 906, 62, 9, '#E9DDB8', 4)).join(
        '',
      ) +
      `<g transform="translate(0 ${n(bump)})">` +
      rect(14, 470, 560, 350, '#F2F0EA', 38) +
      rect(14, 660, 560, 56, '#D3533F') +
      heads
        .map(([x, hair, at, top], i) => {
          const glad = t > at;
          return (
            `<clipPath id="w${i}"><rect x="${x - 52}" y="506" width="104" height="132" rx="14"/></clipPath><g clip-path="url(#w${i})">` +
            rect(x - 52, 506, 104, 132, '#FCE3B6') +
            put(
              x,
              792,
              1.35,
              person({
                skin: SKINS[i]!,
                hairColor: hair === 'wrap' ? '#7A2E86' : INK,
                hair,
                top,
                face: glad ? 'smiling' : 'quiet',
                tilt: glad ? swing(t + i, 4, 5) : 9,
                ...(i === 2 && { right: [14, -132] as const }),
              }),
            ) +
            (i === 2 ? dot(x + 18, 604, 52, 'url(#phone)') + rect(x + 8, 588, 20, 34, '#20242E', 4) : '') +
            '</g>' +
            (glad && t < at + 1.1 ? heart(x, 520 - (t - at) * 70, 1.8) : '')
          );
        })
        .join('') +
      [128, 420]
        .map(
          (x) =>
            dot(x, 822, 48, '#20242E') +
            turned(x, 822, moved * 3, dot(0, 0, 22, '#B9B2AA') + line('M-14 0H14M0-14V14', '#6E6870', 5)),
        )
        .join('') +
      '</g>'
    );
  },
};

export const shorts: Short[] = [
  morning,
  bread,
  sermon,
  mangoes,
  sunday,
  night,
  thanks,
  tired,
  patience,
  bags,
  lamp,
  bus,
];
