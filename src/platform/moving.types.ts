import type { ViewProps } from 'react-native';

/** Takes the value to `to` in `ms`, after a pause. */
export interface Step {
  to: number;
  ms: number;
  wait?: number;
  ease?(share: number): number;
}

/** What the view gets at some values, in rising order; in between it goes evenly. */
export type Ramp = readonly (readonly [value: number, gives: number])[];

/** Goes evenly with the value's whole way from 0 to 1. */
export const ramp = (from: number, to: number): Ramp => [
  [0, from],
  [1, to],
];

export interface MovingProps extends ViewProps {
  /** The way of the value, which begins at 0. Read once for each `run`. */
  steps: readonly Step[];
  /** Another number begins the steps anew, from where the value stands. */
  run?: number;
  /** Without end, each round from where the one before ended. */
  repeat?: boolean;
  /** Stands still where it is while false. */
  on?: boolean;
  /** Milliseconds before the first round. */
  after?: number;
  opacity?: Ramp;
  x?: Ramp;
  y?: Ramp;
  /** In degrees. */
  turn?: Ramp;
  scale?: Ramp;
  scaleX?: Ramp;
  scaleY?: Ramp;
}

/** How far the value has come at `part` of the step's whole time, its pause included. */
export function shareAt({ ms, wait = 0, ease }: Step, part: number): number {
  if (part >= 1) return 1;
  const share = (part * (wait + ms) - wait) / ms;
  return share > 0 ? (ease?.(share) ?? share) : 0;
}
