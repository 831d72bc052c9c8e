import { mkdir, mkdtemp, readdir, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { allowsType, safeType } from './storage/names.ts';
import { readRange } from './storage/ranges.ts';
import { type TestHost, testHost } from './testHost.ts';
import { type TestMember, testMember } from './testMember.ts';

let host: TestHost;
let anna: TestMember;
let ben: TestMember;
let temporary: string;
const jpeg = { contentType: 'image/jpeg' };

beforeAll(async () => {
  temporary = await mkdtemp(join(tmpdir(), 'seeds-'));
  const seeds = join(temporary, 'il');
  await mkdir(join(seeds, '1'), { recursive: true });
  await writeFile(join(seeds, '1', '2.json'), '{"t":"he"}');
  await writeFile(join(temporary, 'outside.json'), 'secret');
  host = await testHost({ SEEDED_FOLDERS: JSON.stringify({ 'open/il': seeds, 'closed/il': seeds }) });
  await host.db.run(`
    insert into storage.buckets (id, name, public, file_size_limit, allowed_mime_types) values
      ('open', 'open', true, 100000, array['image/*']), ('closed', 'closed', false, null, null);
    create policy test_put on storage.objects for insert to authenticated
      with check (bucket_id in ('open', 'closed') and (storage.foldername(name))[1] = auth.uid()::text);
    create policy test_own on storage.objects for all to authenticated
      using (bucket_id = 'closed' and (storage.foldername(name))[1] = auth.uid()::text);`);
  [anna, ben] = await Promise.all([testMember(host), testMember(host)]);
}, 60_000);
afterAll(async () => {
  await host?.close();
  await rm(temporary, { recursive: true });
});

const open = (who: TestMember) => who.client.storage.from('open');
const closed = (who: TestMember) => who.client.storage.from('closed');

test('parts of files', () => {
  const cases: [string | null, ReturnType<typeof readRange>][] = [
    [null, null],
    ['bytes=0-3', { start: 0, end: 3 }],
    ['bytes=4-', { start: 4, end: 9 }],
    ['bytes=-3', { start: 7, end: 9 }],
    ['bytes=-30', { start: 0, end: 9 }],
    ['bytes=8-99', { start: 8, end: 9 }],
    ['bytes=10-', 'outside'],
    ['bytes=-0', 'outside'],
    ['bytes=5-2', null],
    ['bytes=0-1,4-5', null],
    ['lines=0-1', null],
  ];
  for (const [header, range] of cases) expect(readRange(header, 10), String(header)).toEqual(range);
  expect(readRange('bytes=0-', 0)).toBe('outside');
});

test('no file is a page on the address of the backend', () => {
  const word = 'application/vnd.openxmlformats-officedocument.wordprocessingml.document';
  const cases: [type: string, taken: boolean, sentAs: string][] = [
    ['video/mp4', true, 'video/mp4'],
    ['video/mp4; codecs="avc1"', true, 'video/mp4; codecs="avc1"'],
    ['video/mp4, text/html', false, 'application/octet-stream'],
    ['video/mp4;,text/html', false, 'application/octet-stream'],
    ['text/html', false, 'text/plain'],
    ['TEXT/HTML; x=officedocument', false, 'text/plain'],
    ['application/xhtml+xml', false, 'text/plain'],
    ['image/svg+xml', false, 'text/plain'],
    [word, true, word],
  ];
  for (const [type, taken, sentAs] of cases) {
    expect([type, allowsType(['video/*', word], type), safeType(type)]).toEqual([type, taken, sentAs]);
  }
});

test('uploads: as bytes and as a form, refused where rights, limits or an older object say so', async () => {
  const path = `${anna.id}/1.jpg`;
  const first = await open(anna).upload(path, new Uint8Array([1, 2, 3]), jpeg);
  expect(first.data).toMatchObject({ path, fullPath: `open/${path}` });
  const form = await open(anna).upload(`${anna.id}/2.jpg`, new Blob(['four'], { type: 'image/jpeg' }));
  expect(form.error).toBeNull();

  const refused: [Promise<{ error: unknown }>, string][] = [
    [open(anna).upload(path, new Uint8Array([9]), jpeg), '409'],
    [open(ben).upload(`${anna.id}/3.jpg`, new Uint8Array([9]), jpeg), '403'],
    [
      host
        .client()
        .storage.from('open')
        .upload(`${anna.id}/3.jpg`, new Uint8Array([9]), jpeg),
      '403',
    ],
    [open(anna).upload(`${anna.id}/3.jpg`, new Uint8Array(200_000), jpeg), '413'],
    [open(anna).upload(`${anna.id}/3.txt`, 'text'), '415'],
    [
      open(anna).upload(`${anna.id}/3.jpg`, new Blob([new Uint8Array(200_000)], { type: 'image/jpeg' })),
      '413',
    ],
    [open(anna).upload(`${anna.id}/%2e%2e/%2e%2e/x.jpg`, new Uint8Array([9]), jpeg), '400'],
    [anna.client.storage.from('none').upload('x', 'x'), '404'],
  ];
  for (const [answer, code] of refused)
    expect((await answer).error, code).toMatchObject({ statusCode: code });

  const read = await fetch(open(ben).getPublicUrl(path).data.publicUrl);
  expect([...new Uint8Array(await read.arrayBuffer())]).toEqual([1, 2, 3]);
  expect(read.headers.get('content-type')).toBe('image/jpeg');
  expect(await readdir(join(host.folder, 'objects', 'unfinished'))).toEqual([]);
});

test('private objects: own ones only, or by a link until it ends', async () => {
  const path = `${anna.id}/notes/my letter.txt`;
  await closed(anna).upload(path, 'Dear all', { contentType: 'text/plain' });
  expect(await (await closed(anna).download(path)).data?.text()).toBe('Dear all');
  expect((await closed(ben).download(path)).error).not.toBeNull();
  expect((await closed(ben).createSignedUrl(path, 60)).error).toMatchObject({ statusCode: '404' });
  expect((await fetch(open(ben).getPublicUrl(path).data.publicUrl.replace('/open/', '/closed/'))).ok).toBe(
    false,
  );

  const link = (await closed(anna).createSignedUrl(path, 60, { download: 'letter.txt' })).data!.signedUrl;
  const letter = await fetch(link);
  expect(await letter.text()).toBe('Dear all');
  expect(letter.headers.get('content-disposition')).toContain('letter.txt');
  expect((await fetch(link.replace('my%20letter', 'other'))).ok).toBe(false);
  const token = new URL(link).searchParams.get('token');
  const asMember = await fetch(`${host.url}/storage/v1/object/closed/${encodeURI(path)}`, {
    headers: { authorization: `Bearer ${token}` },
  });
  expect(asMember.ok).toBe(false);

  const short = (await closed(anna).createSignedUrl(path, 1)).data!.signedUrl;
  const many = await closed(anna).createSignedUrls([path, 'nothing'], 60);
  expect(await (await fetch(many.data![0]!.signedUrl!)).text()).toBe('Dear all');
  expect(many.data![1]).toMatchObject({ signedUrl: null, path: 'nothing' });
  await new Promise((resolve) => setTimeout(resolve, 2100));
  expect((await fetch(short)).status).toBe(400);
});

test('replacing, moving, copying, listing and removing', async () => {
  const own = closed(anna);
  await own.upload(`${anna.id}/a/one.txt`, 'one');
  expect((await own.upload(`${anna.id}/a/one.txt`, 'two', { upsert: true })).error).toBeNull();
  expect((await own.update(`${anna.id}/a/one.txt`, 'three')).error).toBeNull();
  expect((await own.copy(`${anna.id}/a/one.txt`, `${anna.id}/a/b/copy.txt`)).error).toBeNull();
  expect((await own.move(`${anna.id}/a/one.txt`, `${anna.id}/a/moved.txt`)).error).toBeNull();
  expect((await closed(ben).move(`${anna.id}/a/moved.txt`, `${ben.id}/stolen.txt`)).error).not.toBeNull();

  const { data: entries } = await own.list(`${anna.id}/a`);
  expect(entries!.map((entry) => [entry.name, entry.id !== null])).toEqual([
    ['b', false],
    ['moved.txt', true],
  ]);
  expect((await closed(ben).list(`${anna.id}/a`)).data).toEqual([]);
  expect(await own.exists(`${anna.id}/a/moved.txt`)).toMatchObject({ data: true });
  expect(await own.exists(`${anna.id}/a/one.txt`)).toMatchObject({ data: false });
  expect((await own.info(`${anna.id}/a/moved.txt`)).data).toMatchObject({ size: 5 });

  expect((await closed(ben).remove([`${anna.id}/a/moved.txt`])).data).toEqual([]);
  expect((await own.remove([`${anna.id}/a/moved.txt`])).data).toHaveLength(1);
  expect((await own.download(`${anna.id}/a/moved.txt`)).error).not.toBeNull();
  expect(await (await own.download(`${anna.id}/a/b/copy.txt`)).data?.text()).toBe('three');
});

test('folders of ready-made files: public buckets only, in parts, never beyond the folder', async () => {
  const at = `${host.url}/storage/v1/object/public`;
  const chapter = await fetch(`${at}/open/il/1/2.json?t=5`, { headers: { range: 'bytes=1-3' } });
  expect([chapter.status, chapter.headers.get('content-range'), await chapter.text()]).toEqual([
    206,
    'bytes 1-3/10',
    '"t"',
  ]);
  expect(chapter.headers.get('content-type')).toBe('application/json');
  const missing = [
    'open/il/1/3.json',
    'open/il/1',
    'open/il/%2e%2e%2foutside.json',
    'closed/il/1/2.json',
    'none/x',
  ];
  for (const path of missing) expect((await fetch(`${at}/${path}`)).status, path).toBe(400);
});
