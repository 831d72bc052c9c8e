import { type ChildProcess, spawn } from 'node:child_process';
import { once } from 'node:events';
import { rm } from 'node:fs/promises';
import { createInterface } from 'node:readline';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { publishableKey } from './keys.ts';
import { startHost } from './server.ts';
import { testClient, testFolder } from './testHost.ts';

const program = fileURLToPath(new URL('./main.ts', import.meta.url));
const started = new Set<ChildProcess>();
let folder: string;

beforeAll(async () => {
  folder = await testFolder();
});
afterAll(async () => {
  for (const child of started) child.kill('SIGKILL');
  await rm(folder, { recursive: true, force: true });
});

/** Starts the program and waits for its first line. */
async function start() {
  const child = spawn(process.execPath, ['--import', 'tsx', program, '--port', '0', '--folder', folder]);
  started.add(child);
  const ended = once(child, 'exit').then(([code, signal]) => signal ?? code);
  const lines = [child.stdout, child.stderr].map((stream) => once(createInterface(stream), 'line'));
  const [line] = (await Promise.race(lines)) as [string];
  return { child, ended, line, url: /http:\S+/.exec(line)?.[0] ?? '' };
}

it('keeps every stored row when it is killed, and stops when it is asked to', async () => {
  const first = await start();
  const email = 'keeper@example.org';
  const client = testClient(first.url, publishableKey);
  const { data } = await client.auth.signUp({ email, password: 'secret1' });
  const marks = { user_id: data.user?.id, updated_at: new Date().toISOString() };
  let stored = 0;
  const writing = (async () => {
    for (let turn = 1; ; turn++) {
      const { error } = await client.from('bible_marks').upsert({ ...marks, data: { turn } });
      if (error) return error;
      stored = turn;
    }
  })();
  await expect.poll(() => stored, { timeout: 30_000 }).toBeGreaterThan(50);
  first.child.kill('SIGKILL');
  expect(await first.ended).toBe('SIGKILL');
  await writing;

  const second = await start();
  const again = testClient(second.url, publishableKey);
  expect((await again.auth.signInWithPassword({ email, password: 'secret1' })).error).toBeNull();
  const kept = await again.from('bible_marks').select('data').single();
  // The last write may have been stored without its answer having arrived.
  expect([stored, stored + 1]).toContain(kept.data?.data.turn);

  const third = await start();
  expect([third.line, await third.ended]).toEqual([
    expect.stringContaining('already runs in this folder'),
    1,
  ]);
  await expect(startHost({ folder, fresh: true })).rejects.toThrow('already runs');
  expect((await again.from('bible_marks').select('data').single()).data).toEqual(kept.data);
  second.child.kill('SIGTERM');
  expect(await second.ended).toBe(0);
}, 120_000);
