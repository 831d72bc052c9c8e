import type { MovingProps } from '#/platform/moving.types';
import type { Motion } from '#/social/bodies';

interface Picked {
  mime?: string | null;
  uri?: string | null;
  name?: string | null;
}

/** Whether a picked picture moves: such a one is sent as it is, not made smaller. */
export const isGif = (item: Picked | null | undefined): boolean =>
  /gif/i.test(item?.mime ?? '') || /\.gif(\?|$)/i.test(item?.uri ?? '') || /\.gif$/i.test(item?.name ?? '');

type Path = Pick<MovingProps, 'y' | 'turn' | 'scale'>;

// Every motion ends where it began, so that starting over shows no jump.
const thrice = (start: number, middle: number) =>
  [
    [0, start],
    [0.5, middle],
    [1, start],
  ] as const;

export const MOTIONS: Record<Motion, Path> = {
  bounce: {
    y: [
      [0, 0],
      [0.3, -10],
      [0.5, 0],
      [0.7, -4],
      [1, 0],
    ],
  },
  wiggle: {
    turn: [
      [0, 0],
      [0.25, -8],
      [0.5, 0],
      [0.75, 8],
      [1, 0],
    ],
  },
  pulse: { scale: thrice(1, 1.08) },
  beat: {
    scale: [
      [0, 1],
      [0.15, 1.12],
      [0.3, 1],
      [0.45, 1.08],
      [1, 1],
    ],
  },
  float: { y: thrice(0, -6), turn: thrice(-3, 3) },
};
