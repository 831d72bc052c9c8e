import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { WebSocketServer } from 'ws';
import { type Answer, type Host, Refused } from './host.ts';
import { type Cast, fits } from './realtime/frames.ts';
import { Hub } from './realtime/hub.ts';
import { rightsOn } from './realtime/rights.ts';

const path = '/realtime/v1/websocket';
const largestMessage = 3_000_000;

const hubs = new WeakMap<Host, Hub>();

/** Opens the socket on which phones hear of changed rows and of broadcasts. */
export async function startRealtime(host: Host, server: Server): Promise<{ close(): void }> {
  const hub = new Hub(host);
  const sockets = new WebSocketServer({ noServer: true, maxPayload: largestMessage });
  const upgrade = async (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    const url = new URL(request.url ?? '/', host.url);
    if (url.pathname !== path) return;
    stream.on('error', () => stream.destroy());
    try {
      await host.claims(`Bearer ${url.searchParams.get('apikey')}`);
    } catch {
      stream.end('HTTP/1.1 401 Unauthorized\r\nconnection: close\r\n\r\n');
      return;
    }
    sockets.handleUpgrade(request, stream, head, (socket) => hub.connect(socket));
  };
  server.on('upgrade', upgrade);
  const forget = await hub.watch();
  hubs.set(host, hub);
  return {
    close() {
      server.off('upgrade', upgrade);
      hubs.delete(host);
      void forget();
      for (const socket of sockets.clients) socket.terminate();
      sockets.close();
    },
  };
}

/** Broadcasts without a socket: `/api/broadcast` with a list, `/api/broadcast/<topic>/events/<event>` with one. */
export const realtime: Answer = async (request, url, host) => {
  const hub = hubs.get(host);
  const [, topic, event] =
    /^\/realtime\/v1\/api\/broadcast(?:\/([^/]+)\/events\/([^/]+))?$/.exec(url.pathname) ?? [];
  if (!hub || request.method !== 'POST' || !url.pathname.startsWith('/realtime/v1/api/broadcast')) {
    throw new Refused(404, 'Not found');
  }
  const claims = await host.claims(request.headers.get('authorization'));
  const send = async (to: string, isPrivate: boolean, cast: Cast) => {
    if (!fits(`realtime:${to}`) || !fits(cast.event))
      throw new Refused(422, 'The topic or event is too long');
    if (isPrivate && !(await rightsOn(host.db, claims, to)).speak) throw new Refused(403, 'Unauthorized');
    hub.castTo(to, isPrivate, cast);
  };
  if (topic && event) {
    const isJson = request.headers.get('content-type')?.startsWith('application/json') ?? false;
    const body = new Uint8Array(await request.arrayBuffer());
    const isPrivate = url.searchParams.get('private') === 'true';
    await send(decodeURIComponent(topic), isPrivate, { event: decodeURIComponent(event), body, isJson });
  } else {
    const { messages } = (await request.json().catch(() => ({}))) as { messages?: unknown };
    const list = Array.isArray(messages) ? messages : [];
    if (!list.every((one) => typeof one?.topic === 'string' && typeof one.event === 'string')) {
      throw new Refused(422, 'Each message needs a topic and an event');
    }
    for (const one of list) {
      const body = Buffer.from(JSON.stringify(one.payload ?? {}));
      await send(one.topic, one.private === true, { event: one.event, body, isJson: true });
    }
  }
  return new Response(null, { status: 202 });
};
