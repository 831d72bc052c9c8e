import { access, mkdir, mkdtemp, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from './testHost.ts';

let host: TestHost;
let folder: string;

const write = async (name: string, handler: string) => {
  await mkdir(join(folder, name), { recursive: true });
  const start = `import { mark } from '../_shared/mark.ts';\nDeno.serve(async (request: Request) => { ${handler} });`;
  await writeFile(join(folder, name, 'index.ts'), handler === 'broken' ? 'throw new Error("broken")' : start);
};

beforeAll(async () => {
  folder = await mkdtemp(join(tmpdir(), 'functions-'));
  await mkdir(join(folder, '_shared'));
  await writeFile(join(folder, '_shared', 'mark.ts'), 'export const mark: string = "first";');
  await write(
    'greet',
    'return Response.json({ hello: (await request.json()).name, mark, own: Deno.env.get("OWN") })',
  );
  await write(
    'where',
    'return Response.redirect(new URL("/x?" + Deno.env.get("SUPABASE_URL"), request.url))',
  );
  await write('fails', 'throw new Error("on purpose")');
  await write('hangs', 'while (mark) {}');
  await write('forgets', 'Promise.reject(new Error("nobody waits")); return new Response("fine")');
  await write('broken', 'broken');
  await write(
    'lines',
    `const { existsSync } = await import('node:fs');
     const encoder = new TextEncoder();
     return new Response(new ReadableStream({
       async start(controller) {
         controller.enqueue(encoder.encode('one'));
         while (!existsSync(Deno.env.get("FUNCTIONS_FOLDER") + "/heard")) await new Promise((resolve) => setTimeout(resolve, 20));
         controller.enqueue(encoder.encode('two'));
         controller.close();
       },
     }), { headers: { 'content-type': 'application/x-ndjson' } });`,
  );
  await write(
    'endless',
    `const { writeFile } = await import('node:fs/promises');
     const note = (name: string) => writeFile(Deno.env.get("FUNCTIONS_FOLDER") + "/" + name, "");
     request.signal.addEventListener('abort', () => note('told'));
     return new Response(new ReadableStream({
       start: (controller) => controller.enqueue(new TextEncoder().encode('begin')),
       cancel: () => note('ended'),
     }));`,
  );
  host = await testHost({ FUNCTIONS_FOLDER: folder, FUNCTION_SECONDS: '3', OWN: 'setting' });
}, 60_000);
afterAll(async () => {
  await host?.close();
  await rm(folder, { recursive: true });
});

test('a call from the client, and again after a file has changed', async () => {
  const greet = () => host.client().functions.invoke('greet', { body: { name: 'Anna' } });
  expect(await greet()).toMatchObject({
    data: { hello: 'Anna', mark: 'first', own: 'setting' },
    error: null,
  });
  await writeFile(join(folder, '_shared', 'mark.ts'), 'export const mark: string = "second";');
  expect((await greet()).data.mark).toBe('second');
});

test('an answer is passed on while it is written', async () => {
  const response = await fetch(`${host.url}/functions/v1/lines`, { method: 'POST' });
  const reader = response.body!.getReader();
  const next = async () => new TextDecoder().decode((await reader.read()).value);
  expect(await next()).toBe('one');
  await writeFile(join(folder, 'heard'), '');
  expect(await next()).toBe('two');
  expect((await reader.read()).done).toBe(true);
});

test('a function learns that nobody reads its answer any more', async () => {
  const leave = new AbortController();
  const response = await fetch(`${host.url}/functions/v1/endless`, { signal: leave.signal });
  await response.body!.getReader().read();
  leave.abort();
  await vi.waitFor(() => Promise.all([access(join(folder, 'told')), access(join(folder, 'ended'))]), 10_000);
});

test('whoever came by another name of this machine stays under it', async () => {
  const url = host.url.replace('127.0.0.1', 'localhost');
  const answer = await fetch(`${url}/functions/v1/where`, { redirect: 'manual' });
  expect(answer.headers.get('location')).toMatch(`${url}/`);
});

test('one that fails, hangs or does not start takes no other down', async () => {
  const status = async (name: string) =>
    (await fetch(`${host.url}/functions/v1/${name}`, { redirect: 'manual' })).status;
  const cases: [string, number][] = [
    ['fails', 500],
    ['broken', 503],
    ['hangs', 504],
    ['forgets', 200],
    ['forgets', 200],
    ['where', 302],
    ['none', 404],
    ['_shared', 404],
    ['%2e%2e%2fsecrets', 404],
  ];
  for (const [name, expected] of cases) expect(await status(name), name).toBe(expected);
});
