import { between, clamp, inside, lookingAt, type Push, walked } from '#/church/board/page/moving';
import { EYE, type Point, type Pose, type Spot } from '#/church/board/page/places';

interface Flight {
  from: Pose;
  to: Pose;
  progress: number;
  seconds: number;
  then?: () => void;
}

const PACE = 2.1;
const TO_TARGET = 2.3;
const KEYS: Record<string, Partial<Push>> = {
  KeyW: { y: -1 },
  ArrowUp: { y: -1 },
  KeyS: { y: 1 },
  ArrowDown: { y: 1 },
  KeyA: { x: -1 },
  ArrowLeft: { x: -1 },
  KeyD: { x: 1 },
  ArrowRight: { x: 1 },
};

/** Where the member stands and looks, and what moves them: flights, the pad, keys, a place to walk to. */
export function makeViewer() {
  let pose: Pose = { x: 1.6, y: EYE, z: 4.2, yaw: 0.28, pitch: -0.04 };
  let flight: Flight | null = null;
  let target: Spot | null = null;
  let pad: Push = { x: 0, y: 0 };
  const held = new Set<string>();

  const push = (): Push => Object.assign({ ...pad }, ...[...held].map((key) => KEYS[key]));

  /** Answers whether the member is on the way. */
  function walk(seconds: number): boolean {
    const pushed = push();
    if (pushed.x || pushed.y) {
      pose = { ...pose, ...walked(pose, pose.yaw, pushed, PACE * seconds) };
      return true;
    }
    if (!target) return false;
    const [x, z] = [target.x - pose.x, target.z - pose.z];
    const far = Math.hypot(x, z);
    const share = Math.min(1, (TO_TARGET * seconds) / (far || 1));
    const next = inside({ x: pose.x + x * share, z: pose.z + z * share });
    // The table can stand in the way.
    const stuck = Math.hypot(next.x - pose.x, next.z - pose.z) < far * share * 0.02;
    pose = { ...pose, ...next };
    if (stuck || Math.hypot(target.x - next.x, target.z - next.z) < 0.05) target = null;
    return true;
  }

  return {
    get pose() {
      return pose;
    },
    get flying() {
      return flight !== null;
    },
    flyTo(to: Point, eyesOn: Point, seconds = 1.1, then?: () => void) {
      target = null;
      flight = { from: pose, to: lookingAt(to, eyesOn), progress: 0, seconds, then };
    },
    walkTo(spot: Spot) {
      target = inside(spot);
    },
    look(right: number, down: number) {
      target = null;
      pose = {
        ...pose,
        yaw: pose.yaw - 0.0042 * right,
        pitch: clamp(pose.pitch - 0.0034 * down, -0.9, 0.75),
      };
    },
    push(next: Push) {
      target = null;
      pad = next;
    },
    /** Answers whether the key moves the member. */
    key(code: string, down: boolean): boolean {
      if (!KEYS[code]) return false;
      if (down) held.add(code);
      else held.delete(code);
      return true;
    },
    tick(seconds: number, now: number, mayWalk: boolean) {
      if (flight) {
        const done = flight;
        done.progress += seconds / done.seconds;
        pose = between(done.from, done.to, done.progress);
        if (done.progress < 1) return;
        flight = null;
        done.then?.();
      } else if (mayWalk) {
        const moves = walk(seconds);
        pose = { ...pose, y: EYE + (moves ? 0.012 * Math.sin(9 * now) : 0) };
      }
    },
  };
}
export type Viewer = ReturnType<typeof makeViewer>;
