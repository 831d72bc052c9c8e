import { inflateSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { type TestHost, testHost } from './testHost.ts';
import { testMember } from './testMember.ts';

let host: TestHost;
beforeAll(async () => {
  host = await testHost();
}, 60_000);
afterAll(() => host?.close());

const get = (path: string, init?: RequestInit) => fetch(`${host.url}/outside${path}`, init);

test('map tiles meet at their edges', async () => {
  const read = async (column: number) => {
    const tile = await get(`/tiles/ArcGIS/rest/services/World_Street_Map/MapServer/tile/15/16351/${column}`);
    expect(tile.headers.get('content-type')).toBe('image/png');
    const bytes = Buffer.from(await tile.arrayBuffer());
    const data = bytes.indexOf('IDAT');
    return inflateSync(bytes.subarray(data + 4, data + 4 + bytes.readUInt32BE(data - 4)));
  };
  const [left, right] = [await read(19349), await read(19350)];
  const row = 256 * 3 + 1;
  let different = 0;
  for (let y = 0; y < 256; y++) {
    const [a, b] = [left[y * row + 255 * 3 + 1]!, right[y * row + 1]!];
    if (Math.abs(a - b) > 40) different++;
  }
  expect(different).toBeLessThan(8);
  expect((await get('/tiles/ArcGIS/rest/services/World_Street_Map/MapServer/tile/2/9/0')).status).toBe(404);
});

test('places and addresses in the form of the public services', async () => {
  const ask = async (radius: number) => {
    const data = `[out:json][timeout:15];(nwr(around:${radius},0.3476,32.5825)[name][shop];);out center 60;`;
    const answer = await get('/overpass', { method: 'POST', body: new URLSearchParams({ data }) });
    return (await answer.json()).elements as {
      lat?: number;
      center?: { lat: number };
      tags: { name: string };
    }[];
  };
  const near = await ask(1200);
  expect(near.length).toBeGreaterThan(10);
  expect((await ask(3000)).length).toBe(60);
  expect(near.every((one) => one.tags.name && Math.abs((one.lat ?? one.center!.lat) - 0.3476) < 0.011)).toBe(
    true,
  );
  expect(near.some((one) => one.center)).toBe(true);
  expect((await get('/overpass', { method: 'POST', body: 'data=everything' })).status).toBe(400);

  const address = await (await get('/places/reverse?format=jsonv2&lat=0.3476&lon=32.5825&zoom=17')).json();
  expect(address.display_name).toContain(address.address.road);
  expect((await get('/places/reverse?lat=north&lon=1')).status).toBe(400);
});

test('the document page shows a name as text and opens web addresses only', async () => {
  const page = (url: string) => get(`/viewer?embedded=1&url=${encodeURIComponent(url)}`);
  const text = await (await page('https://a.example/%3Cscript%3E.pdf')).text();
  expect(text).toContain('&#60;script&#62;.pdf</header>');
  expect(text).not.toContain('<script');
  expect((await page('javascript:alert(1)')).status).toBe(400);
});

/** Listens as a browser does, with the token of its pushes. */
const listen = async (headers: Record<string, string> = {}) => {
  const leave = new AbortController();
  const answer = await get('/notices?token=browser-0123456789', { headers, signal: leave.signal });
  let heard = '';
  const reading = (async () => {
    for await (const part of answer.body as unknown as AsyncIterable<Uint8Array>) heard += Buffer.from(part);
  })().catch(() => {});
  return {
    notices: () =>
      [...heard.matchAll(/^id: (\d+)\ndata: (.*)$/gm)].map(([, id, data]) => ({
        id,
        ...JSON.parse(data!),
      })),
    leave: () => {
      leave.abort();
      return reading;
    },
  };
};

test('notices reach the browser that holds the token, also those of a broken connection', async () => {
  const deliver = (token: string, title: string) =>
    host.db.as({ role: 'service_role' }, (tx) =>
      tx.query(
        `insert into push_deliveries (token, title, body, data, channel) values ($1, $2, 'Text', '{"type":"dm"}', 'private_msgs')`,
        [token, title],
      ),
    );
  await deliver('browser-0123456789', 'before');
  const first = await listen();
  await deliver('browser-another-one', 'not mine');
  await deliver('browser-0123456789', 'one');
  await vi.waitFor(() => expect(first.notices()).toHaveLength(1), 10_000);
  expect(first.notices()[0]).toMatchObject({
    title: 'one',
    body: 'Text',
    data: { type: 'dm' },
    channel: 'private_msgs',
  });
  await first.leave();
  await deliver('browser-0123456789', 'two');
  const second = await listen({ 'last-event-id': first.notices()[0]!.id });
  await deliver('browser-0123456789', 'three');
  await vi.waitFor(() => expect(second.notices().map((one) => one.title)).toEqual(['two', 'three']), 10_000);
  await second.leave();
  expect((await get('/notices?token=short')).status).toBe(400);
});

test('a direct message rings the browser of its recipient', async () => {
  const [anna, ben] = await Promise.all([testMember(host), testMember(host)]);
  await ben.client.rpc('register_push_token', { t: 'browser-0123456789', p: 'android' });
  const browser = await listen();
  const row = { recipient: ben.id, kind: 'text', body: 'Are you coming?' };
  const { data } = await anna.client.from('direct_messages').insert(row).select('id').single();
  expect((await anna.client.functions.invoke('push', { body: { dm_id: data!.id } })).error).toBeNull();
  await vi.waitFor(
    () =>
      expect(browser.notices()).toMatchObject([
        { body: 'Are you coming?', data: { type: 'dm', who: anna.id } },
      ]),
    10_000,
  );
  await browser.leave();
});
