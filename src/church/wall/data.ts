import { backend, done, rows } from '#/core/backend';
import type { Database } from '#/core/database';
import { addOnce } from '#/core/once';
import { untilHeard } from '#/core/untilHeard';
import { pushFor } from '#/notices/push';
import { Spoken } from '#/platform/errors';

/** A request as the caller may see it: an anonymous one names nobody but its own author. */
export type WallPost = Database['public']['Functions']['prayer_wall_list']['Returns'][number];

/** The requests of the prayer wall, the newest first. */
export const readWall = async (most: number, answered = false): Promise<WallPost[]> =>
  rows(await backend().rpc('prayer_wall_list', { lim: most, answered_only: answered }));

/** Posted again after a lost answer it stands there once, also if its author hides their name by now. */
export const postPrayer = (body: string, anonymous: boolean): Promise<string> =>
  addOnce('prayer_wall', { body, anonymous }, body);

/** Counts a prayer for a request, and tells its author that somebody prayed. The mark shows at once. */
export async function markPrayed(post: string): Promise<void> {
  await untilHeard(() => backend().from('prayer_wall_prayed').insert({ post_id: post }));
  pushFor({ prayed: post });
}

export async function markAnswered(post: string, testimony: string | null): Promise<void> {
  const change = backend().from('prayer_wall').update({ answered: true, testimony }).eq('id', post);
  if (!rows(await change.select('id')).length)
    throw new Spoken('This request was taken off the wall meanwhile, so nobody would read this.');
}

export async function hidePrayer(post: string, hidden: boolean): Promise<void> {
  done(await backend().from('prayer_wall').update({ hidden }).eq('id', post));
}

export async function removePrayer(post: string): Promise<void> {
  done(await backend().from('prayer_wall').delete().eq('id', post));
}
