import { n, type Point } from './svg.ts';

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
