import { afterAll, beforeAll, expect, test } from 'vitest';
import { type Member, openPlace, type Place } from './place.ts';

let place: Place;
let anna: Member;
let ben: Member;
const jpeg = { contentType: 'image/jpeg' };
const bytes = new Uint8Array([1, 2, 3, 4, 5]);

beforeAll(async () => {
  place = await openPlace();
  [anna, ben] = [await place.member(), await place.member()];
});
afterAll(async () => {
  // Without her, as with a wrong key, nothing was stored, but there are accounts to take away.
  for (const bucket of anna ? ['chat-media', 'reports'] : []) {
    await place.server.storage.from(bucket).remove([`${anna.id}/1.jpg`]);
  }
  await place?.close();
});

test('a picture is added once, to the own folder, in a form that the bucket takes', async () => {
  const path = `${anna.id}/1.jpg`;
  const media = (who: Pick<Member, 'client'>) => who.client.storage.from('chat-media');
  expect((await media(anna).upload(path, bytes, jpeg)).data).toMatchObject({ path });
  const refused: [Promise<{ error: unknown }>, string][] = [
    [media(anna).upload(path, bytes, jpeg), '409'],
    [media(ben).upload(`${anna.id}/2.jpg`, bytes, jpeg), '403'],
    [media({ client: place.client() }).upload(`${anna.id}/2.jpg`, bytes, jpeg), '403'],
    [media(anna).upload(`${anna.id}/2.html`, '<p>', { contentType: 'text/html' }), '415'],
    [anna.client.storage.from('none').upload(`${anna.id}/2.jpg`, bytes, jpeg), '404'],
  ];
  for (const [answer, code] of refused) {
    expect((await answer).error, code).toMatchObject({ statusCode: code });
  }
  const link = media(anna).getPublicUrl(path).data.publicUrl;
  const read = await fetch(link);
  expect([read.headers.get('content-type'), ...new Uint8Array(await read.arrayBuffer())]).toEqual([
    'image/jpeg',
    ...bytes,
  ]);
  const part = await fetch(link, { headers: { range: 'bytes=1-2' } });
  expect([part.status, ...new Uint8Array(await part.arrayBuffer())]).toEqual([206, 2, 3]);
  expect((await fetch(link.replace('1.jpg', '9.jpg'))).ok).toBe(false);
});

test('the picture of a problem is for its sender, or by a link', async () => {
  const path = `${anna.id}/1.jpg`;
  const reports = (who: Member) => who.client.storage.from('reports');
  expect((await reports(anna).upload(path, bytes, jpeg)).error).toBeNull();
  expect((await reports(anna).download(path)).data?.size).toBe(bytes.length);
  expect((await reports(ben).download(path)).error).not.toBeNull();
  expect((await reports(ben).createSignedUrl(path, 60)).error).toMatchObject({ statusCode: '404' });
  expect((await fetch(reports(anna).getPublicUrl(path).data.publicUrl)).ok).toBe(false);
  const { data } = await reports(anna).createSignedUrl(path, 60);
  expect((await fetch(data!.signedUrl)).ok).toBe(true);
});
