import type { Ramp } from '#/platform/moving.types';
import type { RailPerson } from '#/social/storyPeople';

/** Who shows on the card: others of the first three with stories, then drawn faces (by their number) up to three. */
export function facesOf(rail: RailPerson[], me: string | undefined): (RailPerson | number)[] {
  const others = rail.slice(0, 3).filter(({ user_id }) => user_id !== me);
  return [...others, 0, 1, 2].slice(0, 3);
}

/** The slot of a clip in the fan: 0 to the left, 1 in front, 2 to the right. */
export const slotOf = (clip: number, front: number): number => (clip - front + 4) % 3;

/** A wave in 17 samples, which a moving view can follow by itself. */
export const wave = (of: (clock: number) => number): Ramp =>
  Array.from({ length: 17 }, (_, at) => [at / 16, of(at / 16)]);
