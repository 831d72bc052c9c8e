import { Platform } from 'react-native';
import * as v from 'valibot';
import { dotted } from '#/core/format';
import { within } from '#/platform/waiting';
import { ADDRESSES, PLACE_SEARCHES } from '#/social/location/mapServices';

export interface NearbyPlace {
  id: string;
  name: string;
  lat: number;
  lng: number;
  /** What it is, and its address. */
  sub: string;
  /** Metres from the point that was asked for. */
  m: number;
}

const AGENT = 'HalvoOrvaneApp/1.0';
/** A little more than the services give themselves. */
const PATIENCE = 20_000;
const MOST = 30;
const KEYS = ['amenity', 'shop', 'tourism', 'leisure', 'office', 'healthcare', 'craft'];

const LABELS = new Map([
  ['restaurant', 'Restaurant'],
  ['fast_food', 'Fast food'],
  ['cafe', 'Café'],
  ['bank', 'Bank'],
  ['atm', 'ATM'],
  ['fuel', 'Fuel station'],
  ['hospital', 'Hospital'],
  ['clinic', 'Clinic'],
  ['pharmacy', 'Pharmacy'],
  ['school', 'School'],
  ['university', 'University'],
  ['college', 'College'],
  ['place_of_worship', 'Church / place of worship'],
  ['hotel', 'Hotel'],
  ['supermarket', 'Supermarket'],
  ['marketplace', 'Market'],
  ['bar', 'Bar'],
  ['police', 'Police'],
  ['bus_station', 'Bus station'],
]);

const point = v.object({ lat: v.number(), lon: v.number() });
const element = v.object({
  type: v.string(),
  id: v.number(),
  lat: v.optional(v.number()),
  lon: v.optional(v.number()),
  center: v.optional(point),
  tags: v.record(v.string(), v.string()),
});
const answer = v.object({ elements: v.array(v.unknown()) });
type Element = v.InferOutput<typeof element>;

/** Never in the form "1e-7", which the services don't read. */
const plain = (value: number) => (String(value).includes('e') ? value.toFixed(10) : String(value));

function ask(url: string, { headers, ...rest }: RequestInit, agent: string): Promise<unknown> {
  // A browser names itself, and the services let no page do it.
  const own = Platform.OS === 'web' ? headers : { ...headers, 'User-Agent': agent };
  return within(PATIENCE, async (signal) => {
    const response = await fetch(url, { ...rest, headers: own, signal });
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    return response.json();
  });
}

async function search(lat: number, lng: number, radius: number): Promise<unknown[]> {
  const around = `around:${radius},${plain(lat)},${plain(lng)}`;
  const wanted = KEYS.map((key) => `nwr(${around})[name][${key}];`).join('');
  const request = {
    method: 'POST',
    headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
    body: `data=${encodeURIComponent(`[out:json][timeout:15];(${wanted});out center 60;`)}`,
  };
  for (const service of PLACE_SEARCHES) {
    try {
      return v.parse(answer, await ask(service, request, AGENT)).elements;
    } catch {
      // The next service may answer.
    }
  }
  return [];
}

function labelOf({ amenity, shop, tourism, leisure }: Element['tags']): string {
  const known = LABELS.get(amenity ?? '') ?? LABELS.get(shop ?? '');
  if (known) return known;
  if (shop) return 'Shop';
  if (tourism) return 'Place to visit';
  if (leisure) return 'Leisure';
  return amenity?.replaceAll('_', ' ') ?? 'Place';
}

function distance(fromLat: number, fromLng: number, lat: number, lng: number): number {
  const radian = Math.PI / 180;
  const across = (lng - fromLng) * radian * Math.cos(((fromLat + lat) / 2) * radian);
  return Math.hypot(across, (lat - fromLat) * radian) * 6_371_000;
}

/** Named places as a search gave them, each name once, the nearest first. */
export function ranked(elements: unknown[], lat: number, lng: number): NearbyPlace[] {
  const places = new Map<string, NearbyPlace>();
  for (const one of elements) {
    const read = v.safeParse(element, one);
    if (!read.success) continue;
    const { type, id, tags, center } = read.output;
    const at = { lat: read.output.lat ?? center?.lat, lng: read.output.lon ?? center?.lon };
    if (at.lat === undefined || at.lng === undefined || !tags.name || places.has(tags.name)) continue;
    const address = [tags['addr:housenumber'], tags['addr:street'], tags['addr:city'] || tags['addr:suburb']];
    places.set(tags.name, {
      id: `${type}${id}`,
      name: tags.name,
      lat: at.lat,
      lng: at.lng,
      sub: dotted(labelOf(tags), address.filter(Boolean).join(', ')),
      m: distance(lat, lng, at.lat, at.lng),
    });
  }
  return [...places.values()].sort((a, b) => a.m - b.m).slice(0, MOST);
}

/** Named places around a point, at most 30; none when no service answers. */
export async function nearbyPlaces(lat: number, lng: number): Promise<NearbyPlace[]> {
  const near = await search(lat, lng, 1200);
  return ranked(near.length < 4 ? await search(lat, lng, 3000) : near, lat, lng);
}

const text = v.optional(v.string(), '');
const found = v.object({
  display_name: text,
  address: v.optional(
    v.object({
      road: text,
      suburb: text,
      neighbourhood: text,
      village: text,
      city: text,
      town: text,
      county: text,
    }),
    {},
  ),
});

/** Street, quarter and town of a point, or the empty text. */
export async function addressOf(lat: number, lng: number): Promise<string> {
  const query = `format=jsonv2&lat=${plain(lat)}&lon=${plain(lng)}&zoom=17&addressdetails=1`;
  try {
    const place = await ask(
      `${ADDRESSES}/reverse?${query}`,
      { headers: { 'Accept-Language': 'en' } },
      `${AGENT} (church app)`,
    );
    const { address: at, display_name: whole } = v.parse(found, place);
    const parts = [at.road, at.suburb || at.neighbourhood || at.village, at.city || at.town || at.county];
    return parts.filter(Boolean).join(', ') || whole;
  } catch {
    return '';
  }
}
