import type { Host } from '../host.ts';
import { findEncoder } from './encoder.ts';
import { store } from './store.ts';
import { work } from './worker.ts';

/** The media worker beside a backend of this machine; the answer stops it. */
export async function startMedia({ url, keys, settings }: Host): Promise<() => Promise<void>> {
  const stop = new AbortController();
  const encoder = await findEncoder({ named: settings.FFMPEG, stop: stop.signal });
  if (!encoder)
    console.log('There is no ffmpeg here: videos get no small pictures and can not reuse a sound.');
  const working = encoder && work(store(url, keys.service), encoder, stop.signal);
  return async () => {
    stop.abort();
    await working;
  };
}
