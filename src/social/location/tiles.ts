import { TILES } from '#/social/location/mapServices';

/** Points along each side of a tile. */
export const TILE = 256;

export interface Tile {
  key: string;
  x: number;
  y: number;
  left: number;
  top: number;
}

/** The tiles that cover a box around a point, with their places in the box. */
export function tilesFor(lat: number, lng: number, zoom: number, width: number, height: number) {
  const count = 2 ** zoom;
  const angle = (lat * Math.PI) / 180;
  const down = 1 - Math.log(Math.tan(angle) + 1 / Math.cos(angle)) / Math.PI;
  // The box's top left corner, in points of the whole world.
  const px = ((lng + 180) / 360) * count * TILE - width / 2;
  const py = (down / 2) * count * TILE - height / 2;
  const tiles: Tile[] = [];
  for (let x = Math.floor(px / TILE); x <= Math.floor((px + width) / TILE); x++) {
    for (let y = Math.floor(py / TILE); y <= Math.floor((py + height) / TILE); y++) {
      const around = ((x % count) + count) % count;
      tiles.push({ key: `${x}-${y}`, x: around, y, left: x * TILE - px, top: y * TILE - py });
    }
  }
  return { zoom, tiles };
}

/** Numbers, or the names by which a map fills them in. */
export const tileUrl = (zoom: number | string, x: number | string, y: number | string, dark: boolean) =>
  `${TILES}/ArcGIS/rest/services/${dark ? 'Canvas/World_Dark_Gray_Base' : 'World_Street_Map'}/MapServer/tile/${zoom}/${y}/${x}`;
