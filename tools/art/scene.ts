// What the painted scenes share: light, edges, crowds.
import { type Person, person, put } from './figure.ts';
import { n, type Point, seeded } from './svg.ts';

/** Light on one edge of everything drawn with `filter="url(#id)"`; it comes from where (x, y) points. */
export const rim = (id: string, color: string, [x, y]: Point, strength = 0.9): string =>
  `<filter id="${id}" x="-20%" y="-20%" width="140%" height="140%"><feOffset in="SourceAlpha" dx="${-x}" dy="${-y}" result="moved"/><feGaussianBlur in="moved" stdDeviation="${n(Math.hypot(x, y) * 0.3)}" result="soft"/><feComposite in="SourceAlpha" in2="soft" operator="out" result="edge"/><feFlood flood-color="${color}" flood-opacity="${strength}"/><feComposite in2="edge" operator="in" result="light"/><feMerge><feMergeNode in="SourceGraphic"/><feMergeNode in="light"/></feMerge></filter>`;

/** A cone of light from a lamp at (x, y) towards (toX, toY). */
export const beam = (
  [x, y]: Point,
  [toX, toY]: Point,
  spread: number,
  color: string,
  opacity: number,
): string => {
  const id = `beam${n(x)}-${n(toX)}-${n(spread)}`.replaceAll('.', '_');
  return (
    `<linearGradient id="${id}" gradientUnits="userSpaceOnUse" x1="${x}" y1="${y}" x2="${toX}" y2="${toY}"><stop offset="0" stop-color="${color}" stop-opacity="${opacity}"/><stop offset="1" stop-color="${color}" stop-opacity="0"/></linearGradient>` +
    `<path d="M${x - 5} ${y}L${x + 5} ${y}L${toX + spread} ${toY}L${toX - spread} ${toY}Z" fill="url(#${id})"/>`
  );
};

/** Rows of people seen from behind; the nearest stand lowest. */
export const crowd = (
  seed: number,
  [from, to]: Point,
  ground: number,
  size: number,
  color: string,
  raised = 0.5,
): string => {
  const chance = seeded(seed);
  const hairs: Person['hair'][] = ['short', 'round', 'wrap', 'bun', 'short', 'cap', 'braids'];
  let all = '';
  for (let x = from; x < to; x += size * (38 + chance() * 16)) {
    const up = chance() < raised;
    const both = chance() < 0.45;
    const lift = -172 - chance() * 38;
    all += put(
      x,
      ground + chance() * size * 14,
      size * (0.94 + chance() * 0.12),
      person({
        skin: color,
        hair: hairs[Math.floor(chance() * hairs.length)],
        tilt: chance() * 10 - 5,
        hands: 'open',
        ...(up && { right: [24 + chance() * 16, lift] as const }),
        ...(up && both && { left: [-24 - chance() * 16, lift - 8] as const }),
      }),
    );
  }
  return all;
};

/** Lamps far out of focus. */
export const sparkle = (
  seed: number,
  count: number,
  [width, height]: Point,
  colors: readonly string[],
): string => {
  const chance = seeded(seed);
  return Array.from({ length: count }, () => {
    const radius = 5 + chance() * 26;
    return `<circle cx="${n(chance() * width)}" cy="${n(chance() * height)}" r="${n(radius)}" fill="${colors[Math.floor(chance() * colors.length)]}" opacity="${n(0.1 + chance() * 0.3)}"/>`;
  }).join('');
};
