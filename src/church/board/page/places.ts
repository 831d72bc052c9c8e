/** Where everything stands. Metres: x from the window's wall to the right, y up, z from the board to the rear. */
export const ROOM = { left: -5, right: 5, front: -4, back: 5, height: 3.6 };
export const BOARD = { width: 6.2, height: 2.3, thick: 0.05, y: 1.72, z: -3.94 };
export const TABLE = { x: -2.9, z: 0.4, top: 0.78, width: 1.7, deep: 0.95 };
export const WINDOW = { z: 1.2, y: 2.05, width: 1.6, height: 1.9 };
export const EYE = 1.62;

/** Where paper lies on the cork, and how wide it is. */
export const PAPER = { size: 0.56, z: BOARD.z + 0.045 };

export interface Spot {
  x: number;
  z: number;
}
export interface Point extends Spot {
  y: number;
}
export interface Pose extends Point {
  /** Radians that the eyes are turned to the left, from looking at the board. */
  yaw: number;
  /** Radians that the eyes are raised. */
  pitch: number;
}

/** The paintings on the walls: width to height, where along the wall, and how wide. */
export const MURALS = [
  { name: 'm1', wall: 'right', at: -2.35, wide: 2.1, shape: 1, y: 1.95 },
  { name: 'm2', wall: 'right', at: 0.55, wide: 2.9, shape: 1024 / 516, y: 2 },
  { name: 'm3', wall: 'right', at: 3.25, wide: 2.2, shape: 1024 / 768, y: 1.95 },
  { name: 'm4', wall: 'window', at: -2.35, wide: 2, shape: 1, y: 1.95 },
  { name: 'm5', wall: 'window', at: 3.5, wide: 1.9, shape: 1024 / 674, y: 1.95 },
  { name: 'm6', wall: 'rear', at: -3.05, wide: 2.4, shape: 1024 / 657, y: 1.95 },
  { name: 'm7', wall: 'rear', at: 0, wide: 1.45, shape: 768 / 1024, y: 1.95 },
  { name: 'm8', wall: 'rear', at: 3.05, wide: 2.5, shape: 1024 / 575, y: 1.95 },
] as const;
