import { setting } from '#/core/settings';

/** The map service whose links travel in location messages and open from them. */
const WEB = setting('MAPS_WEB', process.env.EXPO_PUBLIC_MAPS_WEB, 'https://www.google.com').replace(
  /\/+$/,
  '',
);
const SHORT = setting('MAPS_SHORT_HOST', process.env.EXPO_PUBLIC_MAPS_SHORT_HOST, 'maps.app.goo.gl');
const OLD_SHORT = setting('MAPS_OLD_SHORT_HOST', process.env.EXPO_PUBLIC_MAPS_OLD_SHORT_HOST, 'goo.gl');

export const placeLink = (lat: number, lng: number): string =>
  `${WEB}/maps?q=${lat.toFixed(6)},${lng.toFixed(6)}`;
export const searchLink = (text: string): string =>
  `${WEB}/maps/search/?api=1&query=${encodeURIComponent(text)}`;
export const directionsLink = (lat: number, lng: number): string =>
  `${WEB}/maps/dir/?api=1&destination=${lat},${lng}`;
export const openMapLink = `${WEB}/maps/@?api=1&map_action=map`;

const plain = (text: string) => text.replace(/[.*+?^${}()|[\]\\]/g, '\\$&');

/**
 * The service's own addresses, under any country's ending. The host must end there: "google.com.example.org" is
 * somebody else's.
 */
function pattern(): RegExp {
  const host = WEB.replace(/^https?:\/\//i, '').replace(/^www\./i, '');
  const name = plain(host.replace(/\.(com?\.[a-z]{2}|com|[a-z]{2})$/i, ''));
  const service = name === plain(host) ? name : `${name}\\.(?:com?\\.[a-z]{2}|com|[a-z]{2})`;
  const end = '(?=[/?#\\s]|$)';
  const forms = [
    `${plain(SHORT)}${end}`,
    `${plain(OLD_SHORT)}/maps`,
    `(?:www\\.)?${service}/maps`,
    `maps\\.${service}${end}`,
  ];
  return new RegExp(`https?://(?:${forms.join('|')})\\S*`, 'i');
}
const LINK = pattern();

/** The first link of the map service in a text. */
export const findMapLink = (text: string): string | null => LINK.exec(text)?.[0] ?? null;
