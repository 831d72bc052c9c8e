import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname, join, normalize, sep } from 'node:path';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import type { Answer, Host } from '../local/host.ts';
import { sendFile } from '../local/storage/sendFile.ts';
import { WEB } from './web.ts';

const TYPES: Record<string, string> = {
  '.html': 'text/html; charset=utf-8',
  '.js': 'text/javascript; charset=utf-8',
  '.css': 'text/css; charset=utf-8',
  '.json': 'application/json',
  '.png': 'image/png',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.svg': 'image/svg+xml',
  '.ico': 'image/x-icon',
  '.ttf': 'font/ttf',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
};
const PACKED = /^\.(html|js|css|json|svg|ttf|bible|devotions|murals)$/;

const pack = promisify(gzip);
const packed = new Map<string, Promise<Buffer>>();

/** What this machine's backend is to the browser build: the same build fits every port. */
export const appSettings = (host: Host, origin: string) => ({
  SUPABASE_URL: origin,
  SUPABASE_ANON_KEY: host.keys.publishable,
  OUTSIDE_URL: `${origin}/outside`,
  WEB_ORIGIN: origin,
  GOOGLE_WEB_CLIENT_ID: 'local',
  YOUTUBE_HANDLE: '@halvoorvane',
  YOUTUBE_CHANNEL_ID: 'halvoorvane',
  MTN_NUMBER: '0770000000',
  MTN_NAME: 'Halvo Orvane',
  AIRTEL_NUMBER: '0750000000',
  AIRTEL_NAME: 'Halvo Orvane',
  BANK_NAME: 'Example Bank',
  BANK_ACCOUNT: '0000 0000 0000',
  BANK_SWIFT: 'EXAMUGKA',
  KIDS_PLAYLIST: 'cartoons',
});

/** The backend answers before the first build is there. The browser asks again by itself. */
const beingBuilt = () =>
  new Response('The app is being built. It opens here as soon as it is ready.', {
    status: 503,
    headers: { 'content-type': 'text/plain; charset=utf-8', 'cache-control': 'no-store', refresh: '3' },
  });

/** Serves a browser build, and its first page for every address that is no file. */
export const pagesOf =
  (build: string): Answer =>
  async (request, url, host) => {
    const name = normalize(decodeURIComponent(url.pathname));
    const path = join(build, name);
    const inside = path.startsWith(build + sep) && !name.includes(`${sep}.`);
    const file = inside && extname(name) ? await readFile(path).catch(() => null) : null;
    if (!file) {
      if (extname(name) && extname(name) !== '.html') return new Response('Not found', { status: 404 });
      const first = join(build, 'index.html');
      if (!existsSync(first)) return beingBuilt();
      const page = await readFile(first, 'utf8');
      const origin = `http://${request.headers.get('host') ?? url.host}`;
      const settings = JSON.stringify(appSettings(host, origin)).replace(/</g, '\\u003c');
      return new Response(page.replace('<head>', `<head><script>window.appSettings=${settings}</script>`), {
        headers: { 'content-type': TYPES['.html']!, 'cache-control': 'no-cache' },
      });
    }
    const ending = extname(name);
    // Built files carry a hash of their content in their names.
    const built = /[.-][0-9a-f]{32}\./.test(name);
    const headers: Record<string, string> = {
      'content-type': TYPES[ending] ?? 'application/octet-stream',
      'cache-control': built ? 'public, max-age=31536000, immutable' : 'no-cache',
    };
    // A player asks for the part that it is moved to.
    const media = /^(audio|video)/.test(headers['content-type']!)
      ? await sendFile(path, request, {
          type: headers['content-type']!,
          cache: headers['cache-control']!,
        })
      : null;
    if (media) return media;
    if (!PACKED.test(ending) || !/\bgzip\b/.test(request.headers.get('accept-encoding') ?? '')) {
      return new Response(new Uint8Array(file), { headers });
    }
    const small = packed.get(path) ?? pack(file);
    if (built) packed.set(path, small);
    return new Response(new Uint8Array(await small), {
      headers: { ...headers, 'content-encoding': 'gzip' },
    });
  };

export const pages = pagesOf(WEB);
