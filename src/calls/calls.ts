import { Spoken } from '#/core/errors';
import type { Person } from '#/core/people';

/** Whether this app can ring others; screens show no call buttons otherwise. */
export const canCall = (): boolean => false;

/** Rings a member. Fails with the sentence to show. */
export async function startCall(_partner: Person, _video: boolean): Promise<void> {
  throw new Spoken('The call could not start. Check your internet and try again.');
}
