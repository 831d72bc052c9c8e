import { blur, linear, n, type Picture, type Point, page, radial } from './svg.ts';

const round = (degrees: number, radius: number): Point => [
  radius * Math.sin((degrees * Math.PI) / 180),
  -radius * Math.cos((degrees * Math.PI) / 180),
];
const at = (point: Point): string => `${n(point[0])} ${n(point[1])}`;

/** A round edge of `count` soft scallops between the two radii. */
const scallops = (count: number, inner: number, outer: number): string => {
  const step = 360 / count;
  let path = `M${at(round(0, inner))}`;
  for (let i = 0; i < count; i++) {
    const from = i * step;
    path += `C${at(round(from + step * 0.06, outer))} ${at(round(from + step * 0.94, outer))} ${at(round(from + step, inner))}`;
  }
  return `${path}Z`;
};

const tick =
  '<path d="M-36 2L-11 28L38 -26" fill="none" stroke-width="23" stroke-linecap="round" stroke-linejoin="round"';

const seal = (): string =>
  page(
    288,
    288,
    `<defs>${linear(
      'edge',
      [
        [0, '#FFE08A'],
        [0.5, '#F9B233'],
        [1, '#DE7A06'],
      ],
      [0.1, 0, 0.9, 1],
    )}${linear(
      'face',
      [
        [0, '#FBB63A'],
        [1, '#E57F08'],
      ],
      [0.2, 0, 0.8, 1],
    )}</defs>
    <path d="${scallops(12, 87, 109)}" fill="url(#edge)"/>
    <circle r="73" fill="url(#face)"/>
    <circle r="73" fill="none" stroke="#FFE9B5" stroke-opacity=".75" stroke-width="3"/>
    ${tick} stroke="#B35A00" stroke-opacity=".45" transform="translate(0 5)"/>
    ${tick} stroke="#fff"/>`,
    [-104, -104, 208, 208],
  );

const fade = (id: string, reach: number): string =>
  `<radialGradient id="${id}" gradientUnits="userSpaceOnUse" cx="0" cy="0" r="${reach}"><stop offset=".2" stop-color="#FFC24D" stop-opacity=".85"/><stop offset=".62" stop-color="#F9B233" stop-opacity=".34"/><stop offset="1" stop-color="#F9B233" stop-opacity="0"/></radialGradient>`;

const rays = (): string => {
  const count = 16;
  let body = '';
  for (let i = 0; i < count; i++) {
    const middle = (360 / count) * i;
    const long = i % 2 === 0;
    const half = long ? 5.2 : 3;
    const reach = long ? 250 : 205;
    body += `<path d="M0 0L${at(round(middle - half, reach))}L${at(round(middle + half, reach))}Z" fill="url(#${long ? 'long' : 'short'})"/>`;
  }
  return page(
    512,
    512,
    `<defs>${fade('long', 250)}${fade('short', 205)}
    ${radial('halo', [
      [0, '#FFC24D', 0.55],
      [0.5, '#F9B233', 0.2],
      [1, '#F9B233', 0],
    ])}${blur('soft', 1.6)}</defs>
    <circle r="190" fill="url(#halo)"/><g filter="url(#soft)">${body}</g>`,
    [-256, -256, 512, 512],
  );
};

/** The sign-in button's mark: a ring in four colours, open at the upper right, with a bar to the middle. */
const googleMark = (): string => {
  const outer = 92;
  const inner = 56;
  const arc = (from: number, to: number, color: string): string =>
    `<path fill="${color}" d="M${at(round(from, outer))}A${outer} ${outer} 0 0 1 ${at(round(to, outer))}L${at(round(to, inner))}A${inner} ${inner} 0 0 0 ${at(round(from, inner))}Z"/>`;
  // The bar's upper edge lies a little above the middle; the blue part ends there.
  return page(
    144,
    144,
    `${arc(-62, 45, '#EA4335')}${arc(-118, -62, '#FBBC05')}${arc(140, 242, '#34A853')}${arc(90, 140, '#4285F4')}
    <path fill="#4285F4" d="M0 -17H90.4A92 92 0 0 1 92 0L${at(round(111, outer))}L${at(round(111, inner))}L0 20Z"/>`,
    [-96, -96, 192, 192],
  );
};

export const pictures: Picture[] = [
  { file: 'assets/verified.png', width: 288, height: 288, svg: seal },
  { file: 'assets/rays.png', width: 512, height: 512, svg: rays },
  { file: 'assets/google-g.png', width: 144, height: 144, svg: googleMark },
];
