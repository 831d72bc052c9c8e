/** The media worker by itself, beside a hosted project: see the Dockerfile. */
import { findEncoder } from './encoder.ts';
import { store } from './store.ts';
import { work } from './worker.ts';

const { SUPABASE_URL, SUPABASE_SERVICE_ROLE_KEY, FFMPEG } = process.env;

async function main() {
  if (!SUPABASE_URL || !SUPABASE_SERVICE_ROLE_KEY) {
    throw new Error('The settings SUPABASE_URL and SUPABASE_SERVICE_ROLE_KEY are needed.');
  }
  const stop = new AbortController();
  for (const signal of ['SIGINT', 'SIGTERM'] as const) process.once(signal, () => stop.abort());
  const encoder = await findEncoder({ named: FFMPEG, stop: stop.signal });
  if (!encoder) throw new Error('There is no ffmpeg on this machine: install it, or name it in FFMPEG.');
  console.log(`Working for ${SUPABASE_URL}`);
  await work(store(SUPABASE_URL.replace(/\/$/, ''), SUPABASE_SERVICE_ROLE_KEY), encoder, stop.signal);
}

main().catch((error: Error) => {
  console.error(error.message);
  process.exit(1);
});
