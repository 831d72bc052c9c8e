import { OUTSIDE_URL, setting } from '#/core/settings';

/** The public services behind the maps; a development machine has stand-ins for them. */
const service = (name: string, built: string | undefined, standIn: string, open: string) =>
  setting(name, built, OUTSIDE_URL ? OUTSIDE_URL + standIn : open).replace(/\/+$/, '');

/** Searches of the open map's data, asked in this order until one answers. */
export const PLACE_SEARCHES = service(
  'OVERPASS_URLS',
  process.env.EXPO_PUBLIC_OVERPASS_URLS,
  '/overpass',
  'https://overpass-api.de/api/interpreter https://overpass.private.coffee/api/interpreter https://maps.mail.ru/osm/tools/overpass/api/interpreter',
).split(/[\s,]+/);

/** Street addresses of points. */
export const ADDRESSES = service(
  'NOMINATIM_URL',
  process.env.EXPO_PUBLIC_NOMINATIM_URL,
  '/places',
  'https://nominatim.openstreetmap.org',
);

export const TILES = service(
  'TILES_URL',
  process.env.EXPO_PUBLIC_TILES_URL,
  '/tiles',
  'https://services.arcgisonline.com',
);

/** Where a map stands before it is told of a place: the church's home city. */
export const HOME: [lat: number, lng: number] = (() => {
  const [lat, lng] = setting('MAP_CENTRE', process.env.EXPO_PUBLIC_MAP_CENTRE, '0.3321,32.5705')
    .split(',')
    .map(Number);
  return [lat || 0, lng || 0];
})();

/** A place that everybody in the home city knows. */
export const LANDMARK = setting('LANDMARK', process.env.EXPO_PUBLIC_LANDMARK, 'Makerere University');
