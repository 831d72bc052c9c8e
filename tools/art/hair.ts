import { darker, type Face, mix, path, stroke } from './face.ts';
import { n, seeded } from './svg.ts';

const CAP = 'M-65-8C-74-82-46-108 0-108S74-82 65-8C62-30 58-50 46-62C20-72-20-72-46-62C-58-50-62-30-65-8Z';

/** Hair behind the shoulders and hair (or cloth) over the forehead. */
export const hairOf = (face: Face): { back: string; front: string } => {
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
