/** The button's own size, and how far from each edge it comes to rest. */
export const SIZE = 52;
const SIDE = 6;
const TOP = 10;
const FOOT = 70;

export interface Area {
  w: number;
  h: number;
}
export interface Place {
  x: number;
  y: number;
}
/** Where a button was left, and in an area of which size; older places have no size. */
export type Saved = Place & Partial<Area>;

const held = (y: number, { h }: Area) => Math.min(h - SIZE - FOOT, Math.max(TOP, y));
const atSide = (right: boolean, { w }: Area) => (right ? w - SIZE - SIDE : SIDE);

/** Where the button stands: on its side, at the same share of the height, whatever the area's size is now. */
export function placed(saved: Saved | null, area: Area, startY: number): Place {
  if (!saved) return { x: atSide(true, area), y: held(area.h * startY, area) };
  const right = saved.x + SIZE / 2 > (saved.w ?? area.w) / 2;
  const y = saved.h ? (saved.y / saved.h) * area.h : saved.y;
  return { x: atSide(right, area), y: held(y, area) };
}

/** Where it comes to rest when it is let go. */
export const dropped = ({ x, y }: Place, area: Area): Place => ({
  x: atSide(x + SIZE / 2 >= area.w / 2, area),
  y: held(y, area),
});
