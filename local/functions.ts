import { readdir, stat } from 'node:fs/promises';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { Runner } from './functions/runner.ts';
import type { Answer, Host } from './host.ts';
import { liveSettings } from './outside/live.ts';
import { paymentSettings } from './outside/payments.ts';
import { roomSettings } from './rooms.ts';

const usual = fileURLToPath(new URL('../supabase/functions/', import.meta.url));
/** The hosted project's own limit until an answer must begin. */
const longest = 150;

interface Loaded {
  changed: number;
  runner: Runner;
}
const loaded = new WeakMap<Host, Map<string, Loaded>>();

/** When anything in a folder was last changed; 0 for a folder that isn't there. */
async function lastChange(folder: string): Promise<number> {
  const names = await readdir(folder, { recursive: true }).catch(() => []);
  const times = await Promise.all(names.map((name) => stat(join(folder, name)).then((one) => one.mtimeMs)));
  return Math.max(0, ...times);
}

async function runnerFor(host: Host, name: string): Promise<Runner | null> {
  const folder = host.settings.FUNCTIONS_FOLDER ?? usual;
  const own = /^[a-z0-9][\w-]*$/i.test(name) ? await lastChange(join(folder, name)) : 0;
  if (!own) return null;
  const changed = Math.max(own, await lastChange(join(folder, '_shared')));
  const runners = loaded.get(host) ?? new Map<string, Loaded>();
  loaded.set(host, runners);
  const known = runners.get(name);
  if (known?.changed === changed && !known.runner.stopped) return known.runner;
  // What still runs in the old thread may finish.
  if (known) setTimeout(() => known.runner.stop(), longest * 1000).unref();
  const runner = new Runner({
    file: join(folder, name, 'index.ts'),
    env: {
      // This machine holds no licensed texts, and serves the app itself.
      SAMPLE_BIBLE: '1',
      WEB_ORIGIN: host.url,
      VIDEO_SITE: `${host.url}/outside/videos`,
      ...roomSettings(host),
      ...paymentSettings(host),
      ...liveSettings(host),
      TRANSCRIBE_URL: `${host.url}/outside/speech/audio/transcriptions`,
      SPEAK_URL: `${host.url}/outside/speech/audio/speech`,
      ...host.settings,
      SUPABASE_URL: host.url,
      SUPABASE_ANON_KEY: host.keys.publishable,
      SUPABASE_SERVICE_ROLE_KEY: host.keys.service,
    },
  });
  runners.set(name, { changed, runner });
  return runner;
}

/** Ends all functions in the middle of whatever they do, as the hosted project may at any moment. */
export function endFunctions(host: Host): void {
  for (const { runner } of loaded.get(host)?.values() ?? []) runner.stop();
}

const refuse = (status: number, code: string, message: string) =>
  Response.json({ code, message }, { status });

/** The server functions of the project, each loaded when it is first called and again when its files change. */
export const functions: Answer = async (request, url, host) => {
  const path = url.pathname.replace(/^\/functions\/v1/, '');
  const runner = await runnerFor(host, path.split('/')[1] ?? '');
  if (!runner) return refuse(404, 'NOT_FOUND', 'Requested function was not found');
  const started = await runner.ready.then(
    () => true,
    () => false,
  );
  if (!started) return refuse(503, 'BOOT_ERROR', 'Function failed to start (please check logs)');

  const seconds = Number(host.settings.FUNCTION_SECONDS ?? longest);
  let timer: NodeJS.Timeout | undefined;
  const late = new Promise<'late'>((resolve) => {
    timer = setTimeout(resolve, seconds * 1000, 'late');
  });
  try {
    const answer = await Promise.race([runner.ask(request, `${host.url}${path}${url.search}`), late]);
    if (answer !== 'late') return answer;
    // It may hang in a loop that only an end of its thread can stop.
    runner.stop();
    return refuse(504, 'IDLE_TIMEOUT', `The function did not answer within ${seconds} s`);
  } catch {
    return refuse(500, 'WORKER_ERROR', 'Function exited due to an error (please check logs)');
  } finally {
    clearTimeout(timer);
  }
};
