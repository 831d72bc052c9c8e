import { type Answer, Refused } from './host.ts';
import { escaped } from './html.ts';
import { livePass } from './outside/live.ts';
import { streamNotices } from './outside/notices.ts';
import { payments } from './outside/payments.ts';
import { nearby, type Point, reverse } from './outside/places.ts';
import { speech } from './outside/speech.ts';
import { drawTile } from './outside/tile.ts';
import { videoSite } from './outside/videos/site.ts';

const tilePath = /^\/tiles\/ArcGIS\/rest\/services\/([\w/]+)\/MapServer\/tile\/(\d+)\/(\d+)\/(\d+)$/;

function tile(path: string): Response {
  const [, layer = '', ...numbers] = tilePath.exec(path) ?? [];
  const [zoom = -1, row = 0, column = 0] = numbers.map(Number);
  const isDark = layer.includes('Dark');
  // The dark layer of the public service ends earlier.
  const known = zoom >= 0 && zoom <= (isDark ? 16 : 19) && row < 2 ** zoom && column < 2 ** zoom;
  if (!known) throw new Refused(404, 'No such tile');
  const headers = { 'content-type': 'image/png', 'cache-control': 'max-age=86400' };
  return new Response(new Uint8Array(drawTile(zoom, column, row, isDark)), { headers });
}

function point(lat: string | null | undefined, lon: string | null | undefined): Point {
  const place = { lat: Number(lat || Number.NaN), lon: Number(lon || Number.NaN) };
  if (!(Math.abs(place.lat) <= 90 && Math.abs(place.lon) <= 180))
    throw new Refused(400, 'Not a place on Earth');
  return place;
}

async function places(request: Request): Promise<Response> {
  const query = new URLSearchParams(await request.text()).get('data') ?? '';
  const [, radius, lat, lon] = /around:(\d+(?:\.\d+)?),(-?[\d.]+),(-?[\d.]+)/.exec(query) ?? [];
  const most = Number(/out center (\d+);/.exec(query)?.[1] ?? 60);
  if (!radius) throw new Refused(400, 'Only questions for what lies around a point are answered here');
  return Response.json({ elements: nearby(point(lat, lon), Math.min(Number(radius), 10_000), most) });
}

// What a browser shows by itself.
const shown = /\.(pdf|txt|csv)$/i;

function viewer(address: string | null): Response {
  const url = URL.canParse(address ?? '') ? new URL(address!) : null;
  if (!url || !/^https?:$/.test(url.protocol)) throw new Refused(400, 'The address of a document is needed');
  const name = escaped(decodeURIComponent(url.pathname.split('/').at(-1) ?? ''));
  const link = escaped(url.href);
  const page = `<!doctype html><html lang="en"><meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1"><title>${name}</title>
<style>
  body { margin: 0; height: 100vh; display: flex; flex-direction: column; font: 16px system-ui; color: #333 }
  header { padding: 12px 16px; border-bottom: 1px solid #ddd; overflow-wrap: anywhere }
  iframe { flex: 1; border: 0 } p { margin: auto; padding: 24px; text-align: center }
</style>
<header>${name}</header>
${shown.test(url.pathname) ? `<iframe src="${link}" title="${name}"></iframe>` : `<p>This kind of document has no preview on this machine.<br><a href="${link}">Open the file</a></p>`}
</html>`;
  return new Response(page, { headers: { 'content-type': 'text/html; charset=utf-8' } });
}

/** Stand-ins for the public services that the app uses, so that it runs whole without a network. */
export const outside: Answer = async (request, url, host) => {
  const path = url.pathname.replace(/^\/outside/, '');
  const ask = (name: string) => url.searchParams.get(name);
  if (path === '/overpass' && request.method === 'POST') return places(request);
  if (path === '/live' && request.method === 'POST') return livePass(host);
  if (path.startsWith('/speech/') && request.method === 'POST') return speech(request, path.slice(7));
  if (path.startsWith('/pay/')) return payments(request, path.slice(4), url, host);
  if (request.method === 'GET') {
    if (path.startsWith('/tiles/')) return tile(path);
    if (path === '/places/reverse') return Response.json(reverse(point(ask('lat'), ask('lon'))));
    if (path.startsWith('/videos/')) return videoSite(request, path.slice(7), url);
    if (path === '/viewer') return viewer(ask('url'));
    if (path === '/notices') {
      const token = ask('token') ?? '';
      if (token.length < 16) throw new Refused(400, 'A push token is needed');
      return streamNotices(host, request, token);
    }
  }
  throw new Refused(404, 'Not found');
};
