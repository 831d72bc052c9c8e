import { type Point, type Pose, ROOM, type Spot, TABLE } from '#/church/board/page/places';

export const clamp = (value: number, least: number, most: number): number =>
  Math.min(most, Math.max(least, value));

/** The pace of all movements: slow at both ends. */
export const ease = (p: number): number => (p < 0.5 ? 4 * p ** 3 : 1 - (2 - 2 * p) ** 3 / 2);

const LEFT = ROOM.left + 0.5;
const RIGHT = ROOM.right - 0.5;
const FRONT = ROOM.front + 0.9;
const BACK = ROOM.back - 0.5;
const BESIDE = 1.15;
const BEFORE = 0.8;

/** The nearest place where a person can stand: off the walls and not in the table. */
export function inside({ x, z }: Spot): Spot {
  const at = { x: clamp(x, LEFT, RIGHT), z: clamp(z, FRONT, BACK) };
  const off = at.z - TABLE.z;
  if (Math.abs(at.x - TABLE.x) < BESIDE && Math.abs(off) < BEFORE)
    at.z = TABLE.z + (off < 0 ? -BEFORE : BEFORE);
  return at;
}

/** How far to turn from one heading to another, never more than half way round. */
export const turnTo = (from: number, to: number): number => {
  const turn = (to - from) % (2 * Math.PI);
  if (turn > Math.PI) return turn - 2 * Math.PI;
  return turn < -Math.PI ? turn + 2 * Math.PI : turn;
};

/** Standing at `from` with the eyes on `to`. */
export function lookingAt(from: Point, to: Point): Pose {
  const [x, z] = [to.x - from.x, to.z - from.z];
  return { ...from, yaw: Math.atan2(-x, -z), pitch: Math.atan2(to.y - from.y, Math.hypot(x, z)) };
}

export function between(from: Pose, to: Pose, progress: number): Pose {
  const p = ease(clamp(progress, 0, 1));
  const at = (a: number, b: number) => a + (b - a) * p;
  return {
    x: at(from.x, to.x),
    y: at(from.y, to.y),
    z: at(from.z, to.z),
    yaw: from.yaw + turnTo(from.yaw, to.yaw) * p,
    pitch: at(from.pitch, to.pitch),
  };
}

/** A push ahead is -1 along `y`, one to the right 1 along `x`. */
export interface Push {
  x: number;
  y: number;
}

/** From the middle of the walking pad, at most its whole radius. */
export function pushOf(x: number, y: number, radius: number): Push {
  const long = Math.max(1, Math.hypot(x, y) / radius);
  return { x: x / radius / long, y: y / radius / long };
}

export const walked = ({ x, z }: Spot, yaw: number, push: Push, far: number): Spot =>
  inside({
    x: x + (push.y * Math.sin(yaw) + push.x * Math.cos(yaw)) * far,
    z: z + (push.y * Math.cos(yaw) - push.x * Math.sin(yaw)) * far,
  });

const STEP = 0.55;

/** Where the arrows on the floor lie from one place to another. */
export function arrows(from: Spot, to: Spot): Spot[] {
  const [x, z] = [to.x - from.x, to.z - from.z];
  const far = Math.hypot(x, z);
  const spots: Spot[] = [];
  if (far < 0.8) return spots;
  for (let gone = 0.7; gone <= far - 0.2; gone += STEP)
    spots.push({ x: from.x + (x / far) * gone, z: from.z + (z / far) * gone });
  return spots;
}
