import { chance, pick } from './chance.ts';

export interface Point {
  lat: number;
  lon: number;
}

const names = [
  'Acacia',
  'Bright',
  'Cedar',
  'Fountain',
  'Harvest',
  'Hilltop',
  'Jacaranda',
  'Lakeside',
  'Mango Tree',
];
const more = [
  'Morning Star',
  'New Day',
  'Olive',
  'Pearl',
  'Rainbow',
  'Riverside',
  'Sunrise',
  'Unity',
  'Victory',
];
const streetNames = [
  'Market',
  'Church',
  'Station',
  'Mission',
  'Garden',
  'School',
  'Lake',
  'Hill',
  'Palm',
  'Valley',
];
const suburbs = ['Northfield', 'Old Town', 'Riverbank', 'Greenhill', 'Eastgate', 'Lakeview'];
const city = 'Hillside';

const kinds: [key: string, value: string, noun: string][] = [
  ['amenity', 'restaurant', 'Kitchen'],
  ['amenity', 'cafe', 'Café'],
  ['amenity', 'fast_food', 'Grill'],
  ['amenity', 'bank', 'Savings Bank'],
  ['amenity', 'fuel', 'Fuel'],
  ['amenity', 'clinic', 'Clinic'],
  ['amenity', 'pharmacy', 'Pharmacy'],
  ['amenity', 'school', 'Primary School'],
  ['amenity', 'place_of_worship', 'Chapel'],
  ['amenity', 'marketplace', 'Market'],
  ['amenity', 'post_office', 'Post Office'],
  ['shop', 'supermarket', 'Supermarket'],
  ['shop', 'hairdresser', 'Hair Salon'],
  ['tourism', 'hotel', 'Hotel'],
  ['leisure', 'park', 'Gardens'],
  ['office', 'company', 'Offices'],
  ['craft', 'carpenter', 'Carpentry'],
];

// A square of the made-up town: about 200 m at the equator.
const square = 0.0018;

function addressAt(lat: number, lon: number) {
  const [row, column] = [Math.floor(lat / square), Math.floor(lon / square)];
  const [wideRow, wideColumn] = [Math.floor(row / 10), Math.floor(column / 10)];
  const kind = chance(row, column, 5) < 0.7 ? 'Street' : 'Road';
  return {
    road: `${pick(streetNames, chance(row, wideColumn, 6))} ${kind}`,
    suburb: pick(suburbs, chance(wideRow, wideColumn, 7)),
    number: String(1 + Math.floor(chance(row, column, 8) * 90)),
  };
}

const metres = (a: Point, b: Point) => {
  const radian = Math.PI / 180;
  const across = (b.lon - a.lon) * Math.cos(((a.lat + b.lat) / 2) * radian);
  return Math.hypot(across, b.lat - a.lat) * radian * 6_371_000;
};

/** What a street address service says of a point. */
export function reverse({ lat, lon }: Point) {
  const { road, suburb, number } = addressAt(lat, lon);
  return {
    lat: String(lat),
    lon: String(lon),
    name: road,
    display_name: [`${number} ${road}`, suburb, city].join(', '),
    address: { house_number: number, road, suburb, city },
  };
}

/** Named places within a radius, in the order of the map's squares; some are areas and have only a centre. */
export function nearby(centre: Point, radius: number, most: number) {
  const found: object[] = [];
  const reach = Math.ceil(radius / 6_371_000 / (Math.PI / 180) / square);
  const [middle, side] = [Math.floor(centre.lat / square), Math.floor(centre.lon / square)];
  const wide = Math.ceil(reach / Math.max(Math.cos((centre.lat * Math.PI) / 180), 0.1));
  for (let row = middle - reach; row <= middle + reach && found.length < most; row++) {
    for (let column = side - wide; column <= side + wide && found.length < most; column++) {
      if (chance(row, column, 1) > 0.4) continue;
      const point = {
        lat: Number(((row + chance(row, column, 2)) * square).toFixed(7)),
        lon: Number(((column + chance(row, column, 3)) * square).toFixed(7)),
      };
      if (metres(centre, point) > radius) continue;
      const [key, value, noun] = pick(kinds, chance(row, column, 4));
      const { road, number } = addressAt(point.lat, point.lon);
      const tags = {
        name: `${pick([...names, ...more], chance(row, column, 9))} ${noun}`,
        [key]: value,
        'addr:housenumber': number,
        'addr:street': road,
        'addr:city': city,
      };
      const id = 1 + Math.floor(chance(row, column, 10) * 2 ** 31);
      const isArea = chance(row, column, 11) < 0.2;
      found.push(isArea ? { type: 'way', id, center: point, tags } : { type: 'node', id, ...point, tags });
    }
  }
  return found;
}
