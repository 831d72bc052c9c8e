import { isNetworkError } from '#/core/errors';
import { callFunction } from '#/core/functions';
import { twice } from '#/core/once';
import { untilHeard } from '#/core/untilHeard';

/** Names one change that was just stored; the backend knows whom it concerns, and writes the words. */
type Subject =
  | { dm_id: string }
  | { group_msg: string }
  | { cm_id: string }
  | { person_event: string }
  | { new_post: string }
  | { react: string }
  | { comment_id: string }
  | { follow: string }
  | { story: string }
  | { update_id: number }
  | { event: string }
  | { prayed: string }
  | { private_prayer: string }
  | { problem: string }
  | { roster: { user: string; team: string; day: string } }
  | { teaching: string }
  | { sc_published: string; title: string; body: string }
  | { sc_report: string }
  | { sc_unit: string };

/** Asks the backend to notify others of a change, which it does once. Nothing comes back. */
export function pushFor(subject: Subject): void {
  untilHeard(() => callFunction('push', subject));
}

/**
 * Makes a change, if need be twice, and tells others of it, also when only the answers were lost: the backend knows
 * whether there is anything to tell.
 */
export async function telling<Value>(subject: Subject, write: () => Promise<Value>): Promise<Value> {
  let maybe = true;
  try {
    return await twice(write);
  } catch (error) {
    maybe = isNetworkError(error);
    throw error;
  } finally {
    if (maybe) pushFor(subject);
  }
}
