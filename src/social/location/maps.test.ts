// @vitest-environment happy-dom
import L from 'leaflet';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type MapMessage, mapPage } from '#/social/location/mapPage';
import { addressOf, nearbyPlaces, ranked } from '#/social/location/places';
import { accuracyLine, distanceText, matching, pastedShare, typedPlace } from '#/social/location/sendTexts';
import { tilesFor, tileUrl } from '#/social/location/tiles';

const fetched = vi.fn<typeof fetch>();
beforeEach(() => void vi.stubGlobal('fetch', fetched));
afterEach(() => {
  fetched.mockReset();
  vi.unstubAllGlobals();
});

const asked = (at: number) => new URLSearchParams(String(fetched.mock.calls[at]![1]!.body)).get('data')!;

test('the tiles of a box cover it, wherever it lies', () => {
  // The equator and the first meridian meet in the middle of the world, at the corner of four tiles.
  expect(tilesFor(0, 0, 1, 100, 60).tiles.map(({ x, y, left, top }) => [x, y, left, top])).toEqual([
    [0, 0, -206, -226],
    [0, 1, -206, 30],
    [1, 0, 50, -226],
    [1, 1, 50, 30],
  ]);
  // Over the date line the columns begin anew.
  expect(tilesFor(0, 180, 2, 10, 10).tiles.map(({ key, x }) => [key, x])).toEqual([
    ['3-1', 3],
    ['3-2', 3],
    ['4-1', 0],
    ['4-2', 0],
  ]);
  // The still picture shows what the map shows.
  const [tile] = tilesFor(52.52, 13.405, 16, 200, 100).tiles;
  const middle = L.CRS.EPSG3857.latLngToPoint(L.latLng(52.52, 13.405), 16);
  expect(tile!.x * 256 - tile!.left + 100).toBeCloseTo(middle.x, 3);
  expect(tile!.y * 256 - tile!.top + 50).toBeCloseTo(middle.y, 3);
  expect(tileUrl(16, 35_208, 21_493, false)).toMatch(
    /\/ArcGIS\/rest\/services\/World_Street_Map\/MapServer\/tile\/16\/21493\/35208$/,
  );
});

const node = (name: string, lat: number, tags: Record<string, string> = {}) => ({
  type: 'node',
  id: lat * 1000,
  lat,
  lon: 32,
  tags: { name, ...tags },
});

test('places are named once, described, and sorted by their distance', () => {
  const places = ranked(
    [
      node('Far', 0.02, { shop: 'supermarket', 'addr:street': 'Hill Road', 'addr:suburb': 'Kikoni' }),
      node('Near', 0.002, { amenity: 'place_of_worship', shop: 'books' }),
      node('Far', 0.001, { amenity: 'bank' }),
      { type: 'way', id: 7, center: { lat: 0.003, lon: 32 }, tags: { name: 'Area', leisure: 'park' } },
      { type: 'way', id: 8, tags: { name: 'Nowhere', shop: 'yes' } },
      node('Post', 0.004, { amenity: 'post_office' }),
      node('Doctor', 0.005, { healthcare: 'doctor' }),
      { type: 'node', id: 'broken' },
    ],
    0,
    32,
  );
  expect(places.map(({ id, name, sub }) => [id, name, sub])).toEqual([
    ['node2', 'Near', 'Church / place of worship'],
    ['way7', 'Area', 'Leisure'],
    ['node4', 'Post', 'post office'],
    ['node5', 'Doctor', 'Place'],
    ['node20', 'Far', 'Supermarket\u00a0· Hill Road, Kikoni'],
  ]);
  expect(places[0]!.m).toBeCloseTo(222.4, 0);
});

test('too few places nearby widen the search; a silent service is passed over', async () => {
  const answers = (count: number) =>
    Response.json({ elements: Array.from({ length: count }, (_, at) => node(`${at}`, 0.001 * at)) });
  fetched.mockRejectedValueOnce(new TypeError('fetch failed'));
  fetched.mockResolvedValueOnce(new Response('busy', { status: 504 }));
  fetched.mockResolvedValueOnce(answers(3));
  fetched.mockResolvedValueOnce(answers(1));
  expect(await nearbyPlaces(0.000_000_1, 32)).toHaveLength(1);

  const services = fetched.mock.calls.map(([url]) => url);
  expect(new Set(services.slice(0, 3)).size).toBe(3);
  expect(services[3]).toBe(services[0]);
  expect(asked(2)).toMatch(
    /^\[out:json\]\[timeout:15\];\(nwr\(around:1200,0\.0000001000,32\)\[name\]\[amenity\];/,
  );
  expect(asked(2)).toMatch(/\[name\]\[craft\];\);out center 60;$/);
  expect(asked(3)).toContain('around:3000,');

  fetched.mockRejectedValue(new TypeError('fetch failed'));
  expect(await nearbyPlaces(0, 32)).toEqual([]);
});

test.each([
  [
    { address: { road: 'Hill Road', suburb: 'Kikoni', village: 'x', city: 'Kampala' } },
    'Hill Road, Kikoni, Kampala',
  ],
  [{ address: { village: 'Kasana', county: 'Luwero' }, display_name: 'x' }, 'Kasana, Luwero'],
  [{ address: { country: 'Uganda' }, display_name: 'Uganda' }, 'Uganda'],
  [{ error: 'Unable to geocode' }, ''],
  [null, ''],
])('the address in %j', async (answer, text) => {
  fetched.mockResolvedValue(Response.json(answer));
  expect(await addressOf(0.3, 32.5)).toBe(text);
  expect(fetched.mock.calls[0]![0]).toMatch(
    /\/reverse\?format=jsonv2&lat=0\.3&lon=32\.5&zoom=17&addressdetails=1$/,
  );
});

test('what the member reads and sends', () => {
  expect([3.2, 12.6, null].map((metres) => accuracyLine(metres, 'Hill Road'))).toEqual([
    'Accurate to 5 meters\u00a0· Hill Road',
    'Accurate to 13 meters\u00a0· Hill Road',
    'Finding you…',
  ]);
  expect([84.4, 999.6, 1500].map(distanceText)).toEqual(['84 m', '1000 m', '1.5 km']);

  const places = ranked([node('Pearl', 0, { amenity: 'bank' }), node('Riverbank', 1), node('Inn', 2)], 0, 32);
  expect(matching(places, ' BANK ').map(({ name }) => name)).toEqual(['Pearl', 'Riverbank']);
  expect(matching(places, ' ')).toHaveLength(3);

  const link = 'https://maps.app.goo.gl/aB1';
  expect(typedPlace(`Meet here ${link} at 5`)).toBe(`📍 Location\n${link}`);
  expect(typedPlace(' Gate & hall ')).toMatch(/^📍 Gate & hall\nhttps:.*query=Gate%20%26%20hall$/);
  expect(typedPlace('  ')).toBeNull();
  expect(pastedShare(`Follow me: ${link}`)).toBe(`📍 Live location\n${link}`);
  expect(pastedShare('https://example.org/maps')).toBeNull();
});

test('the map keeps one marker, and a circle only where the place is uncertain', () => {
  const said = vi.fn();
  const script = /<script>(.*)<\/script>\s*<\/html>/s.exec(mapPage('', true))![1]!;
  document.body.innerHTML = '<div id="map"></div>';
  const page = new Function('L', 'ReactNativeWebView', `${script}; return { show: show, map: map }`);
  const { show, map } = page(L, { postMessage: said }) as { show(place: MapMessage): void; map: L.Map };
  expect(said).toHaveBeenCalledWith('ready');

  // It flies as in a browser, and its box has no size yet.
  Object.assign(L.Browser, { any3d: true });
  const fly = vi.spyOn(map, 'flyTo');
  const markers = () => [...document.querySelectorAll<HTMLElement>('.leaflet-marker-icon')];
  const circles = () => document.querySelectorAll('path[stroke="#2f7bf6"]').length;
  const place: MapMessage = { lat: 0.33, lng: 32.57, kind: 'live', acc: 20, fly: true, zoom: 17 };
  show(place);
  const [marker] = markers();
  expect([markers().length, circles()]).toEqual([1, 1]);
  expect([map.getCenter(), map.getZoom()]).toEqual([L.latLng(0.33, 32.57), 17]);

  show({ ...place, lat: 0.331, acc: 0, fly: false });
  expect(markers()).toEqual([marker]);
  expect([circles(), fly.mock.calls.length]).toEqual([0, 1]);

  show({ ...place, kind: 'pin', fly: false });
  expect(markers()).toHaveLength(1);
  expect(markers()[0]).not.toBe(marker);
  expect(circles()).toBe(0);
});
