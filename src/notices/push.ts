import { callFunction } from '#/core/functions';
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
  | { private_prayer: true }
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
