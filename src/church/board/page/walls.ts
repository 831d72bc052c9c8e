/** The shell of the room. Lamps that never change are painted into it: they cost a phone nothing. */
import {
  type BufferAttribute,
  type BufferGeometry,
  Color,
  CylinderGeometry,
  Group,
  Mesh,
  MeshStandardMaterial,
  PlaneGeometry,
} from 'three';
import { floorBoards, plaster, wood } from '#/church/board/page/painting';
import { MURALS, ROOM, TABLE, WINDOW } from '#/church/board/page/places';
import { melted, type Plank, planks, tinted } from '#/church/board/page/solids';

const WIDE = ROOM.right - ROOM.left;
const DEEP = ROOM.back - ROOM.front;
const MIDDLE = (ROOM.front + ROOM.back) / 2;
/** Boards cover the foot of the walls up to the paintings. */
const PANEL = 0.84;

/** What lamplight adds to plum: it takes the blue out. */
const WARM = new Color(1, 1.25, 0.34);
const LAMPLIT = new Color(8, 15, 4);
/** Light that corners keep to themselves: 1 in the open. */
const corner = (far: number, reach: number, dark: number): number =>
  1 - dark * Math.exp(-Math.max(0, far) / reach);
const lit = (plain: number, warm: number): Color =>
  new Color(plain, plain, plain).add(WARM.clone().multiplyScalar(warm));

interface Wall {
  wide: number;
  /** Where along the wall lamps shine down it, and how far to the sides. */
  lamps: [at: number, reach: number][];
  /** Turns the wall into its place. */
  put(part: BufferGeometry): BufferGeometry;
}

const lampsOf = (wall: string, along: (at: number) => number): [number, number][] =>
  MURALS.filter((mural) => mural.wall === wall).map(({ at, wide }) => [along(at), wide * 0.62]);

const WALLS: Record<'board' | 'rear' | 'right' | 'window', Wall> = {
  board: {
    wide: WIDE,
    lamps: [
      [-2.4, 1.5],
      [0, 2],
      [2.4, 1.5],
    ],
    put: (part) => part.translate(0, 0, ROOM.front),
  },
  rear: {
    wide: WIDE,
    lamps: lampsOf('rear', (at) => -at),
    put: (part) => part.rotateY(Math.PI).translate(0, 0, ROOM.back),
  },
  right: {
    wide: DEEP,
    lamps: lampsOf('right', (at) => at - MIDDLE),
    put: (part) => part.rotateY(-Math.PI / 2).translate(ROOM.right, 0, MIDDLE),
  },
  window: {
    wide: DEEP,
    lamps: lampsOf('window', (at) => MIDDLE - at),
    put: (part) => part.rotateY(Math.PI / 2).translate(ROOM.left, 0, MIDDLE),
  },
};

/** A part of a wall, from `left` to `right` of its middle and from `low` to `high`. */
function wallPart(
  { wide, lamps, put }: Wall,
  left: number,
  right: number,
  low: number,
  high: number,
): BufferGeometry {
  const [columns, rows] = [Math.ceil((right - left) * 4), Math.ceil((high - low) * 5)];
  const part = new PlaneGeometry(right - left, high - low, columns, rows);
  part.translate((left + right) / 2, (low + high) / 2, 0);
  const [spots, uv] = [part.attributes.position as BufferAttribute, part.attributes.uv as BufferAttribute];
  for (let i = 0; i < spots.count; i++) uv.setXY(i, spots.getX(i) / wide + 0.5, spots.getY(i) / ROOM.height);
  tinted(part, (x, y) => {
    const open = corner(wide / 2 - Math.abs(x), 0.6, 0.6) * corner(y, 0.5, 0.4);
    let warm = 0;
    for (const [at, reach] of lamps) {
      const down = Math.max(0, 3.25 - y);
      const spread = reach * (0.55 + 0.3 * down);
      warm +=
        Math.exp(-(((x - at) / spread) ** 2)) * Math.exp(-down / 1.5) * Math.min(1, (ROOM.height - y) / 0.35);
    }
    return lit(2.6 * open, 9 * warm * open);
  });
  return put(part);
}

function plasterWalls(): Mesh {
  // Seen from inside, the window's wall runs from the rear on its left to the board on its right.
  const hole = MIDDLE - WINDOW.z;
  const [left, right] = [hole - WINDOW.width / 2, hole + WINDOW.width / 2];
  const [low, high] = [WINDOW.y - WINDOW.height / 2, WINDOW.y + WINDOW.height / 2];
  const whole = (wall: Wall) => wallPart(wall, -wall.wide / 2, wall.wide / 2, 0, ROOM.height);
  const { board, rear, right: side, window } = WALLS;
  const all = new Mesh(
    melted([
      whole(board),
      whole(rear),
      whole(side),
      wallPart(window, -DEEP / 2, left, 0, ROOM.height),
      wallPart(window, right, DEEP / 2, 0, ROOM.height),
      wallPart(window, left, right, 0, low),
      wallPart(window, left, right, high, ROOM.height),
    ]),
    new MeshStandardMaterial({ map: plaster(), roughness: 0.95, vertexColors: true }),
  );
  all.receiveShadow = true;
  return all;
}

export function buildFloor(): Mesh {
  const form = tinted(new PlaneGeometry(WIDE, DEEP, 40, 36), (x, y) => {
    const z = MIDDLE - y;
    const under = Math.hypot(
      Math.max(0, Math.abs(x - TABLE.x) - 0.5),
      Math.max(0, Math.abs(z - TABLE.z) - 0.2),
    );
    const open =
      corner(WIDE / 2 - Math.abs(x), 0.45, 0.6) *
      corner(DEEP / 2 - Math.abs(y), 0.45, 0.6) *
      corner(under, 0.4, 0.5);
    return lit(1.15 * open, 0);
  });
  const made = new Mesh(
    form.rotateX(-Math.PI / 2).translate(0, 0, MIDDLE),
    new MeshStandardMaterial({ map: floorBoards(), roughness: 0.72, vertexColors: true }),
  );
  made.receiveShadow = true;
  return made;
}

/** Upright boards round the room, with a rail on top. */
function panelling(): Plank[] {
  const boards: Plank[] = [];
  const [step, thick] = [0.3, 0.03];
  const high = PANEL - 0.05;
  const along = (from: number, to: number, put: (at: number, wide: number) => Plank) => {
    const count = Math.round((to - from) / step);
    const wide = (to - from) / count;
    for (let i = 0; i < count; i++) boards.push(put(from + (i + 0.5) * wide, wide - 0.012));
  };
  for (const z of [ROOM.front + thick / 2, ROOM.back - thick / 2]) {
    along(ROOM.left, ROOM.right, (x, wide) => [x, high / 2, z, wide, high, thick]);
    boards.push([0, PANEL - 0.025, z, WIDE, 0.05, thick + 0.04]);
  }
  for (const x of [ROOM.left + thick / 2, ROOM.right - thick / 2]) {
    along(ROOM.front, ROOM.back, (z, wide) => [x, high / 2, z, thick, high, wide]);
    boards.push([x, PANEL - 0.025, MIDDLE, thick + 0.04, 0.05, DEEP]);
  }
  return boards;
}

/** A small brass lamp over each painting. */
function pictureLamps(): Mesh {
  const lamps = MURALS.map(({ wall, at, wide }) => {
    const bar = new CylinderGeometry(0.022, 0.022, wide * 0.34, 10).rotateZ(Math.PI / 2);
    const arm = new CylinderGeometry(0.008, 0.008, 0.13, 6).rotateX(Math.PI / 2).translate(0, 0, -0.065);
    const lamp = melted([bar, arm]).translate(0, 3.2, 0.13);
    const offset = wall === 'rear' ? -at : wall === 'right' ? at - MIDDLE : MIDDLE - at;
    return WALLS[wall].put(lamp.translate(offset, 0, 0));
  });
  return new Mesh(
    melted(lamps),
    new MeshStandardMaterial({
      color: '#c9953f',
      metalness: 0.5,
      roughness: 0.35,
      emissive: '#ffb45a',
      emissiveIntensity: 0.5,
    }),
  );
}

function ceiling(): Group {
  const plain = tinted(new PlaneGeometry(WIDE, DEEP, 24, 20), (x, y) => {
    const z = y + MIDDLE;
    const lamp = Math.exp(-(Math.hypot(x - TABLE.x, z - TABLE.z) ** 2) / 2.2);
    const board = Math.exp(-((z - ROOM.front) ** 2) / 3) * corner(WIDE / 2 - Math.abs(x), 1.4, 1);
    return new Color(5.5, 6, 5).add(LAMPLIT.clone().multiplyScalar(lamp + board));
  });
  const boards = new Mesh(
    plain.rotateX(Math.PI / 2).translate(0, ROOM.height, MIDDLE),
    new MeshStandardMaterial({ color: '#1c0b18', roughness: 1, vertexColors: true }),
  );
  const timber = new MeshStandardMaterial({ map: wood('#4a2614', 60), roughness: 1 });
  timber.color.setScalar(2.4);
  const beams = [-2.6, -0.8, 1, 2.8, 4.6].map((z): Plank => [0, ROOM.height - 0.09, z, WIDE, 0.18, 0.16]);
  return new Group().add(boards, planks(timber, beams));
}

export function buildWalls(): Group {
  const timber = new MeshStandardMaterial({ map: wood('#4a2614', 60), roughness: 1 });
  timber.color.setScalar(1.7);
  const posts = [-4.2, 4.2].map(
    (x): Plank => [x, ROOM.height / 2, ROOM.front + 0.11, 0.22, ROOM.height, 0.22],
  );
  const skirting: Plank = [0, 0.07, ROOM.front + 0.04, WIDE, 0.14, 0.06];
  return new Group().add(
    plasterWalls(),
    planks(timber, [...panelling(), ...posts, skirting]),
    pictureLamps(),
    ceiling(),
  );
}
