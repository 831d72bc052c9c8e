import { openLine } from '#/platform/room/line';
import { ownMedia } from '#/platform/room/own';
import { connectPeer, type Peer } from '#/platform/room/peer';
import type { ChatLine, Hear, Participant, RoomClient, RoomOptions, RoomState } from '#/platform/room/types';
import type { FromRoom, Media, Seat, Source } from '#/platform/room/wire';
import { hear } from '#/platform/roomDevice';

const LISTEN = 400;
/** Silence after which somebody no longer counts as speaking: people pause between words. */
const PAUSE = 1200;
const CHAT = 'chat';

interface Other {
  peer: Peer;
  streams: Partial<Record<Source, MediaStream>>;
  /** Ends their voice. */
  silence(): void;
}

/** A stay in a room whose phones reach each other directly: for a few people, without any service. */
export function joinDirect(options: RoomOptions): RoomClient {
  const listeners = new Set<() => void>();
  const hearers = new Set<Hear>();
  const others = new Map<string, Other>();
  const spoke = new Map<string, number>();
  const media: Media = { mic: false, cam: false, screen: false };
  let seats: Seat[] = [];
  let me = '';
  let listens = true;
  let phase: RoomState['phase'] = 'connecting';
  let chat: ChatLine[] = [];
  let state: RoomState = { phase, people: [], chat };

  const own = ownMedia(options.lines, (source, track) => {
    for (const { peer } of others.values()) peer.give(source, track);
  });

  const seen = (seat: Seat): Participant => {
    const isLocal = seat.session === me;
    const { mic, cam, screen } = isLocal ? media : seat.media;
    const picture = (source: Source, on: boolean) => {
      if (!on) return null;
      const track = isLocal ? own.track(source) : null;
      const stream = track ? streamOf(track) : others.get(seat.session)?.streams[source];
      return stream ? { id: stream.id, stream } : null;
    };
    const isSpeaking = mic && Date.now() - (spoke.get(seat.session) ?? 0) < PAUSE;
    const { identity, name, metadata } = seat;
    const shown = { camera: picture('cam', cam), screen: picture('screen', screen) };
    return { identity, name, metadata, isLocal, isSpeaking, mic, cam, ...shown };
  };
  const update = () => {
    state = { phase, people: seats.map(seen), chat };
    for (const listener of listeners) listener();
  };

  function meet(seat: Seat): Other {
    const streams: Other['streams'] = {};
    let silence = () => {};
    const peer = connectPeer({
      offers: me > seat.session,
      own: own.track,
      send: (signal) => line.send({ to: seat.session, signal }),
      onTrack(source, stream) {
        streams[source] = stream;
        if (source === 'mic') {
          open(stream, listens);
          silence = hear(stream.getTracks()[0]!);
        }
        update();
      },
    });
    return { peer, streams, silence: () => silence() };
  }
  function part(session: string, other: Other) {
    other.peer.close();
    other.silence();
    others.delete(session);
  }

  function takePeople(people: Seat[]) {
    seats = people;
    for (const [session, other] of others) {
      if (!people.some((seat) => seat.session === session)) part(session, other);
    }
    for (const seat of people) {
      if (seat.session !== me && !others.has(seat.session)) others.set(seat.session, meet(seat));
    }
    update();
  }

  async function turn(source: Source, on: boolean) {
    await own.turn(source, on, () => {
      if (media.screen) turn('screen', false);
    });
    media[source] = on;
    line.send({ media });
    update();
  }

  function take(message: FromRoom) {
    if ('welcome' in message) {
      const isBack = me !== '';
      me = message.welcome;
      phase = 'connected';
      if (isBack) for (const { peer } of others.values()) peer.mend();
      line.send({ media });
      update();
    } else if ('people' in message) takePeople(message.people);
    else if ('signal' in message) others.get(message.from)?.peer.take(message.signal);
    else if ('mute' in message) turn(message.mute, false).catch(() => {});
    else if ('topic' in message) {
      const seat = seats.find((one) => one.session === message.from);
      const from = seat ? seen(seat) : null;
      if (message.topic === CHAT) keep(String(message.data), seat, false);
      else for (const hearer of hearers) hearer(message.topic, message.data, from);
    }
  }
  function keep(text: string, seat: Seat | undefined, isMine: boolean) {
    const { identity: from = '', name = '' } = seat ?? {};
    chat = [...chat, { id: String(chat.length), at: Date.now(), text, from, name, isMine }];
    update();
  }

  const listening = setInterval(async () => {
    const now = Date.now();
    await Promise.all(
      [...others].map(async ([session, { peer }]) => {
        const { theirs, own: mine } = await peer.levels();
        if (theirs) spoke.set(session, now);
        if (mine) spoke.set(me, now);
      }),
    ).catch(() => {});
    const changed = state.people.some((person, at) => {
      const seat = seats[at];
      return seat && person.isSpeaking !== seen(seat).isSpeaking;
    });
    if (changed) update();
  }, LISTEN);

  const close = () => {
    clearInterval(listening);
    for (const [session, other] of others) part(session, other);
    own.close();
  };
  const line = openLine({
    url: options.url,
    token: options.token,
    onMessage: take,
    onLost() {
      phase = 'reconnecting';
      update();
    },
    onEnd(reason) {
      close();
      if (reason === 'unreachable') options.onError('the room did not answer');
      else options.onEnd(reason, reason);
    },
  });
  for (const source of ['mic', 'cam'] as const) {
    if (options[source]) turn(source, true).catch(() => options.onSilent?.(source));
  }

  return {
    get: () => state,
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    turn,
    async face(facing) {
      const turned = await own.face(facing);
      update();
      return turned;
    },
    listen(on) {
      listens = on;
      for (const { streams } of others.values()) if (streams.mic) open(streams.mic, on);
    },
    async send(topic, data) {
      line.send({ topic, data });
    },
    hear(listener) {
      hearers.add(listener);
      return () => void hearers.delete(listener);
    },
    async say(text) {
      if (phase !== 'connected') throw new Error('not connected');
      line.send({ topic: CHAT, data: text });
      keep(
        text,
        seats.find((seat) => seat.session === me),
        true,
      );
    },
    leave() {
      line.close();
      close();
      options.onEnd('own', 'own');
    },
  };
}

function open(stream: MediaStream, on: boolean) {
  for (const track of stream.getAudioTracks()) track.enabled = on;
}

const streams = new WeakMap<MediaStreamTrack, MediaStream>();

/** One stream for each track, or its view would begin anew with every change in the room. */
function streamOf(track: MediaStreamTrack): MediaStream {
  const known = streams.get(track) ?? new MediaStream([track]);
  streams.set(track, known);
  return known;
}
