import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { Refused } from '../../host.ts';
import { sendFile } from '../../storage/sendFile.ts';
import { FILMS, type Film } from './films.ts';
import { feed, page } from './pages.ts';
import { PLAYER } from './player.ts';

const TYPES: Record<string, string> = {
  '.mp4': 'video/mp4',
  '.m4a': 'audio/mp4',
  '.jpg': 'image/jpeg',
  '.webp': 'image/webp',
  '.vtt': 'text/vtt',
};

async function file(request: Request, path: string | undefined): Promise<Response> {
  const answer =
    path &&
    (await sendFile(fileURLToPath(new URL(`../../../${path}`, import.meta.url)), request, {
      type: TYPES[extname(path)]!,
      cache: 'max-age=3600',
    }));
  if (!answer) throw new Refused(404, 'No such video');
  // Captions are read from another address than the page's.
  answer.headers.set('access-control-allow-origin', '*');
  return answer;
}

const text = (body: string, type: string) =>
  new Response(body, { headers: { 'content-type': `${type}; charset=utf-8` } });
const of = (...kinds: Film['kind'][]) => FILMS.filter(({ kind }) => kinds.includes(kind));

/** The video site of this machine, with the pages, pictures and player that the app uses of the public one. */
export async function videoSite(request: Request, path: string, url: URL): Promise<Response> {
  const base = `${url.origin}/outside/videos`;
  const [, tab] = /^\/@[\w.-]+\/(videos|shorts|streams)$/.exec(path) ?? [];
  if (tab === 'videos') return text(page(of('sermon'), 'lockup', base), 'text/html');
  if (tab === 'shorts') return text(page(of('short'), 'short', base), 'text/html');
  if (tab === 'streams') return text(page(of('live', 'stream'), 'renderer', base), 'text/html');
  const list = url.searchParams.get('list') ?? url.searchParams.get('playlist_id');
  if (path === '/playlist' && list === 'cartoons')
    return text(page(of('cartoon'), 'listed', base), 'text/html');
  if (path === '/feeds/videos.xml') {
    const films = list === 'cartoons' ? of('cartoon') : of('sermon', 'short', 'stream', 'live');
    return text(feed(films, base, Date.now()), 'application/atom+xml');
  }
  if (path === '/iframe_api') return text(PLAYER, 'text/javascript');

  const [, kind, id] = /^\/(vi|media|captions)\/([\w-]{11})(?:\/\w+\.jpg)?$/.exec(path) ?? [];
  const film = FILMS.find((each) => each.id === id);
  if (kind === 'vi') return file(request, film?.picture);
  if (kind === 'media') return file(request, film?.media);
  return file(request, film?.captions);
}
