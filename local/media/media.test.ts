import { readFileSync, writeFileSync } from 'node:fs';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from '../testHost.ts';
import { type TestMember, testMember } from '../testMember.ts';
import { type Encoder, findEncoder } from './encoder.ts';
import { store } from './store.ts';
import { workOnce } from './worker.ts';

let host: TestHost;
let encoder: Encoder;
let anna: TestMember;
let ben: TestMember;
const round = () => workOnce(store(host.url, host.keys.service), encoder);

beforeAll(async () => {
  host = await testHost();
  encoder = (await findEncoder())!;
  [anna, ben] = await Promise.all([testMember(host), testMember(host)]);
});
afterAll(() => host.close());

const clip = (name: string) => readFileSync(`supabase/seed/clips/${name}.mp4`);

async function post(by: TestMember, file: Buffer, more: Record<string, unknown> = {}): Promise<string> {
  const path = `${by.id}/${Math.random()}/1.mp4`;
  const sent = await by.client.storage.from('posts').upload(path, file, { contentType: 'video/mp4' });
  expect(sent.error).toBeNull();
  const row = { kind: 'video', media_path: path, community: true, want_community: true, ...more };
  const { data, error } = await by.client.from('posts').insert(row).select('id').single();
  expect(error).toBeNull();
  return data!.id;
}

const read = async (id: string) =>
  (
    await host.db.as(null, (tx) =>
      tx.query<Record<string, string>>('select * from posts where id = $1', [id]),
    )
  ).rows[0]!;

async function stored(path: string) {
  const answer = await fetch(`${host.url}/storage/v1/object/public/posts/${path}`);
  return { ok: answer.ok, bytes: Buffer.from(await answer.arrayBuffer()) };
}
const hasSound = (film: Buffer) => film.includes('mp4a');

test('a video gets a small picture, and the sound that it reuses in place of its own', async () => {
  expect((await ben.client.rpc('sounds_ready')).data).toBe(false);
  const origin = await post(anna, clip('football'));
  const pending = { sound_of: origin, sound_pending: true, community: false };
  const reused = await post(ben, clip('meal'), pending);
  const own = (await read(reused)).media_path!;
  await round();
  expect((await ben.client.rpc('sounds_ready')).data).toBe(true);

  const still = await stored((await read(origin)).thumb_path!);
  expect(still.bytes.subarray(0, 3).toString('hex')).toBe('ffd8ff');
  const done = await read(reused);
  expect(done).toMatchObject({ sound_pending: false, community: true, sound_of: origin });
  const film = await stored(done.media_path!);
  expect(hasSound(film.bytes)).toBe(true);
  expect(film.bytes.equals(clip('meal'))).toBe(false);
  expect((await stored(own)).ok).toBe(false);

  // Whoever takes it from there takes it from where it came.
  const third = await post(anna, clip('meal'), { ...pending, sound_of: reused });
  expect((await read(third)).sound_of).toBe(origin);
});

test('a sound that became private meanwhile is not given on', async () => {
  const origin = await post(anna, clip('football'));
  const reused = await post(ben, clip('meal'), { sound_of: origin, sound_pending: true, community: false });
  await host.db.as(null, (tx) => tx.query('update profiles set is_private = true where id = $1', [anna.id]));
  await round();
  const done = await read(reused);
  expect(done).toMatchObject({ sound_pending: false, community: true, sound_of: null });
  expect(hasSound((await stored(done.media_path!)).bytes)).toBe(false);
});

test('a file that is no video is left alone, whatever it asks the encoder to open', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'list-'));
  const list = Buffer.from(
    `#EXTM3U\n#EXT-X-TARGETDURATION:9\n#EXTINF:9,\n${join(process.cwd(), 'supabase/seed/clips/meal.mp4')}\n#EXT-X-ENDLIST\n`,
  );
  writeFileSync(join(folder, 'list.mp4'), list);
  await expect(encoder.still(join(folder, 'list.mp4'), join(folder, 'out.jpg'))).rejects.toThrow(/Neither/);
  await rm(folder, { recursive: true });

  const quiet = vi.spyOn(console, 'error').mockImplementation(() => {});
  const id = await post(ben, list);
  const failed = new Map();
  for (let tries = 0; tries < 3; tries++) {
    await workOnce(store(host.url, host.keys.service), encoder, { failed });
    for (const one of failed.values()) one.next = 0;
  }
  expect((await read(id)).thumb_path).toBe('x');
  quiet.mockRestore();
});
