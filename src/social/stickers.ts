import type { Animated } from 'react-native';
import type { Motion } from '#/social/bodies';

interface Picked {
  mime?: string | null;
  uri?: string | null;
  name?: string | null;
}

/** Whether a picked picture moves: such a one is sent as it is, not made smaller. */
export const isGif = (item: Picked | null | undefined): boolean =>
  /gif/i.test(item?.mime ?? '') || /\.gif(\?|$)/i.test(item?.uri ?? '') || /\.gif$/i.test(item?.name ?? '');

type Track = [property: 'translateY' | 'rotate' | 'scale', at: number[], to: (number | string)[]];

/** Every motion ends where it began, so that starting over shows no jump. */
const TRACKS: Record<Motion, Track[]> = {
  bounce: [['translateY', [0, 0.3, 0.5, 0.7, 1], [0, -10, 0, -4, 0]]],
  wiggle: [['rotate', [0, 0.25, 0.5, 0.75, 1], ['0deg', '-8deg', '0deg', '8deg', '0deg']]],
  pulse: [['scale', [0, 0.5, 1], [1, 1.08, 1]]],
  beat: [['scale', [0, 0.15, 0.3, 0.45, 1], [1, 1.12, 1, 1.08, 1]]],
  float: [
    ['translateY', [0, 0.5, 1], [0, -6, 0]],
    ['rotate', [0, 0.5, 1], ['-3deg', '3deg', '-3deg']],
  ],
};

export const moved = (motion: Motion, progress: Animated.Value) =>
  TRACKS[motion].map(([property, inputRange, outputRange]) => ({
    [property]: progress.interpolate({ inputRange, outputRange: outputRange as number[] }),
  })) as unknown as { scale: number }[];
