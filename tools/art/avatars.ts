// Portraits of the demonstration church's members. A face is built round (0, 0), the middle between
// the eyes; the people are described in members.ts.

import { clothesOf } from './clothes.ts';
import { darker, type Face, lighter, mix, path, stroke } from './face.ts';
import { hairOf } from './hair.ts';
import { members } from './members.ts';
import { linear, n, type Picture, page, radial } from './svg.ts';

/**
 * Turns the described members into square portraits, as SVG text. `pictures` holds a function for
 * each member, which calls `portrait` for the ground and the scale, and that calls `bust` for the
 * drawing. `bust` joins strings from the helpers, and later strings cover earlier ones, so their
 * order is the depth. The helpers share one set of coordinates, and `jaw` widens both the face
 * outline and the beard, which have to stay in step.
 */
const facePath = (jaw: number): string =>
  `M-63-14C-65-74-42-98 0-98S65-74 63-14C63 20 ${60 + jaw} 46 ${45 + jaw} 70C${32 + jaw} 90 16 99 0 99S${-32 - jaw} 90 ${-45 - jaw} 70C${-60 - jaw} 46-63 20-63-14Z`;

const features = (face: Face): string => {
  const { skin, age = 1, smile = 'soft', woman = false } = face;
  // A full beard hides the cheek creases: this factor multiplies their opacity, so 0.6 becomes 0.
  // The forehead and eye lines don't use it.
  const cheeks = face.beard === 'full' ? 0 : 1;
  const line = darker(skin, 0.55);
  const shade = darker(skin, 0.3);
  const lip = mix(darker(skin, 0.18), woman ? '#B02A4A' : '#8A3A34', woman ? 0.5 : 0.34);
  const brow = age === 2 ? '#968E8E' : '#1D1113';
  // `side` sets the eye 28 to the left or right and mirrors the brow, which runs from 13 to 46 on
  // the right and from -13 to -46 on the left. The glint isn't mirrored, so the light comes from
  // the same side in both eyes.
  const eyes = [-1, 1]
    .map((side) => {
      const x = side * 28;
      const almond = `M${x - 14} 3C${x - 8}-9 ${x + 8}-9 ${x + 14} 3C${x + 7} 10 ${x - 7} 10 ${x - 14} 3Z`;
      return (
        path(almond, '#FFF9F2') +
        `<circle cx="${x}" cy="1" r="7.4" fill="#2A1410"/><circle cx="${x + 2.4}" cy="-2" r="2.2" fill="#fff"/>` +
        stroke(`M${x - 14.5} 3C${x - 8}-9.5 ${x + 8}-9.5 ${x + 14.5} 3`, '#1D0E0D', woman ? 4 : 3.2) +
        stroke(
          `M${x - side * 15}-21C${x - side * 4}-28 ${x + side * 9}-28 ${x + side * 18}-20`,
          brow,
          woman ? 4.6 : 6.6,
          0.95,
        )
      );
    })
    .join('');
  const nose =
    path(
      'M-17 34C-20 28-14 24-10 27C-6 30 6 30 10 27C14 24 20 28 17 34C12 40 6 38 0 41C-6 38-12 40-17 34Z',
      shade,
      'opacity=".75"',
    ) +
    stroke('M-3-4C-5 8-6 16-8 22', shade, 3, 0.35) +
    path('M-3 6C3 4 5 14 4 24C0 27-4 26-5 24C-4 16-5 10-3 6Z', '#fff', 'opacity=".1"');
  const mouth = {
    soft:
      path('M-25 58C-14 52-6 52 0 55C6 52 14 52 25 58C14 74-14 74-25 58Z', lip) +
      stroke('M-27 57.5C-14 62 14 62 27 57.5', line, 2.6),
    open:
      path('M-28 55C-14 51-6 51 0 53C6 51 14 51 28 55C20 82-20 82-28 55Z', lip) +
      path('M-21 57.5C-8 60 8 60 21 57.5C16 69-16 69-21 57.5Z', '#FFFDF8'),
    wide:
      path('M-33 52C-16 49-6 49 0 51C6 49 16 49 33 52C26 86-26 86-33 52Z', lip) +
      path('M-27 55C-10 58 10 58 27 55C22 76-22 76-27 55Z', '#5A1620') +
      path('M-27 55C-10 58 10 58 27 55C24 67-24 67-27 55Z', '#FFFDF8'),
  }[smile];
  const lines =
    age === 2
      ? stroke('M-34 36C-41 46-42 56-38 66M34 36C41 46 42 56 38 66', shade, 3, 0.6 * cheeks) +
        stroke('M-30-46C-12-50 12-50 30-46M-24-57C-10-60 10-60 24-57', shade, 2.6, 0.4) +
        stroke('M-40 15C-34 19-24 19-18 16M40 15C34 19 24 19 18 16', shade, 2.4, 0.5) +
        stroke('M-50-2L-58-6M-50 4L-58 5M50-2L58-6M50 4L58 5', shade, 2.2, 0.5)
      : smile === 'soft'
        ? ''
        : stroke('M-37 38C-41 45-42 51-40 57M37 38C41 45 42 51 40 57', shade, 2.6, 0.4 * cheeks);
  return eyes + nose + lines + mouth;
};

const beardOf = ({ beard, hairColor = '#1D1113', jaw = 0 }: Face): string => {
  const w = 45 + jaw;
  const moustache = 'M-28 54C-24 42-8 41 0 46C8 41 24 42 28 54C14 50-14 50-28 54Z';
  // Two outlines in one path, the beard and an opening round the mouth, which the even-odd rule
  // leaves unpainted so that skin shows round the lips. With `jaw` 4, `w` is 49 and the beard
  // reaches 50 on either side, just past the face's 49.
  const full = `M-62 6C-60 34-58 54 ${-w - 1} 74C${-w + 12} 98-16 108 0 108S${w - 12} 98 ${w + 1} 74C58 54 60 34 62 6C56 26 50 40 38 44C26 44 14 42 0 46C-14 42-26 44-38 44C-50 40-56 26-62 6ZM-31 56C-16 52 16 52 31 56C26 82-26 82-31 56Z`;
  if (beard === 'full') return path(full, hairColor, 'fill-rule="evenodd"');
  if (beard === 'stubble') return path(full, hairColor, 'fill-rule="evenodd" opacity=".34"');
  if (beard === 'moustache') return path(moustache, hairColor);
  if (beard === 'goatee')
    return (
      path(moustache, hairColor) +
      path(
        'M-30 52C-34 66-32 84-22 96C-10 107 10 107 22 96C32 84 34 66 30 52C28 64 24 76 12 79C4 81-4 81-12 79C-24 76-28 64-30 52Z',
        hairColor,
      )
    );
  return '';
};

const glassesOf = (kind: Face['glasses']): string => {
  if (!kind) return '';
  const lens = (x: number) =>
    kind === 'round'
      ? `<circle cx="${x}" cy="2" r="22"/>`
      : `<rect x="${x - 23}" y="-15" width="46" height="33" rx="9"/>`;
  return `<g fill="#fff" fill-opacity=".1" stroke="${kind === 'round' ? '#C98A2B' : '#24181C'}" stroke-width="4.5">${lens(-28)}${lens(28)}<path d="M-6 0Q0-5 6 0M-50-3L-63-7M50-3L63-7" fill="none"/></g>`;
};

/**
 * The ears end at y 25, so the shapes hang from about there: a hoop of radius 13 has its centre at
 * 38. A kind other than hoop or pearl gives the drop.
 */
const earringsOf = (kind: Face['earrings']): string =>
  !kind
    ? ''
    : [-68, 68]
        .map((x) =>
          kind === 'hoop'
            ? `<circle cx="${x}" cy="38" r="13" fill="none" stroke="#F2B63C" stroke-width="4"/>`
            : kind === 'pearl'
              ? `<circle cx="${x}" cy="27" r="6" fill="#FFF7EA"/>`
              : `<path d="M${x} 24L${x - 8} 48Q${x} 58 ${x + 8} 48Z" fill="#F2B63C"/>`,
        )
        .join('');

/** Head and shoulders round (0, 0), with nothing behind them. */
export const bust = (face: Face): string => {
  const { skin, jaw = 0 } = face;
  const outline = facePath(jaw);
  const hair = hairOf(face);
  const ears = `<ellipse cx="-65" cy="8" rx="10" ry="17" fill="${darker(skin, 0.1)}"/><ellipse cx="65" cy="8" rx="10" ry="17" fill="${darker(skin, 0.1)}"/>`;
  const neck =
    path('M-33 60V118C-40 128-20 160 0 160S40 128 33 118V60Z', darker(skin, 0.12)) +
    path('M-33 78C-20 112 20 112 33 78V104C16 128-16 128-33 104Z', darker(skin, 0.4), 'opacity=".5"');
  // The beads lie 7 apart from -42 to 42 and hang on half a sine wave: the ends at y 124, the
  // middle one (`i` = 6) at 150.
  const beads = face.necklace
    ? `<g fill="#F2B63C">${Array.from({ length: 13 }, (_, i) => `<circle cx="${n(-42 + i * 7)}" cy="${n(124 + 26 * Math.sin((Math.PI * i) / 12))}" r="4.6"/>`).join('')}</g>`
    : '';
  // The back hair comes first and the front hair after the face, so the head sits between them.
  // The beard goes before the features, or it would cover the nose and the upper lip. The outline
  // serves as skin, as side shading and as the clip that keeps the blush inside the face.
  return `<defs>${linear(
    'side',
    [
      [0, '#FFE3C0', 0.16],
      [0.5, '#FFE3C0', 0],
      [0.72, '#1A0508', 0],
      [1, '#1A0508', 0.24],
    ],
    [0, 0.2, 1, 0.5],
  )}<clipPath id="face"><path d="${outline}"/></clipPath></defs>
    ${hair.back}${neck}${clothesOf(face)}${beads}${ears}${path(outline, skin)}${path(outline, 'url(#side)')}
    <g clip-path="url(#face)"><ellipse cx="-40" cy="34" rx="17" ry="11" fill="#C8443C" opacity=".1"/><ellipse cx="40" cy="34" rx="17" ry="11" fill="#C8443C" opacity=".1"/></g>
    ${beardOf(face)}${features(face)}${hair.front}${glassesOf(face.glasses)}${earringsOf(face.earrings)}`;
};

/**
 * The shift and scale centre the head: the crown at y -98 lands at about 105 and the chin at 99 at
 * about 369, of 480.
 */
const portrait = (face: Face): string =>
  page(
    480,
    480,
    `<defs>${radial(
      'ground',
      [
        [0, lighter(face.ground, 0.42)],
        [0.6, face.ground],
        [1, darker(face.ground, 0.16)],
      ],
      [0.42, 0.34, 0.8],
    )}</defs>
    <rect width="480" height="480" fill="url(#ground)"/>
    <g transform="translate(240 236) scale(1.34)">${bust(face)}</g>`,
  );

/**
 * The file number is the place in `members`, counted from 1, so inserting or moving a member there
 * gives other portraits new names.
 */
export const pictures: Picture[] = members.map((face, i) => ({
  file: `supabase/seed/avatars/${i + 1}.jpg`,
  width: 480,
  height: 480,
  quality: 84,
  svg: () => portrait(face),
}));
