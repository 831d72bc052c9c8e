// Keeps the built app in the browser, so that it starts without a network as on a phone.
// The build writes this list: `first` is needed to start, `bible` is one whole Bible, `rest` comes bit by bit.
importScripts('/files.js');

const { first, bible, rest } = self.files;
const KEPT = 'app';
const WAIT = 4000;
const LATER = 15000;

/** Built files carry a hash of their content in their names, so whatever is kept is right. */
const isBuilt = (path) => /[.-][0-9a-f]{32}\./.test(path);

async function keep(paths) {
  const cache = await caches.open(KEPT);
  for (const path of paths) {
    if (!(await cache.match(path))) await cache.add(path);
  }
}

self.addEventListener('install', (event) => event.waitUntil(keep([...first, '/'])));

self.addEventListener('activate', (event) => {
  const clean = async () => {
    const cache = await caches.open(KEPT);
    const wanted = new Set(['/', ...first, ...bible, ...rest]);
    for (const request of await cache.keys()) {
      if (!wanted.has(new URL(request.url).pathname)) await cache.delete(request);
    }
    await self.clients.claim();
  };
  event.waitUntil(clean());
});

/** After what the member waits for; whoever saves data gets only what is used. */
async function keepLater(paths) {
  if (self.navigator.connection?.saveData) return;
  await new Promise((go) => setTimeout(go, LATER));
  await keep(paths).catch(() => {});
}

// The very first page was there before this script, and says so. Whoever only followed a link and never comes back
// needn't pay for more than a Bible.
self.addEventListener('message', (event) => event.waitUntil(keepLater(bible)));

/** The newest page where the network brings it soon, else the kept one. */
async function page(request) {
  const cache = await caches.open(KEPT);
  const kept = await cache.match('/');
  const fresh = fetch(request).then(async (response) => {
    if (!response.ok) return kept ?? response;
    await cache.put('/', response.clone());
    return response;
  });
  if (!kept) return fresh;
  const late = new Promise((resolve) => setTimeout(() => resolve(kept), WAIT));
  return Promise.race([fresh.catch(() => kept), late]);
}

/** Players ask for a part of a file. */
async function part(response, range) {
  const [, from, to] = /^bytes=(\d+)-(\d*)/.exec(range) ?? [];
  const whole = await response.blob();
  const start = Number(from);
  const end = to ? Math.min(Number(to) + 1, whole.size) : whole.size;
  return new Response(whole.slice(start, end), {
    status: 206,
    headers: {
      'content-type': response.headers.get('content-type') ?? '',
      'content-range': `bytes ${start}-${end - 1}/${whole.size}`,
    },
  });
}

async function built(request) {
  const cache = await caches.open(KEPT);
  const range = request.headers.get('range');
  const kept = await cache.match(request.url);
  if (kept) return range ? part(kept, range) : kept;
  const response = await fetch(request);
  if (response.status === 200) await cache.put(request.url, response.clone());
  return response;
}

self.addEventListener('fetch', (event) => {
  const { request } = event;
  const { origin, pathname } = new URL(request.url);
  if (origin !== self.location.origin || request.method !== 'GET') return;
  if (request.mode === 'navigate') {
    if (pathname !== '/') return;
    event.respondWith(page(request));
    event.waitUntil(keepLater([...bible, ...rest]));
  } else if (isBuilt(pathname)) event.respondWith(built(request));
});
