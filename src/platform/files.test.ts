import 'fake-indexeddb/auto';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';

const pause = (ms: number) => new Promise((resolve) => setTimeout(resolve, ms));

let server: Server;
let base: string;
let asked: string[] = [];
let running = 0;
let most = 0;
let failures = 0;

beforeAll(async () => {
  server = createServer(async (request, response) => {
    const path = request.url ?? '';
    asked.push(path);
    running += 1;
    most = Math.max(most, running);
    // The first two of a list wait for the third, however slow the machine is.
    for (let waits = 0; /^\/[01]$/.test(path) && !asked.includes('/2') && waits < 400; waits++)
      await pause(5);
    await pause(5);
    running -= 1;
    if (path === '/short') {
      response.writeHead(200, { 'content-length': 100 });
      response.write('only this');
      setTimeout(() => response.destroy(), 20);
    } else if (path === '/cut') {
      response.write('chunk');
      setTimeout(() => response.destroy(), 20);
    } else if (path === '/empty') response.end();
    else if (path === '/login') response.end('<html>Log in to this network</html>');
    else if (path === '/busy') response.writeHead(503).end('later');
    else if (path === '/late') response.writeHead(failures-- > 0 ? 500 : 200).end('{"late":true}');
    else if (path.startsWith('/none')) response.writeHead(404).end('{}');
    else response.end(JSON.stringify({ path }));
  });
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  base = `http://127.0.0.1:${(server.address() as AddressInfo).port}`;
});
afterAll(() => server.close());
beforeEach(() => {
  asked = [];
  most = 0;
});

/** The module as a new start of the app finds it. */
async function started() {
  vi.resetModules();
  const loaded = await import('#/platform/files');
  await loaded.files.ready();
  return loaded;
}

test('what was written is there after a new start, and gone after its removal', async () => {
  const before = await started();
  await before.files.writeText('notes/a.json', '{"ä":1}');
  await before.files.writeBytes('notes/b.bin', new Uint8Array([0, 255, 7]));
  await before.files.writeText('a.json', 'kept for a while', 'cache');

  const { files } = await started();
  expect(files.exists('notes/a.json')).toBe(true);
  expect(files.size('notes/a.json')).toBe(8);
  expect(files.exists('a.json')).toBe(false);
  expect(files.readTextSync('notes/a.json')).toBeNull();
  expect(await files.readText('notes/a.json')).toBe('{"ä":1}');
  expect(files.readTextSync('notes/a.json')).toBe('{"ä":1}');
  expect(await files.readBytes('notes/b.bin')).toEqual(new Uint8Array([0, 255, 7]));
  expect((await files.list('notes')).sort()).toEqual(['a.json', 'b.bin']);
  expect(await files.list('')).toEqual([]);
  await files.copy((await files.address('notes/b.bin'))!, 'copies/b.bin');
  expect(await files.readBytes('copies/b.bin')).toEqual(new Uint8Array([0, 255, 7]));

  await files.remove('notes/a.json');
  const after = await started();
  expect(after.files.exists('notes/a.json')).toBe(false);
  expect(await after.files.readText('notes/a.json')).toBeNull();
});

test('no name leads out of the folder', async () => {
  const { files, safeName } = await started();
  for (const path of [
    '',
    '/etc/hosts',
    '../secret',
    'a/../../b',
    'a//b',
    'a/.',
    'a\\b',
    'a%2e%2e',
    'file:x',
  ]) {
    await expect(files.writeText(path, 'x'), path).rejects.toThrow();
    expect(await files.download(`${base}/good`, path), path).toBe(false);
    expect(files.exists(path), path).toBe(false);
  }
  expect(asked).toEqual([]);
  for (const text of ['', '..', 'a/b', 'a.json', 'naïve', 'a b', 'a\n'])
    expect(safeName(text), text).toBeNull();
  expect(safeName('Psalm_23-v1')).toBe('Psalm_23-v1');
});

test('a download counts only when it is whole, and never harms what was there', async () => {
  const { files } = await started();
  const check = (bytes: Uint8Array) => bytes[0] === '{'.charCodeAt(0);
  for (const path of ['/short', '/cut', '/empty', '/busy', '/none', '/login']) {
    expect(await files.download(base + path, 'new.json', { check, onProgress: () => {} }), path).toBe(false);
    expect(files.exists('new.json'), path).toBe(false);
  }
  await files.writeText('old.json', 'old');
  expect(await files.download(`${base}/short`, 'old.json')).toBe(false);
  expect(await files.readText('old.json')).toBe('old');

  const shares: number[] = [];
  expect(
    await files.download(`${base}/good`, 'old.json', { check, onProgress: (share) => shares.push(share) }),
  ).toBe(true);
  expect(await files.readText('old.json')).toBe('{"path":"/good"}');
  expect(shares.at(-1)).toBe(1);
});

test('a bucket file is fetched once, checked, and fetched again when the kept copy is damaged', async () => {
  const { bucketFile, files } = await started();
  const check = (value: unknown) => typeof value === 'object';
  expect(await bucketFile(`${base}/one`, 'il/1.json', check)).toEqual({ path: '/one' });
  expect(await bucketFile(`${base}/one`, 'il/1.json', check)).toEqual({ path: '/one' });
  expect(asked).toEqual(['/one']);

  await files.writeText('il/1.json', '{"pa');
  expect(await bucketFile(`${base}/one`, 'il/1.json', check)).toEqual({ path: '/one' });

  expect(await bucketFile(`${base}/none`, 'il/2.json')).toBeNull();
  await expect(bucketFile(`${base}/busy`, 'il/2.json')).rejects.toThrow('HTTP 503');
  await expect(bucketFile(`${base}/login`, 'il/2.json')).rejects.toThrow();
  expect(files.exists('il/2.json')).toBe(false);
});

test('a list is fetched by three at a time, and only what is missing', async () => {
  const { downloadAll, files } = await started();
  const job = (path: string, more = {}) => ({ url: base + path, path: `all${path}.json`, ...more });
  const jobs = Array.from({ length: 12 }, (_, at) => job(`/${at}`));
  const seen: number[] = [];
  expect(await downloadAll(jobs, { onProgress: (done) => seen.push(done) })).toBe(true);
  expect(most).toBe(3);
  expect(seen.at(-1)).toBe(12);
  expect(files.size('all/11.json')).toBeGreaterThan(2);

  asked = [];
  expect(await downloadAll([...jobs, job('/new')])).toBe(true);
  expect(asked).toEqual(['/new']);

  failures = 2;
  expect(await downloadAll([job('/late')], { retries: 1, pauseMs: 1 })).toBe(false);
  failures = 2;
  expect(await downloadAll([job('/late')], { retries: 2, pauseMs: 1 })).toBe(true);

  expect(await downloadAll([job('/none')])).toBe(false);
  expect(await downloadAll([job('/none', { mayBeAbsent: true }), job('/busy', { optional: true })])).toBe(
    true,
  );
  expect(await downloadAll([job('/busy', { mayBeAbsent: true })])).toBe(false);
  expect(await downloadAll([job('/a'), job('/b')], { alive: () => false })).toBe(false);

  // Nothing comes any more, or nothing is there yet: the rest isn't asked for, and the next run goes on.
  for (const url of ['/busy', '/none']) {
    asked = [];
    const gone = Array.from({ length: 40 }, (_, at) =>
      job(url, { path: `gone${at}.json`, mayBeAbsent: true }),
    );
    expect(await downloadAll(gone)).toBe(false);
    expect(asked.length).toBeLessThan(10);
  }
});
