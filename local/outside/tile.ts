import { chance } from './chance.ts';
import { type Colour, Picture, write } from './picture.ts';

const side = 256;

interface Paint {
  land: Colour;
  park: Colour;
  water: Colour;
  edge: Colour;
  street: Colour;
  main: Colour;
  ink: Colour;
}
const light: Paint = {
  land: [242, 239, 233],
  park: [208, 229, 197],
  water: [176, 211, 232],
  edge: [216, 208, 196],
  street: [255, 255, 255],
  main: [253, 232, 178],
  ink: [120, 112, 104],
};
const dark: Paint = {
  land: [38, 38, 42],
  park: [39, 50, 42],
  water: [30, 42, 54],
  edge: [30, 30, 33],
  street: [62, 62, 68],
  main: [86, 80, 68],
  ink: [150, 150, 156],
};

const smooth = (share: number) => share * share * (3 - 2 * share);

/** Gentle hills from 0 to 1 over the whole world, in cells of which 2^level lie side by side. */
function hills(u: number, v: number, level: number): number {
  const [x, y] = [u * 2 ** level, v * 2 ** level];
  const [left, top] = [Math.floor(x), Math.floor(y)];
  const [across, down] = [smooth(x - left), smooth(y - top)];
  const corner = (right: number, below: number) => chance(left + right, top + below, level);
  const upper = corner(0, 0) + (corner(1, 0) - corner(0, 0)) * across;
  const lower = corner(0, 1) + (corner(1, 1) - corner(0, 1)) * across;
  return upper + (lower - upper) * down;
}

/** The heights of a tile's points: measured every eighth point, evened out between. */
function relief(zoom: number, column: number, row: number, levels: [level: number, weight: number][]) {
  const [step, count] = [8, side / 8 + 1];
  const world = side * 2 ** zoom;
  const measured = Float64Array.from({ length: count * count }, (_, at) => {
    const u = (column * side + (at % count) * step) / world;
    const v = (row * side + Math.floor(at / count) * step) / world;
    return levels.reduce((sum, [level, weight]) => sum + weight * hills(u, v, level), 0);
  });
  return (x: number, y: number) => {
    const at = (y >> 3) * count + (x >> 3);
    const [across, down] = [(x & 7) / step, (y & 7) / step];
    const upper = measured[at]! + (measured[at + 1]! - measured[at]!) * across;
    const lower = measured[at + count]! + (measured[at + count + 1]! - measured[at + count]!) * across;
    return upper + (lower - upper) * down;
  };
}

interface Street {
  /** Where the street runs on each of the tile's rows (or columns), in points. */
  middle: number[];
  upright: boolean;
  width: number;
  isMain: boolean;
}

/** The streets that cross a tile. Zooming in keeps them all and adds smaller ones between. */
function streets(zoom: number, column: number, row: number): Street[] {
  const found: Street[] = [];
  for (let level = zoom + 1; level >= Math.max(zoom - 3, 4); level--) {
    const gap = side * 2 ** (zoom - level);
    const width = Math.min(2.5 + (zoom - level + 1) * 2.2, 11);
    for (const upright of [true, false]) {
      const [across, along] = upright ? [column * side, row * side] : [row * side, column * side];
      for (let line = Math.floor(across / gap) - 1; line <= (across + side) / gap + 1; line++) {
        const shift = 0.5 + 0.5 * (chance(line, level, upright ? 1 : 2) - 0.5);
        const phase = chance(line, level, 3) * 2 * Math.PI;
        const middle = Array.from({ length: side }, (_, step) => {
          const bend = 0.12 * Math.sin(((along + step) / gap / 2.5) * Math.PI + phase);
          return (line + shift + bend) * gap - across;
        });
        if (middle.some((point) => point > -width && point < side + width)) {
          found.push({ middle, upright, width, isMain: level < zoom });
        }
      }
    }
  }
  return found;
}

function draw(picture: Picture, { middle, upright }: Street, width: number, colour: Colour) {
  middle.forEach((point, step) => {
    for (let at = Math.floor(point - width / 2 - 1); at <= point + width / 2 + 1; at++) {
      const cover = width / 2 + 0.5 - Math.abs(at + 0.5 - point);
      if (upright) picture.paint(at, step, colour, cover);
      else picture.paint(step, at, colour, cover);
    }
  });
}

/** One map tile of a made-up town, with the coordinates of its middle. */
export function drawTile(zoom: number, column: number, row: number, isDark: boolean): Buffer {
  const paint = isDark ? dark : light;
  const picture = new Picture(side);
  const land = relief(zoom, column, row, [
    [9, 0.7],
    [12, 0.3],
  ]);
  const green = relief(zoom, column, row, [[15, 1]]);
  // From far away parks would be dust.
  const showsParks = zoom > 10;
  for (let y = 0; y < side; y++) {
    for (let x = 0; x < side; x++) {
      const colour =
        land(x, y) < 0.24 ? paint.water : showsParks && green(x, y) > 0.74 ? paint.park : paint.land;
      picture.paint(x, y, colour);
    }
  }
  const lines = streets(zoom, column, row);
  for (const line of lines) draw(picture, line, line.width + 2, paint.edge);
  for (const line of lines) draw(picture, line, line.width, line.isMain ? paint.main : paint.street);

  const longitude = ((column + 0.5) / 2 ** zoom) * 360 - 180;
  const latitude = (Math.atan(Math.sinh(Math.PI * (1 - (2 * (row + 0.5)) / 2 ** zoom))) * 180) / Math.PI;
  const figures = Math.min(Math.ceil(zoom / 4), 4);
  const text = `${latitude.toFixed(figures)}, ${longitude.toFixed(figures)}`;
  write(picture, text, (side - text.length * 8) / 2, side / 2 - 5, paint.ink, paint.land);
  return picture.png();
}
