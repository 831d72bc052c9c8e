// Portraits of the demonstration church's members. A face is built round (0, 0), the middle between
// the eyes; 32 people are described in the table at the end.
import { linear, n, type Picture, page, radial, seeded } from './svg.ts';

type Rgb = [number, number, number];
const rgb = (hex: string): Rgb => [1, 3, 5].map((i) => Number.parseInt(hex.slice(i, i + 2), 16)) as Rgb;
/** `a` with the share `t` of `b` in it. */
const mix = (a: string, b: string, t: number): string => {
  const to = rgb(b);
  return `#${rgb(a)
    .map((value, i) =>
      Math.round(value + (to[i]! - value) * t)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
};
const darker = (color: string, t: number): string => mix(color, '#1A0508', t);
const lighter = (color: string, t: number): string => mix(color, '#FFE3C0', t);

type Hair =
  | 'fade'
  | 'bald'
  | 'afro'
  | 'top'
  | 'receding'
  | 'locs'
  | 'cornrows'
  | 'braids'
  | 'bun'
  | 'puff'
  | 'bob'
  | 'crop'
  | 'gele'
  | 'wrap'
  | 'turban'
  | 'hat'
  | 'kofia'
  | 'twists';
type Clothes =
  'tee' | 'shirt' | 'suit' | 'kitenge' | 'dress' | 'robe' | 'clergy' | 'hoodie' | 'kanzu' | 'blouse';

interface Face {
  skin: string;
  hair: Hair;
  hairColor?: string;
  /** Second colour of a cloth on the head. */
  trim?: string;
  clothes: Clothes;
  cloth: string;
  accent?: string;
  ground: string;
  /** 0 young, 1 grown, 2 old. */
  age?: 0 | 1 | 2;
  jaw?: number;
  smile?: 'soft' | 'open' | 'wide';
  beard?: 'full' | 'goatee' | 'moustache' | 'stubble';
  glasses?: 'round' | 'square';
  earrings?: 'hoop' | 'drop' | 'pearl';
  necklace?: boolean;
  woman?: boolean;
}

const path = (d: string, fill: string, more = ''): string => `<path d="${d}" fill="${fill}" ${more}/>`;
const stroke = (d: string, color: string, width: number, opacity = 1): string =>
  `<path d="${d}" fill="none" stroke="${color}" stroke-width="${width}" stroke-opacity="${opacity}" stroke-linecap="round" stroke-linejoin="round"/>`;

const facePath = (jaw: number): string =>
  `M-63-14C-65-74-42-98 0-98S65-74 63-14C63 20 ${60 + jaw} 46 ${45 + jaw} 70C${32 + jaw} 90 16 99 0 99S${-32 - jaw} 90 ${-45 - jaw} 70C${-60 - jaw} 46-63 20-63-14Z`;

const CAP = 'M-65-8C-74-82-46-108 0-108S74-82 65-8C62-30 58-50 46-62C20-72-20-72-46-62C-58-50-62-30-65-8Z';

/** Hair behind the shoulders and hair (or cloth) over the forehead. */
const hairOf = (face: Face): { back: string; front: string } => {
  const color = face.hairColor ?? '#1D1113';
  const light = mix(color, '#FFFFFF', 0.14);
  const deep = darker(color, 0.35);
  const trim = face.trim ?? light;
  const chance = seeded(color.length + face.cloth.charCodeAt(3));
  switch (face.hair) {
    case 'bald':
      return {
        back: '',
        front: path('M-30-84C-12-94 12-92 24-84C10-80-14-78-30-84Z', '#fff', 'opacity=".16"'),
      };
    case 'fade':
      return {
        back: '',
        front:
          path(CAP, color) +
          path('M-65-8C-70-44-66-72-52-88C-60-64-60-40-58-30Z', face.skin, 'opacity=".25"'),
      };
    case 'crop':
      return {
        back: '',
        front: path(
          'M-66-4C-78-88-48-116 0-116S78-88 66-4C64-34 58-52 44-60C20-70-20-70-44-60C-58-52-64-34-66-4Z',
          color,
        ),
      };
    case 'top':
      return {
        back: '',
        front: path(
          'M-65-8C-72-60-66-84-60-104C-56-138-30-142 0-142S56-138 60-104C66-84 72-60 65-8C62-34 58-52 47-64C20-74-20-74-47-64C-58-52-62-34-65-8Z',
          color,
        ),
      };
    case 'afro': {
      let curls = '';
      for (let i = 0; i < 15; i++) {
        const angle = Math.PI * (0.93 + (i / 14) * 1.14);
        curls += `<circle cx="${n(82 * Math.cos(angle))}" cy="${n(-40 + 86 * Math.sin(angle))}" r="${n(21 + chance() * 6)}"/>`;
      }
      return {
        back: `<g fill="${color}"><circle cy="-40" r="90"/>${curls}</g>`,
        front: path(
          'M-66 2C-76-66-60-108 0-108S76-66 66 2C64-30 56-48 42-58C18-70-18-70-42-58C-56-48-64-30-66 2Z',
          color,
        ),
      };
    }
    case 'puff':
      return {
        back: `<g fill="${color}"><circle cy="-128" r="50"/><circle cx="-36" cy="-120" r="32"/><circle cx="36" cy="-120" r="32"/><circle cx="-20" cy="-156" r="28"/><circle cx="22" cy="-156" r="28"/></g>`,
        front:
          path(CAP, color) +
          stroke('M-40-66C-34-84-22-98-10-104M0-70V-104M40-66C34-84 22-98 10-104', light, 2, 0.5),
      };
    case 'bun':
      return {
        back: `<circle cy="-126" r="32" fill="${color}"/>${stroke('M-18-122Q0-140 18-122', light, 3, 0.45)}`,
        front:
          path(CAP, color) + stroke('M-50-62C-34-88-16-100 0-104M50-62C34-88 16-100 0-104', light, 2.5, 0.4),
      };
    case 'receding':
      return {
        back: '',
        front: [-1, 1]
          .map((side) =>
            path(
              'M-66-2C-75-44-70-70-49-81C-54-66-54-50-56-38C-60-28-63-14-66-2Z',
              color,
              side > 0 ? 'transform="scale(-1 1)"' : '',
            ),
          )
          .join(''),
      };
    case 'locs': {
      let back = '';
      for (let i = 0; i < 13; i++) {
        const x = -84 + i * 14;
        back += stroke(
          `M${n(x * 0.8)}-70C${x}-20 ${x} 40 ${n(x + (chance() - 0.5) * 14)} ${n(104 + chance() * 34)}`,
          i % 2 ? color : mix(color, '#FFFFFF', 0.07),
          15,
        );
      }
      let front = path(CAP, color);
      for (const x of [-58, -50, 50, 58])
        front += stroke(
          `M${n(x * 0.85)}-78C${x}-60 ${n(x * 1.14)}-20 ${n(x * 1.2)} 26`,
          x % 4 ? color : light,
          12,
        );
      return { back, front };
    }
    case 'twists': {
      let front = path(CAP, color);
      for (let i = 0; i < 15; i++) {
        const x = -60 + i * 8.6;
        front += stroke(
          `M${n(x * 0.5)}-104Q${n(x)}-96 ${n(x * 1.02)} ${n(-58 - (1 - Math.abs(x) / 66) * 12 + chance() * 10)}`,
          i % 2 ? light : color,
          9,
        );
      }
      return { back: '', front };
    }
    case 'cornrows': {
      const rows = [-44, -29, -14, 1, 16, 31, 46]
        .map((x) =>
          stroke(`M${x}-64C${n(x * 0.9)}-84 ${n(x * 0.6)}-98 ${n(x * 0.4)}-106`, face.skin, 2.6, 0.75),
        )
        .join('');
      let back = path('M-60-60C-86 0-84 60-76 118H76C84 60 86 0 60-60Z', color);
      for (let x = -66; x <= 66; x += 12) back += stroke(`M${x} 0V116`, light, 2, 0.35);
      return { back, front: path(CAP, color) + rows };
    }
    case 'braids': {
      let back = path('M-58-84C-104-30-98 80-92 190H92C98 80 104-30 58-84Z', color);
      for (let x = -84; x <= 84; x += 9)
        back += stroke(`M${n(x * 0.8)}-20C${x} 40 ${x} 100 ${n(x * 1.02)} 190`, light, 1.8, 0.4);
      return {
        back,
        front:
          path('M-66 8C-80-78-50-112 0-112S80-78 66 8C64-30 46-58 4-86C-46-58-64-30-66 8Z', color) +
          stroke(
            'M4-110V-86M-16-108C-34-90-52-60-60-26M20-108C38-90 54-60 61-26M-32-102C-50-84-62-58-66-20M34-102C52-84 63-58 67-20',
            light,
            2,
            0.4,
          ),
      };
    }
    case 'bob':
      return {
        back: path('M-60-84C-98-40-92 40-84 84C-60 96 60 96 84 84C92 40 98-40 60-84Z', color),
        front:
          path(
            'M-67 20C-84-76-50-114 0-114S84-76 67 20C66-24 52-50 24-76C-4-54-50-48-58-34C-64-20-66 0-67 20Z',
            color,
          ) + stroke('M24-78C0-62-34-56-54-46M26-84C44-72 58-50 64-20', light, 3, 0.35),
      };
    case 'gele':
      return {
        back: path('M-66-46C-120-70-132-150-70-158C-30-176 60-178 96-140C128-110 104-64 66-44Z', deep),
        front:
          path('M-69-22C-84-84-62-140-10-146C44-152 92-112 69-20C58-50 34-62 0-62S-58-50-69-22Z', color) +
          path('M-70-34C-50-74 20-98 92-86C84-62 76-50 70-34C56-56 30-64 0-64S-58-54-70-34Z', trim) +
          stroke(
            'M-62-60C-40-100 10-128 60-126M-48-96C-20-126 10-138 34-140M-60-46C-30-76 30-90 86-84',
            deep,
            3,
            0.45,
          ),
      };
    case 'wrap':
      return {
        back: '',
        front:
          path('M-69-14C-88-90-56-136 0-138S88-90 69-14C60-46 34-60 0-60S-60-46-69-14Z', color) +
          path(
            'M-16-128C-50-168-70-130-30-112C-6-102 0-108 6-114C14-104 40-98 54-118C66-142 30-158 12-130C4-124-8-122-16-128Z',
            trim,
          ) +
          stroke(
            'M-66-34C-54-74-30-98-4-110M66-34C54-74 34-98 8-110M-50-46C-40-74-22-92-4-104M50-46C42-74 26-92 10-104',
            deep,
            3,
            0.4,
          ),
      };
    case 'turban':
      return {
        back: '',
        front:
          path('M-69-10C-94-84-62-132 0-132S94-84 69-10C60-44 34-58 0-58S-60-44-69-10Z', color) +
          path('M-70-26C-40-66 10-60 22-128C-20-136-62-120-74-72C-77-56-74-40-70-26Z', trim) +
          stroke('M70-26C44-62 30-90 22-128M-72-50C-40-76-6-90 4-131', deep, 3, 0.4),
      };
    case 'hat':
      return {
        back: path('M-60-70C-84-20-78 30-70 60H70C78 30 84-20 60-70Z', '#8C8486'),
        front:
          path('M-66-2C-70-50-50-70 0-70S70-50 66-2C62-34 50-48 0-50S-62-34-66-2Z', '#A39B9D') +
          `<ellipse cy="-66" rx="108" ry="21" fill="${color}" transform="rotate(-5 0 -66)"/>` +
          path('M-62-74C-62-126-40-140 2-142S62-128 64-80C30-66-30-62-62-74Z', color) +
          path('M-63-84C-30-72 30-76 65-92L64-76C30-62-30-60-63-70Z', trim) +
          `<circle cx="50" cy="-86" r="13" fill="${trim}"/><circle cx="50" cy="-86" r="6" fill="${light}"/>`,
      };
    case 'kofia':
      return {
        back: '',
        front:
          path(
            'M-65-8C-68-40-64-60-56-70H56C64-60 68-40 65-8C62-30 56-44 44-50H-44C-56-44-62-30-65-8Z',
            face.age === 2 ? '#CFC8C2' : '#2A1D1C',
          ) +
          path(
            'M-64-54C-66-92-58-122-48-126C-20-134 20-134 48-126C58-122 66-92 64-54C30-66-30-66-64-54Z',
            color,
          ) +
          stroke('M-62-74C-30-86 30-86 62-74', trim, 6) +
          stroke('M-52-104L-40-94L-28-108L-16-97L-4-111L8-97L20-109L32-95L44-106L54-98', trim, 4),
      };
  }
};

const clothesOf = (face: Face): string => {
  const { cloth, accent = lighter(cloth, 0.6), skin } = face;
  const fold = darker(cloth, 0.3);
  const body =
    'M-34 118C-60 134-118 140-146 172C-170 200-178 250-180 300H180C178 250 170 200 146 172C118 140 60 134 34 118C20 146-20 146-34 118Z';
  const base =
    path(body, cloth) +
    stroke('M-118 300C-116 250-112 226-104 206M118 300C116 250 112 226 104 206', fold, 4, 0.5);
  switch (face.clothes) {
    case 'tee':
      return base + stroke('M-40 122C-26 154 26 154 40 122', accent, 7);
    case 'blouse':
      return (
        base +
        path('M-42 120L0 190L42 120C30 112-30 112-42 120Z', skin) +
        stroke('M-43 122L0 192L43 122', accent, 6)
      );
    case 'dress':
      return (
        base +
        path('M-58 128C-40 176 40 176 58 128C30 108-30 108-58 128Z', skin) +
        stroke('M-60 129C-40 180 40 180 60 129', accent, 5)
      );
    case 'shirt':
      return (
        base +
        path('M-30 112L-50 126L-30 164L0 146L30 164L50 126L30 112L0 142Z', lighter(cloth, 0.35)) +
        stroke('M0 148V300', fold, 3, 0.6) +
        [184, 222, 260].map((y) => `<circle cx="7" cy="${y}" r="3.4" fill="${fold}"/>`).join('')
      );
    case 'suit':
      return (
        base +
        path('M-36 118L0 236L36 118C20 104-20 104-36 118Z', '#FFF8EF') +
        path('M-10 146H10L14 160L7 168L13 236L0 260L-13 236L-7 168L-14 160Z', accent) +
        path('M-34 114L-46 124L-26 158L0 142L26 158L46 124L34 114L0 138Z', '#FFFFFF') +
        path(
          'M-44 124L-78 142L-66 176L-78 186L-4 290L0 242ZM44 124L78 142L66 176L78 186L4 290L0 242Z',
          lighter(cloth, 0.09),
          `stroke="${fold}" stroke-width="2.5"`,
        )
      );
    case 'clergy':
      return (
        base +
        path('M-36 104C-38 124-34 140-30 146C-10 158 10 158 30 146C34 140 38 124 36 104Z', cloth) +
        path('M-15 122H15V149C6 152-6 152-15 149Z', '#FFFFFF') +
        `<path d="M0 160V300" stroke="${lighter(cloth, 0.2)}" stroke-width="2.5"/>`
      );
    case 'hoodie':
      return (
        path('M-64 96C-84 130-70 160 0 176S84 130 64 96Z', fold) +
        base +
        path(
          'M-48 114C-84 120-74 156-40 166C-20 172 20 172 40 166C74 156 84 120 48 114C34 148-34 148-48 114Z',
          lighter(cloth, 0.12),
        ) +
        stroke('M-20 166V212M20 166V206', accent, 4)
      );
    case 'kanzu':
      return (
        base +
        stroke('M-38 120C-24 150 24 150 38 120M0 146V236', accent, 8) +
        stroke('M-13 160V222M13 160V222', accent, 3)
      );
    case 'robe':
      return (
        base +
        path('M-46 122L-74 140L-20 300H20L74 140L46 122L0 204Z', accent) +
        path('M-36 118L0 196L36 118C20 106-20 106-36 118Z', '#FFF8EF')
      );
    case 'kitenge':
      return `<pattern id="kitenge" width="54" height="54" patternUnits="userSpaceOnUse" patternTransform="rotate(20)"><rect width="54" height="54" fill="${cloth}"/><circle cx="27" cy="27" r="18" fill="${accent}"/><circle cx="27" cy="27" r="11" fill="${darker(cloth, 0.35)}"/><circle cx="27" cy="27" r="5" fill="${lighter(accent, 0.5)}"/><path d="M0 0L9 0L0 9ZM54 0L45 0L54 9ZM0 54L9 54L0 45ZM54 54L45 54L54 45Z" fill="${accent}"/></pattern>${path(body, 'url(#kitenge)')}${face.woman ? path('M-56 127C-40 172 40 172 56 127C30 108-30 108-56 127Z', skin) : path('M-34 118L0 176L34 118C20 106-20 106-34 118Z', skin)}${stroke(face.woman ? 'M-58 128C-40 176 40 176 58 128' : 'M-36 119L0 180L36 119', accent, 7)}`;
  }
};

const features = (face: Face): string => {
  const { skin, age = 1, smile = 'soft', woman = false } = face;
  const cheeks = face.beard === 'full' ? 0 : 1;
  const line = darker(skin, 0.55);
  const shade = darker(skin, 0.3);
  const lip = mix(darker(skin, 0.18), woman ? '#B02A4A' : '#8A3A34', woman ? 0.5 : 0.34);
  const brow = age === 2 ? '#968E8E' : '#1D1113';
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

const portrait = (face: Face): string => {
  const { skin, ground, jaw = 0 } = face;
  const outline = facePath(jaw);
  const hair = hairOf(face);
  const ears = `<ellipse cx="-65" cy="8" rx="10" ry="17" fill="${darker(skin, 0.1)}"/><ellipse cx="65" cy="8" rx="10" ry="17" fill="${darker(skin, 0.1)}"/>`;
  const neck =
    path('M-33 60V118C-40 128-20 160 0 160S40 128 33 118V60Z', darker(skin, 0.12)) +
    path('M-33 78C-20 112 20 112 33 78V104C16 128-16 128-33 104Z', darker(skin, 0.4), 'opacity=".5"');
  const beads = face.necklace
    ? `<g fill="#F2B63C">${Array.from({ length: 13 }, (_, i) => `<circle cx="${n(-42 + i * 7)}" cy="${n(124 + 26 * Math.sin((Math.PI * i) / 12))}" r="4.6"/>`).join('')}</g>`
    : '';
  return page(
    480,
    480,
    `<defs>${radial(
      'ground',
      [
        [0, lighter(ground, 0.42)],
        [0.6, ground],
        [1, darker(ground, 0.16)],
      ],
      [0.42, 0.34, 0.8],
    )}${linear(
      'side',
      [
        [0, '#FFE3C0', 0.16],
        [0.5, '#FFE3C0', 0],
        [0.72, '#1A0508', 0],
        [1, '#1A0508', 0.24],
      ],
      [0, 0.2, 1, 0.5],
    )}<clipPath id="face"><path d="${outline}"/></clipPath></defs>
    <rect width="480" height="480" fill="url(#ground)"/>
    <g transform="translate(240 236) scale(1.34)">${hair.back}${neck}${clothesOf(face)}${beads}${ears}${path(outline, skin)}${path(outline, 'url(#side)')}
    <g clip-path="url(#face)"><ellipse cx="-40" cy="34" rx="17" ry="11" fill="#C8443C" opacity=".1"/><ellipse cx="40" cy="34" rx="17" ry="11" fill="#C8443C" opacity=".1"/></g>
    ${beardOf(face)}${features(face)}${hair.front}${glassesOf(face.glasses)}${earringsOf(face.earrings)}</g>`,
  );
};

const GREY = '#A9A2A2';
const members: Face[] = [
  {
    skin: '#5A3322',
    hair: 'fade',
    clothes: 'suit',
    cloth: '#2B1B45',
    accent: '#F0A32B',
    ground: '#7A4AA0',
    beard: 'goatee',
    jaw: 4,
  },
  {
    skin: '#6E4029',
    hair: 'gele',
    hairColor: '#E0862A',
    trim: '#F7C15A',
    clothes: 'dress',
    cloth: '#B5471F',
    ground: '#F3C98B',
    woman: true,
    smile: 'open',
    earrings: 'drop',
    necklace: true,
  },
  {
    skin: '#4A2A1D',
    hair: 'receding',
    hairColor: GREY,
    clothes: 'clergy',
    cloth: '#1E1A24',
    ground: '#9DB4C8',
    age: 2,
    glasses: 'square',
    jaw: 3,
  },
  {
    skin: '#7B4A31',
    hair: 'braids',
    clothes: 'tee',
    cloth: '#2F7F79',
    ground: '#F2A98C',
    woman: true,
    age: 0,
    smile: 'open',
    earrings: 'hoop',
  },
  {
    skin: '#53301F',
    hair: 'top',
    clothes: 'hoodie',
    cloth: '#E2A32F',
    ground: '#3C6E8F',
    age: 0,
    smile: 'open',
  },
  {
    skin: '#845136',
    hair: 'afro',
    clothes: 'blouse',
    cloth: '#6A2C82',
    ground: '#F4CF6F',
    woman: true,
    earrings: 'hoop',
  },
  {
    skin: '#4E2C1E',
    hair: 'hat',
    hairColor: '#6C2E7D',
    trim: '#F1C65B',
    clothes: 'dress',
    cloth: '#7C3A90',
    ground: '#D8C4E6',
    woman: true,
    age: 2,
    earrings: 'pearl',
    necklace: true,
  },
  {
    skin: '#623825',
    hair: 'crop',
    clothes: 'shirt',
    cloth: '#3F77B5',
    ground: '#F2D9B1',
    beard: 'full',
    smile: 'soft',
  },
  {
    skin: '#6B3E28',
    hair: 'wrap',
    hairColor: '#1F7A6B',
    trim: '#F3B43C',
    clothes: 'kitenge',
    cloth: '#1F7A6B',
    accent: '#F3B43C',
    ground: '#F6DFC0',
    woman: true,
    smile: 'wide',
    earrings: 'drop',
  },
  {
    skin: '#56301F',
    hair: 'kofia',
    hairColor: '#F5EDE0',
    trim: '#B9802C',
    clothes: 'kanzu',
    cloth: '#F5EDE0',
    accent: '#C0892F',
    ground: '#6F9A7C',
    age: 2,
    beard: 'full',
    jaw: 2,
  },
  {
    skin: '#8E5A3C',
    hair: 'bun',
    clothes: 'shirt',
    cloth: '#D9537A',
    ground: '#BFE0DA',
    woman: true,
    glasses: 'round',
  },
  {
    skin: '#4B2B1E',
    hair: 'bald',
    clothes: 'suit',
    cloth: '#39414F',
    accent: '#B6324A',
    ground: '#E6B98A',
    beard: 'stubble',
    smile: 'open',
    jaw: 6,
  },
  {
    skin: '#704129',
    hair: 'cornrows',
    clothes: 'hoodie',
    cloth: '#C2476B',
    ground: '#8CC1D6',
    woman: true,
    age: 0,
    smile: 'open',
  },
  {
    skin: '#5E3623',
    hair: 'locs',
    clothes: 'tee',
    cloth: '#F3E9DA',
    accent: '#B5471F',
    ground: '#5D8C6A',
    beard: 'goatee',
    smile: 'open',
  },
  {
    skin: '#633A26',
    hair: 'turban',
    hairColor: '#B42D4F',
    trim: '#D9557A',
    clothes: 'blouse',
    cloth: '#F4E3CF',
    accent: '#B42D4F',
    ground: '#E9A4A0',
    woman: true,
    earrings: 'pearl',
  },
  {
    skin: '#4F2D1F',
    hair: 'fade',
    hairColor: '#77706F',
    clothes: 'kitenge',
    cloth: '#7E2D1E',
    accent: '#EDB045',
    ground: '#F1D49A',
    age: 2,
    beard: 'moustache',
    smile: 'soft',
    jaw: 5,
  },
  {
    skin: '#7D4B32',
    hair: 'puff',
    clothes: 'tee',
    cloth: '#F0B43A',
    accent: '#7A3E12',
    ground: '#B69AD6',
    woman: true,
    age: 0,
    smile: 'wide',
    earrings: 'hoop',
  },
  {
    skin: '#5B3423',
    hair: 'twists',
    clothes: 'shirt',
    cloth: '#5A7D4C',
    ground: '#F3C48F',
    age: 0,
    smile: 'soft',
  },
  {
    skin: '#57321F',
    hair: 'bob',
    clothes: 'suit',
    cloth: '#7A2348',
    accent: '#F5E6D2',
    ground: '#E7CFC3',
    woman: true,
    earrings: 'pearl',
  },
  {
    skin: '#6A3D28',
    hair: 'crop',
    clothes: 'robe',
    cloth: '#A81E35',
    accent: '#F4D9A0',
    ground: '#F0B765',
    glasses: 'square',
    smile: 'open',
  },
  {
    skin: '#49291C',
    hair: 'wrap',
    hairColor: '#F2EADF',
    trim: '#DCCDB8',
    clothes: 'dress',
    cloth: '#3E5FA8',
    ground: '#A9C8E4',
    woman: true,
    age: 2,
    smile: 'open',
    glasses: 'round',
  },
  {
    skin: '#80502F',
    hair: 'afro',
    clothes: 'shirt',
    cloth: '#F1E6D6',
    ground: '#D0704A',
    beard: 'stubble',
    smile: 'soft',
  },
  {
    skin: '#5D3524',
    hair: 'braids',
    hairColor: '#3A1A18',
    clothes: 'kitenge',
    cloth: '#3B2A78',
    accent: '#F08A2E',
    ground: '#F2B9C0',
    woman: true,
    smile: 'soft',
    earrings: 'drop',
  },
  {
    skin: '#4C2B1D',
    hair: 'fade',
    clothes: 'hoodie',
    cloth: '#47306B',
    ground: '#F3CE7C',
    age: 0,
    smile: 'wide',
  },
  {
    skin: '#734529',
    hair: 'gele',
    hairColor: '#2E6FB0',
    trim: '#86B9E6',
    clothes: 'kitenge',
    cloth: '#2E6FB0',
    accent: '#F4CD62',
    ground: '#F5E2CC',
    woman: true,
    age: 2,
    smile: 'soft',
    earrings: 'pearl',
    necklace: true,
  },
  {
    skin: '#52301F',
    hair: 'bald',
    clothes: 'kanzu',
    cloth: '#EFE6F5',
    accent: '#7A4AA0',
    ground: '#B58FCB',
    age: 2,
    beard: 'full',
    hairColor: GREY,
    glasses: 'round',
  },
  {
    skin: '#8A5739',
    hair: 'crop',
    clothes: 'tee',
    cloth: '#1F5E74',
    ground: '#F5C7A2',
    woman: true,
    smile: 'open',
    earrings: 'hoop',
  },
  {
    skin: '#60371F',
    hair: 'receding',
    hairColor: '#2A2022',
    clothes: 'shirt',
    cloth: '#B8572C',
    ground: '#A7CDBB',
    beard: 'moustache',
    smile: 'open',
    jaw: 5,
  },
  {
    skin: '#4D2C1F',
    hair: 'bun',
    clothes: 'robe',
    cloth: '#A81E35',
    accent: '#F4D9A0',
    ground: '#D98C7A',
    woman: true,
    smile: 'wide',
  },
  {
    skin: '#6F422B',
    hair: 'top',
    clothes: 'suit',
    cloth: '#1F4E4A',
    accent: '#E7A93B',
    ground: '#EAD7BC',
    smile: 'soft',
    age: 0,
  },
  {
    skin: '#56311F',
    hair: 'turban',
    hairColor: '#E8A12C',
    trim: '#F6C76A',
    clothes: 'blouse',
    cloth: '#2C1F45',
    accent: '#E8A12C',
    ground: '#8F6BB3',
    woman: true,
    smile: 'open',
    earrings: 'hoop',
  },
  {
    skin: '#754630',
    hair: 'crop',
    hairColor: GREY,
    clothes: 'dress',
    cloth: '#C9773B',
    ground: '#BCD3A6',
    woman: true,
    age: 2,
    smile: 'soft',
    earrings: 'drop',
    glasses: 'square',
  },
];

export const pictures: Picture[] = members.map((face, i) => ({
  file: `supabase/seed/avatars/${i + 1}.jpg`,
  width: 480,
  height: 480,
  quality: 84,
  svg: () => portrait(face),
}));
