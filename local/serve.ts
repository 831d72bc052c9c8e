import type { IncomingMessage, ServerResponse } from 'node:http';
import { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { auth } from './auth/answer.ts';
import { functions } from './functions.ts';
import { type Answer, type Host, Refused } from './host.ts';
import { outside } from './outside.ts';
import { realtime } from './realtime.ts';
import { rest } from './rest/answer.ts';
import { rooms } from './rooms.ts';
import { storage } from './storage.ts';

const answers: Record<string, Answer> = {
  '/rest/v1': rest,
  '/auth/v1': auth,
  '/storage/v1': storage,
  '/functions/v1': functions,
  '/realtime/v1': realtime,
  '/outside': outside,
  '/twirp': rooms,
};

/** Answers one request, whichever part it is for. */
export async function serve(host: Host, incoming: IncomingMessage, outgoing: ServerResponse) {
  const gone = new AbortController();
  outgoing.once('close', () => gone.abort());
  outgoing.setHeader('access-control-allow-origin', incoming.headers.origin ?? '*');
  outgoing.setHeader('vary', 'origin');
  outgoing.setHeader(
    'access-control-expose-headers',
    '*, content-range, content-length, accept-ranges, etag',
  );
  try {
    const response =
      incoming.method === 'OPTIONS' ? preflight(incoming) : await answer(host, incoming, gone.signal);
    outgoing.statusCode = response.status;
    response.headers.forEach((value, name) => {
      if (name !== 'set-cookie') outgoing.setHeader(name, value);
    });
    // Under another name of this machine the browser would know neither the app's member nor what they kept.
    const onward = response.headers.get('location');
    if (onward?.startsWith(`${host.url}/`) && incoming.headers.host)
      outgoing.setHeader('location', `http://${incoming.headers.host}${onward.slice(host.url.length)}`);
    if (response.body && incoming.method !== 'HEAD') {
      // A stream may have nothing to say for a while.
      outgoing.flushHeaders();
      await pipeline(Readable.fromWeb(response.body as never), outgoing);
    } else {
      await response.body?.cancel();
      outgoing.end();
    }
  } catch (error) {
    if (gone.signal.aborted) return;
    console.error(error);
    outgoing.destroy();
  }
}

const preflight = (incoming: IncomingMessage) =>
  new Response(null, {
    status: 204,
    headers: {
      'access-control-allow-methods': 'GET, HEAD, POST, PUT, PATCH, DELETE',
      'access-control-allow-headers': incoming.headers['access-control-request-headers'] ?? '*',
      'access-control-max-age': '3600',
    },
  });

async function answer(host: Host, incoming: IncomingMessage, signal: AbortSignal): Promise<Response> {
  try {
    const address = host.url + incoming.url;
    if (!URL.canParse(address)) throw new Refused(400, 'Bad request');
    const url = new URL(address);
    const [prefix = ''] = /^\/\w+(\/v1)?/.exec(url.pathname) ?? [];
    const answerPart = Object.hasOwn(answers, prefix) ? answers[prefix] : host.pages;
    if (!answerPart) throw new Refused(404, 'Not found');
    const request = readRequest(incoming, url, signal);
    if (needsKey.test(url.pathname)) await checkKey(host, request);
    return await answerPart(request, url, host);
  } catch (error) {
    if (error instanceof Refused) {
      const { status, message, code = String(status), extra } = error;
      return Response.json({ code, message, details: null, hint: null, ...extra }, { status });
    }
    if (error instanceof URIError)
      return Response.json({ code: '400', message: 'Bad request' }, { status: 400 });
    if (signal.aborted) throw error;
    console.error(error);
    return Response.json(
      { code: '500', message: 'Internal error', details: null, hint: null },
      { status: 500 },
    );
  }
}

/** Pages that a browser opens come without the project's key. */
const needsKey = /^\/(rest|auth)\/v1(?!\/(authorize|callback|verify)\b)/;

async function checkKey(host: Host, request: Request) {
  const key = request.headers.get('apikey');
  if (!key) throw new Refused(401, 'No API key found in request');
  await host.claims(`Bearer ${key}`).catch(() => {
    throw new Refused(401, 'Invalid API key');
  });
}

function readRequest(incoming: IncomingMessage, url: URL, signal: AbortSignal): Request {
  const headers = new Headers();
  for (const [name, value] of Object.entries(incoming.headers)) {
    if (value !== undefined) headers.set(name, String(value));
  }
  const key = headers.get('apikey') ?? url.searchParams.get('apikey');
  if (key) {
    headers.set('apikey', key);
    if (!headers.has('authorization')) headers.set('authorization', `Bearer ${key}`);
  }
  const method = incoming.method ?? 'GET';
  const body =
    method === 'GET' || method === 'HEAD' ? undefined : (Readable.toWeb(incoming) as ReadableStream);
  return new Request(url, { method, headers, signal, body, duplex: 'half' } as RequestInit);
}
