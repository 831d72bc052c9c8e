import { toPage } from '#/platform/toPage';
import { HOME } from '#/social/location/mapServices';
import { tileUrl } from '#/social/location/tiles';

export type MarkerKind = 'me' | 'live' | 'pin';

/** What the page is told: where its one marker stands and how it looks. */
export interface MapMessage {
  lat: number;
  lng: number;
  kind: MarkerKind;
  /** Metres around the marker in which the place may lie; 0 draws nothing. */
  acc: number;
  /** The view goes to the marker. */
  fly: boolean;
  zoom?: number;
}

const STYLE = `
html, body, #map { height: 100%; margin: 0; background: var(--ground); }
.leaflet-container { font-family: system-ui, sans-serif; }
.leaflet-container .leaflet-control-attribution { font-size: 9px; }
.dark .leaflet-control-attribution { background: rgba(0, 0, 0, 0.55); color: #b9b9c0; }
.dark .leaflet-control-attribution a { color: #d7d7de; }
.pin svg { display: block; filter: drop-shadow(0 3px 3px rgba(0, 0, 0, 0.35)); }
.spot { display: flex; align-items: center; justify-content: center; }
.spot b { position: relative; flex: none; border: 3px solid #fff; border-radius: 50%; }
.me b { width: 18px; height: 18px; background: #2f7bf6; box-shadow: 0 0 0 6px rgba(47, 123, 246, 0.25), 0 2px 6px rgba(0, 0, 0, 0.4); }
.live b { width: 20px; height: 20px; background: #22b862; box-shadow: 0 2px 6px rgba(0, 0, 0, 0.4); }
.live i { position: absolute; width: 48px; height: 48px; border-radius: 50%; background: rgba(34, 184, 98, 0.35); animation: pulse 1.8s ease-out infinite; }
@keyframes pulse { from { transform: scale(0.4); opacity: 1 } to { transform: scale(1.4); opacity: 0 } }
`;

const SCRIPT = `
var map = L.map('map', { zoomControl: false }).setView(settings.home, 16);
map.attributionControl.setPrefix('Leaflet');
// A map that was made before its box had a size would stay as small as that.
new ResizeObserver(function () { map.invalidateSize({ animate: false }) }).observe(map.getContainer());
L.tileLayer(settings.tiles, { maxZoom: 19, maxNativeZoom: settings.deepest, attribution: 'Esri, HERE, Garmin, © OpenStreetMap' }).addTo(map);

function iconOf(kind) {
  if (kind === 'pin') return L.divIcon({ className: 'pin', iconSize: [34, 44], iconAnchor: [17, 42], html:
    '<svg width="34" height="44" viewBox="0 0 34 44"><path fill="#E5484D" d="M17 42C14 35 2 27 2 16.5a15 15 0 0 1 30 0C32 27 20 35 17 42z"/><circle cx="17" cy="16.5" r="6.5" fill="#fff"/></svg>' });
  var live = kind === 'live';
  return L.divIcon({ className: 'spot ' + (live ? 'live' : 'me'), iconSize: [24, 24], iconAnchor: [12, 12], html: (live ? '<i></i>' : '') + '<b></b>' });
}

var marker = null, shownKind = '', circle = null;
function show(place) {
  var at = [place.lat, place.lng];
  if (marker && place.kind === shownKind) marker.setLatLng(at);
  else {
    if (marker) marker.remove();
    marker = L.marker(at, { icon: iconOf(place.kind), interactive: false, keyboard: false }).addTo(map);
    shownKind = place.kind;
  }
  if (circle) circle.remove();
  circle = place.acc && place.kind !== 'pin'
    ? L.circle(at, { radius: place.acc, interactive: false, color: '#2f7bf6', weight: 1, fillOpacity: 0.08 }).addTo(map)
    : null;
  // Before its box has a size a map can't fly.
  if (place.fly) map.flyTo(at, place.zoom || 16, { duration: 0.6, animate: map.getSize().x > 0 });
}
ReactNativeWebView.postMessage('ready');
`;

/** The page of the app's one map. It says "ready" and then listens to \`show(message)\`. */
export function mapPage(library: string, dark: boolean): string {
  // The dark tiles end earlier; nearer views enlarge them.
  const settings = { home: HOME, tiles: tileUrl('{z}', '{x}', '{y}', dark), deepest: dark ? 16 : 19 };
  return `<!doctype html>
<html lang="en" class="${dark ? 'dark' : ''}" style="--ground: ${dark ? '#1b1b1f' : '#eef0f3'}">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1, maximum-scale=1, user-scalable=no">
${library}
<style>${STYLE}</style>
<div id="map"></div>
<script>var settings = ${toPage(settings)};${SCRIPT}</script>
</html>`;
}
