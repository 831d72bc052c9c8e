import { randomUUID } from 'node:crypto';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import type { Encoder } from './encoder.ts';
import type { Finished, Job, Store } from './store.ts';

const PAUSE = 3000;
const TRIES = 3;

/** Makes what one post waits for. Whatever was stored for nothing is removed again. */
async function finish(job: Job, store: Store, encoder: Encoder, folder: string, last: boolean) {
  const at = (name: string) => join(folder, name);
  const place = `${job.user_id}/${randomUUID()}/${Date.now()}`;
  await store.fetch(job.media_path, at('media'));

  const done: Finished = { thumb_path: `${place}.jpg` };
  const added: string[] = [];
  try {
    await encoder.still(at('media'), at('still')).then(
      () => store.add(done.thumb_path, at('still'), 'image/jpeg'),
      (error) => {
        if (!last) throw error;
        done.thumb_path = 'x';
      },
    );
    if (done.thumb_path !== 'x') added.push(done.thumb_path);
    if (job.wants_sound) {
      if (job.sound_path) await store.fetch(job.sound_path, at('sound'));
      await encoder.dub(at('media'), job.sound_path && at('sound'), at('dubbed'));
      done.media_path = `${place}.mp4`;
      await store.add(done.media_path, at('dubbed'), 'video/mp4');
      added.push(done.media_path);
      done.sound_pending = false;
      done.community = job.community;
      if (!job.sound_path) done.sound_of = null;
    }
    if (!(await store.finish(job, done))) return store.remove(...added);
  } catch (error) {
    await store.remove(...added);
    throw error;
  }
  if (!job.wants_sound) return;
  // The post takes the sound of another one, so the file with its own sound is removed.
  await store.remove(job.media_path);
  await store.announce(job.id);
}

interface Failure {
  times: number;
  next: number;
}

/** Does all that waits now. `failed` remembers what went wrong, and when to try again. */
export async function workOnce(
  store: Store,
  encoder: Encoder,
  { failed = new Map<string, Failure>(), stop }: { failed?: Map<string, Failure>; stop?: AbortSignal } = {},
): Promise<void> {
  for (const job of await store.work()) {
    const before = failed.get(job.id);
    if (stop?.aborted) return;
    if (before && before.next > Date.now()) continue;
    const folder = await mkdtemp(join(tmpdir(), 'media-'));
    const times = (before?.times ?? 0) + 1;
    try {
      await finish(job, store, encoder, folder, times >= TRIES);
      failed.delete(job.id);
    } catch (error) {
      if (stop?.aborted) return;
      console.error(`The media of post ${job.id} could not be finished:`, (error as Error).message);
      failed.set(job.id, { times, next: Date.now() + 10_000 * 4 ** Math.min(times, 6) });
    } finally {
      await rm(folder, { recursive: true, force: true });
    }
  }
}

/** Works until it is stopped, and ends then. */
export async function work(store: Store, encoder: Encoder, stop: AbortSignal): Promise<void> {
  const failed = new Map<string, Failure>();
  let silent = false;
  while (!stop.aborted) {
    try {
      await workOnce(store, encoder, { failed, stop });
      silent = false;
    } catch (error) {
      // Said once: the backend may be away for a while.
      if (!silent) console.error('The backend does not answer the media worker:', (error as Error).message);
      silent = true;
    }
    await pause(PAUSE, null, { signal: stop }).catch(() => {});
  }
}
