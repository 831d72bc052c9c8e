import { createHash, createHmac } from 'node:crypto';
import type { IncomingMessage, Server } from 'node:http';
import type { Duplex } from 'node:stream';
import { type JWTPayload, jwtVerify, SignJWT } from 'jose';
import { type WebSocket, WebSocketServer } from 'ws';
import type { FromPhone, FromRoom, Source } from '../src/platform/room/wire.ts';
import { type Answer, type Host, Refused } from './host.ts';
import { type Line, Room } from './rooms/room.ts';

/** The socket's path, by which phones know that they are to reach each other directly. */
const PATH = '/rooms';
const KEY = 'local';
const LARGEST = 100_000;
/** How often a phone is asked for a sign of life: one whose network is gone closes nothing. */
const ASKED = 10_000;

interface Grants extends JWTPayload {
  name?: string;
  metadata?: string;
  video?: {
    room?: string;
    roomJoin?: boolean;
    canPublish?: boolean;
    canPublishData?: boolean;
    roomAdmin?: boolean;
    roomCreate?: boolean;
  };
}

const secretOf = (host: Host) => createHmac('sha256', host.keys.secret).update('rooms').digest('hex');
const bytes = (text: string) => new TextEncoder().encode(text);

/** What the server functions need to open rooms here: the settings that name a hosted room service. */
export const roomSettings = (host: Host) => ({
  LIVEKIT_URL: `${host.url}${PATH}`,
  LIVEKIT_API_KEY: KEY,
  LIVEKIT_API_SECRET: secretOf(host),
});

const houses = new WeakMap<Host, Map<string, Room>>();

async function grants(host: Host, token: string): Promise<Grants> {
  const { payload } = await jwtVerify<Grants>(token, bytes(secretOf(host)), {
    algorithms: ['HS256'],
    issuer: KEY,
  });
  return payload;
}

/** Tells the project what happened in a room, as the hosted service does. */
async function tell(host: Host, event: object) {
  const body = JSON.stringify(event);
  const signature = await new SignJWT({ sha256: createHash('sha256').update(body).digest('base64') })
    .setProtectedHeader({ alg: 'HS256' })
    .setIssuer(KEY)
    .setExpirationTime('5m')
    .sign(bytes(secretOf(host)));
  await fetch(`${host.url}/functions/v1/meeting`, {
    method: 'POST',
    headers: { 'content-type': 'application/webhook+json', authorization: signature },
    body,
  });
}

/** Opens the socket over which the phones in a room find each other. */
export function startRooms(host: Host, server: Server): { close(): void } {
  const rooms = new Map<string, Room>();
  houses.set(host, rooms);
  const sockets = new WebSocketServer({ noServer: true, maxPayload: LARGEST });
  const upgrade = (request: IncomingMessage, stream: Duplex, head: Buffer) => {
    if (new URL(request.url ?? '/', host.url).pathname !== PATH) return;
    stream.on('error', () => stream.destroy());
    sockets.handleUpgrade(request, stream, head, (socket) => listen(host, rooms, socket));
  };
  server.on('upgrade', upgrade);
  return {
    close() {
      server.off('upgrade', upgrade);
      for (const room of rooms.values()) room.close();
      for (const socket of sockets.clients) socket.terminate();
      sockets.close();
    },
  };
}

function listen(host: Host, rooms: Map<string, Room>, socket: WebSocket) {
  const line: Line = {
    send: (message: FromRoom) => socket.send(JSON.stringify(message)),
    close: () => socket.close(),
  };
  let at: { room: Room; seat: ReturnType<Room['join']> } | undefined;

  const enter = async (message: FromPhone): Promise<typeof at> => {
    if ('back' in message) {
      for (const room of rooms.values()) {
        const seat = room.back(message.back, line, message.heard);
        if (seat) return { room, seat };
      }
      return undefined;
    }
    if (!('join' in message)) return undefined;
    const { sub, name = '', metadata = '', video } = await grants(host, message.join);
    const room = video?.roomJoin ? rooms.get(video.room ?? '') : undefined;
    if (!room || !sub) return undefined;
    const event = {
      event: 'participant_joined',
      room: { name: video?.room },
      participant: { identity: sub },
    };
    tell(host, event).catch(() => {});
    return {
      room,
      seat: room.join(
        {
          identity: sub,
          name,
          metadata,
          publishes: video?.canPublish !== false,
          speaks: video?.canPublishData !== false,
        },
        line,
      ),
    };
  };

  let turn = Promise.resolve();
  socket.on('message', (text) => {
    // Messages are handled in turn: a phone may say more before its token has been read.
    turn = turn
      .then(async () => {
        const message: FromPhone = JSON.parse(String(text));
        if (at) return at.room.hear(at.seat, message);
        at = await enter(message);
        if (at) return;
        line.send({ end: 'deleted' });
        line.close();
      })
      .catch(() => socket.close());
  });
  let answers = true;
  const watchdog = setInterval(() => {
    if (!answers) return socket.terminate();
    answers = false;
    socket.ping();
  }, ASKED);
  socket.on('pong', () => {
    answers = true;
  });
  socket.on('close', () => {
    clearInterval(watchdog);
    at?.room.lose(at.seat, line);
  });
  socket.on('error', () => socket.terminate());
}

const SOURCES: Record<Source, string> = { mic: 'MICROPHONE', cam: 'CAMERA', screen: 'SCREEN_SHARE' };

interface Asked {
  name: string;
  room: string;
  identity: string;
  trackSid: Source;
  emptyTimeout?: number;
}

type Order = (asked: Asked, rooms: Map<string, Room>, host: Host) => object;

function open(name: string, rooms: Map<string, Room>): Room {
  const room = rooms.get(name);
  if (!room) throw new Refused(404, 'No such room', 'not_found');
  return room;
}

function seatIn(room: Room, identity: string) {
  const seat = room.find(identity);
  if (!seat) throw new Refused(404, 'Nobody of that identity is here', 'not_found');
  return seat;
}

const orders: Record<string, Order> = {
  CreateRoom({ name, emptyTimeout = 300 }, rooms, host) {
    if (!rooms.has(name)) {
      const room = new Room(emptyTimeout, () => {
        rooms.delete(name);
        tell(host, { event: 'room_finished', room: { name } }).catch(() => {});
      });
      rooms.set(name, room);
    }
    return { name };
  },
  DeleteRoom({ room }, rooms) {
    open(room, rooms).close();
    rooms.delete(room);
    return {};
  },
  ListParticipants({ room }, rooms) {
    const participants = [...open(room, rooms).seats.values()].map(({ identity, name, media }) => ({
      identity,
      name,
      tracks: (Object.keys(SOURCES) as Source[]).map((source) => ({
        sid: source,
        source: SOURCES[source],
        muted: !media[source],
      })),
    }));
    return { participants };
  },
  MutePublishedTrack({ room, identity, trackSid }, rooms) {
    const inside = open(room, rooms);
    inside.mute(seatIn(inside, identity), trackSid);
    return {};
  },
  RemoveParticipant({ room, identity }, rooms) {
    const inside = open(room, rooms);
    inside.drop(seatIn(inside, identity), 'removed');
    return {};
  },
};

/** The orders of the server functions, in the words of the hosted room service. */
export const rooms: Answer = async (request, url, host) => {
  const name = /^\/twirp\/livekit\.RoomService\/(\w+)$/.exec(url.pathname)?.[1] ?? '';
  const order = Object.hasOwn(orders, name) ? orders[name] : undefined;
  const inside = houses.get(host);
  if (!order || !inside) throw new Refused(404, 'Not found');
  const token = request.headers.get('authorization')?.replace(/^Bearer /, '') ?? '';
  const asked = (await request.json()) as Asked;
  const { video } = await grants(host, token).catch(() => ({ video: undefined }));
  const may = name === 'CreateRoom' || name === 'DeleteRoom' ? video?.roomCreate : video?.roomAdmin;
  if (!may) throw new Refused(401, 'Unauthorized', 'unauthenticated');
  return Response.json(order(asked, inside, host));
};
