import {
  AccessToken,
  RoomServiceClient,
  ServerError,
  TrackSource,
  WebhookReceiver,
} from 'livekit-server-sdk';
import { Refused } from '../_shared/answers.ts';
import type { Context } from '../_shared/serve.ts';

export interface Guest {
  identity: string;
  name: string;
  /** What the others' phones read: role, badge and picture. */
  about: { role: string; verified?: boolean; avatar?: string };
  /** Viewers of a live see and write only. */
  watches?: boolean;
  /** The guest may listen, but not speak. */
  silent?: boolean;
}

export interface Way {
  url: string;
  token: string;
}

const KINDS = { audio: TrackSource.MICROPHONE, video: TrackSource.CAMERA };
export type Kind = keyof typeof KINDS;

/** Somebody or something that has left meanwhile is as good as put out. */
const unlessGone = (error: unknown) => {
  if (!(error instanceof ServerError && error.status === 404)) throw error;
};

/** The rooms in which calls, meetings and lives take place. */
export function roomsOf(context: Context) {
  const url = context.setting('LIVEKIT_URL');
  const key = context.setting('LIVEKIT_API_KEY');
  const secret = context.setting('LIVEKIT_API_SECRET');
  if (!url || !key || !secret) {
    throw new Refused('Meetings are not set up yet. The church needs to finish the meeting setup.');
  }
  const service = new RoomServiceClient(url, key, secret);

  const mute = async (room: string, kind: Kind, isMeant: (identity: string) => boolean) => {
    const people = await service.listParticipants(room);
    const tracks = people
      .filter(({ identity }) => isMeant(identity))
      .flatMap(({ identity, tracks }) => tracks.map((track) => ({ identity, ...track })))
      .filter(({ source, muted }) => source === KINDS[kind] && !muted);
    await Promise.all(
      tracks.map(({ identity, sid }) =>
        service.mutePublishedTrack(room, identity, sid, true).catch(unlessGone),
      ),
    );
  };

  return {
    /** Opens the room unless it is open; it closes by itself after so many seconds without anybody. */
    async enter(room: string, guest: Guest, seconds: number): Promise<Way> {
      await service.createRoom({ name: room, emptyTimeout: seconds, departureTimeout: seconds });
      // Long enough to come in. Who is in stays without it, and it must not open a room that was closed.
      const token = new AccessToken(key, secret, {
        identity: guest.identity,
        name: guest.name,
        metadata: JSON.stringify(guest.about),
        ttl: '2m',
      });
      token.addGrant({
        room,
        roomJoin: true,
        canSubscribe: true,
        canPublish: !guest.watches && !guest.silent,
        canPublishData: !guest.silent,
        canUpdateOwnMetadata: false,
      });
      return { url, token: await token.toJwt() };
    },
    muteOne: (room: string, identity: string, kind: Kind) => mute(room, kind, (one) => one === identity),
    muteOthers: (room: string, identity: string) => mute(room, 'audio', (one) => one !== identity),
    remove: (room: string, identity: string) => service.removeParticipant(room, identity).catch(unlessGone),
    close: (room: string) => service.deleteRoom(room).catch(unlessGone),
    /** What has just happened in a room, from a signed event of the service. */
    async told(request: Request): Promise<{ event: string; room: string; identity: string }> {
      const signature = request.headers.get('authorization') ?? '';
      const event = await new WebhookReceiver(key, secret)
        .receive(await request.text(), signature)
        .catch(() => null);
      if (!event) throw new Refused('This event is not signed.', 401);
      return {
        event: event.event,
        room: event.room?.name ?? '',
        identity: event.participant?.identity ?? '',
      };
    },
  };
}
