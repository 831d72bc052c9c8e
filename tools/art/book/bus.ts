// The last minibus of the night, seen from behind. The I of its name has fallen off the back window, and
// the conductor's phone shines in the gap.
import { mix } from '../face.ts';
import { limb, person, put } from '../figure.ts';
import { linear, n, type Point, radial } from '../svg.ts';
import { line } from '../type.ts';

/** Light on one edge of everything drawn with `filter="url(#id)"`; it comes from where (x, y) points. */
const rim = (id: string, color: string, [x, y]: Point, strength = 0.9): string =>
  `<filter id="${id}" x="-20%" y="-20%" width="140%" height="140%"><feOffset in="SourceAlpha" dx="${-x}" dy="${-y}" result="moved"/><feGaussianBlur in="moved" stdDeviation="${n(Math.hypot(x, y) * 0.3)}" result="soft"/><feComposite in="SourceAlpha" in2="soft" operator="out" result="edge"/><feFlood flood-color="${color}" flood-opacity="${strength}"/><feComposite in2="edge" operator="in" result="light"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="light"/></feMerge></filter>`;

/** The phone's place: everything warm in the picture is lit from here. */
const LIGHT = { x: 392, y: 716 };

const CONDUCTOR = '#3E1A16';

const BODY =
  'M66 1230V800C66 740 76 690 90 640C102 596 130 574 184 568Q424 550 664 568C718 574 746 596 758 640C772 690 782 740 782 800V1230Z';
const GLASS =
  'M150 640Q424 626 698 640Q722 642 727 664C736 710 740 780 740 890Q740 916 714 918Q424 926 134 918Q108 916 108 890C108 780 112 710 121 664Q126 642 150 640Z';

export const busDefs =
  linear('paint', [
    [0, '#3D5196'],
    [0.12, '#2A3A7C'],
    [0.55, '#1A2458'],
    [1, '#0D112E'],
  ]) +
  radial(
    'cabin',
    [
      [0, '#FFE9A8'],
      [0.1, '#FFC95C'],
      [0.3, '#E88A2A'],
      [0.62, '#8A3A22'],
      [1, '#2E1428'],
    ],
    [0.455, 0.3, 0.62],
  ) +
  radial('spill', [
    [0, '#FFB648', 0.5],
    [0.4, '#F28C2F', 0.2],
    [1, '#F28C2F', 0],
  ]) +
  radial('halo', [
    [0, '#FFFBEA'],
    [0.25, '#FFEDB0', 0.8],
    [1, '#FFC95C', 0],
  ]) +
  linear(
    'gilt',
    [
      [0, '#6A4A3A'],
      [0.45, '#D99A3C'],
      [1, '#5A3E3C'],
    ],
    [0, 0, 1, 0],
  ) +
  rim('fromRight', '#FFC873', [3.4, -3]) +
  rim('fromLeft', '#FFC873', [-3.4, -3]) +
  rim('moon', '#8E9BE8', [0, -5], 0.75) +
  `<clipPath id="glass"><path d="${GLASS}"/></clipPath>`;

const NAME = 'PAT ENCE';
const name = (): string =>
  [...NAME]
    .map((letter, i) => {
      const x = LIGHT.x + (i - 3) * 68;
      const tilt = [-1.5, 1, -0.6, 0, 1.2, -1, 0.8, -1.4][i]!;
      const fill = mix('#FFE668', '#E39A2C', Math.min(1, Math.abs(i - 3) / 4.4));
      const at = `transform="rotate(${tilt} ${n(x)} 716)"`;
      return (
        line(letter, x + 4, 762, { family: 'painted', size: 112, fill: '#3A1220', more: at }) +
        line(letter, x, 758, { family: 'painted', size: 112, fill, more: at })
      );
    })
    .join('');

/** The phone stands where the letter was; fingers hold its lower half. */
const phone = (): string =>
  `<path d="${limb([LIGHT.x - 14, LIGHT.y + 62], [LIGHT.x, LIGHT.y + 34], 10.5, 22)}" fill="${CONDUCTOR}"/>` +
  `<rect x="${LIGHT.x - 18}" y="${LIGHT.y - 47}" width="36" height="94" rx="8" fill="#FFFEF6"/>` +
  [0, 12, 24]
    .map((down) => limb([LIGHT.x + 21, LIGHT.y + 13 + down], [LIGHT.x + 2, LIGHT.y + 17 + down], 6.6, 5.8))
    .map((d) => `<path d="${d}" fill="${CONDUCTOR}"/>`)
    .join('') +
  `<path d="${limb([LIGHT.x - 22, LIGHT.y + 44], [LIGHT.x - 15, LIGHT.y + 14], 8, 6)}" fill="${CONDUCTOR}"/>`;

/** The newborn in her cloth, complaining about everything; (0, 0) is the middle of her face. */
const newborn = (): string =>
  '<path d="M-30 4C-32-18-16-34 6-32C44-36 96-34 118-10C130 8 112 30 84 34C46 40 12 38-8 32C-22 28-29 18-30 4Z" fill="#FFF3D6"/>' +
  '<path d="M-8 32C30 30 66 14 92-28C110-24 128-6 118 12C108 30 92 34 70 36C40 39 12 38-8 32Z" fill="#F0BE78"/>' +
  '<path d="M18-32C34-10 30 18 12 35" fill="none" stroke="#D9934A" stroke-width="3.5"/>' +
  '<circle cx="-4" cy="2" r="22" fill="#8F4E30"/><path d="M-17-20A22 22 0 0 1 10-15Q-2-10-17-20Z" fill="#2A1014"/>' +
  '<path d="M-16-3Q-12 1-8-3M1-4Q5 0 9-4" fill="none" stroke="#2A1014" stroke-width="2.6" stroke-linecap="round"/><ellipse cx="-3" cy="10" rx="6" ry="6.5" fill="#4A0F18"/>';

const collar = (x: number, color: string): string =>
  `<ellipse cx="${x}" cy="892" rx="36" ry="17" fill="${color}"/>`;

const people = (): string =>
  `<g filter="url(#fromLeft)">${put(668, 1296, 2.8, person({ skin: '#34161C', top: '#2C2346', hairColor: '#8C8088', look: 'left', tilt: -8 }))}${collar(668, '#2C2346')}</g>` +
  `<g filter="url(#fromRight)">${put(262, 1322, 3, person({ skin: CONDUCTOR, top: '#4A1A38', hairColor: '#14060E', look: 'right', tilt: -9, right: [38, -184] }))}</g>` +
  `<g filter="url(#fromLeft)">${put(562, 1330, 3, person({ skin: '#4A2018', top: '#2F5A66', hairColor: '#1F7A78', hair: 'wrap', look: 'left', tilt: -10 }))}${collar(564, '#2F5A66')}</g>`;

/** The midwife's hand on the cloth. */
const care = (): string =>
  `<g filter="url(#fromLeft)"><path d="${limb([556, 912], [512, 872], 18, 12)}" fill="#2F5A66"/><path d="${limb([508, 868], [486, 852], 9, 9)}${limb([486, 850], [464, 846], 5, 4)}${limb([486, 856], [462, 856], 5, 4)}${limb([488, 862], [466, 866], 5, 4)}" fill="#5A2A1E"/></g>`;

const seat = (): string =>
  '<path d="M90 940V902Q110 888 150 890H698Q738 888 758 902V940Z" fill="#180A20"/><path d="M106 900Q120 890 150 891H698Q728 890 742 900" fill="none" stroke="#D98A3A" stroke-width="3" opacity=".7"/>';

/** A painted band, as the city's minibuses wear it. */
const band = (): string => {
  const wide = 712 / 14;
  const diamonds = Array.from({ length: 14 }, (_, i) => {
    const x = 68 + i * wide;
    const diamond = `M${n(x)} 988L${n(x + wide / 2)} 966L${n(x + wide)} 988L${n(x + wide / 2)} 1010Z`;
    return `<path d="${diamond}" fill="${i % 2 ? '#7A2440' : '#20406A'}"/><circle cx="${n(x + wide / 2)}" cy="988" r="5" fill="#D99A3C"/>`;
  });
  return `<path d="M68 960H780V1016H68Z" fill="url(#gilt)"/>${diamonds.join('')}`;
};

const tail = (): string =>
  [84, 732]
    .map(
      (x) =>
        `<rect x="${x}" y="1042" width="32" height="92" rx="10" fill="#5A1026"/><rect x="${x + 5}" y="1047" width="22" height="44" rx="6" fill="#B3203A"/><rect x="${x + 5}" y="1096" width="22" height="32" rx="6" fill="#7A4420"/>`,
    )
    .join('') +
  '<path d="M56 1156Q424 1144 792 1156V1230H56Z" fill="#0B0820"/><path d="M56 1156Q424 1144 792 1156" fill="none" stroke="#6A72C4" stroke-width="3" opacity=".55"/>';

export const bus = (): string =>
  `<g filter="url(#moon)"><path d="${BODY}" fill="url(#paint)"/></g>${band()}${tail()}` +
  `<ellipse cx="420" cy="790" rx="424" ry="330" fill="url(#spill)" style="mix-blend-mode:screen"/>` +
  `<path d="${GLASS}" fill="#0C0820" stroke="#0C0820" stroke-width="20"/>` +
  `<g clip-path="url(#glass)"><rect x="100" y="620" width="650" height="310" fill="url(#cabin)"/><circle cx="${LIGHT.x}" cy="${LIGHT.y}" r="130" fill="url(#halo)"/>` +
  `${name()}${people()}${phone()}${put(384, 862, 1, newborn())}${care()}${seat()}</g>`;
