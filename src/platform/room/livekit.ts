import {
  ConnectionState,
  DisconnectReason,
  type Participant as LivekitParticipant,
  Room,
  RoomEvent,
  Track,
  TrackEvent,
  type TrackPublication,
  VideoPresets,
} from 'livekit-client';
import { onForeground } from '#/platform/appState';
import type {
  ChatLine,
  Facing,
  Hear,
  Participant,
  Picture,
  RoomClient,
  RoomEnd,
  RoomOptions,
  RoomState,
} from '#/platform/room/types';
import { hear } from '#/platform/roomDevice';

const REASONS: Partial<Record<DisconnectReason, RoomEnd>> = {
  [DisconnectReason.CLIENT_INITIATED]: 'own',
  [DisconnectReason.ROOM_DELETED]: 'deleted',
  [DisconnectReason.PARTICIPANT_REMOVED]: 'removed',
};

/** Events after which the room's state is read anew. */
const CHANGES = [
  RoomEvent.ConnectionStateChanged,
  RoomEvent.ParticipantConnected,
  RoomEvent.ParticipantDisconnected,
  RoomEvent.ParticipantMetadataChanged,
  RoomEvent.ParticipantNameChanged,
  RoomEvent.ActiveSpeakersChanged,
  RoomEvent.TrackPublished,
  RoomEvent.TrackUnpublished,
  RoomEvent.TrackSubscribed,
  RoomEvent.TrackUnsubscribed,
  RoomEvent.TrackMuted,
  RoomEvent.TrackUnmuted,
  RoomEvent.LocalTrackPublished,
  RoomEvent.LocalTrackUnpublished,
];

function picture(publication: TrackPublication | undefined): Picture | null {
  if (!publication?.track || publication.isMuted) return null;
  return { id: `${publication.trackSid} ${publication.track.mediaStreamTrack.id}`, publication };
}

const seen = (person: LivekitParticipant): Participant => ({
  identity: person.identity,
  name: person.name ?? '',
  metadata: person.metadata ?? '',
  isLocal: person.isLocal,
  isSpeaking: person.isSpeaking,
  mic: person.isMicrophoneEnabled,
  cam: person.isCameraEnabled,
  camera: picture(person.getTrackPublication(Track.Source.Camera)),
  screen: picture(person.getTrackPublication(Track.Source.ScreenShare)),
});

function read(text: Uint8Array): unknown {
  try {
    return JSON.parse(new TextDecoder('utf-8', { fatal: true }).decode(text));
  } catch {
    return null;
  }
}

/** A stay in a room of the hosted room service. */
export function joinLivekit(options: RoomOptions): RoomClient {
  const { url, token, mic, cam, lines, onEnd, onError, onSilent } = options;
  const room = new Room({
    adaptiveStream: { pixelDensity: 'screen' },
    dynacast: true,
    videoCaptureDefaults: {
      facingMode: 'user',
      resolution: (lines === 720 ? VideoPresets.h720 : VideoPresets.h540).resolution,
    },
  });
  const me = room.localParticipant;
  const listeners = new Set<() => void>();
  const hearers = new Set<Hear>();
  /** Ends each voice that is heard. */
  const heard = new Map<Track, () => void>();
  let chat: ChatLine[] = [];
  let wasIn = false;
  let isOver = false;
  let listens = true;

  const now = (): RoomState => ({
    phase: room.state === ConnectionState.Connected ? 'connected' : wasIn ? 'reconnecting' : 'connecting',
    people: wasIn ? [me, ...room.remoteParticipants.values()].map(seen) : [],
    chat,
  });
  let state = now();
  const update = () => {
    state = now();
    for (const listener of listeners) listener();
  };
  for (const change of CHANGES) room.on(change, update);

  room
    .on(RoomEvent.TrackSubscribed, (track) => {
      if (track.kind !== Track.Kind.Audio) return;
      const obey = () => {
        track.mediaStreamTrack.enabled = listens;
      };
      obey();
      // Whoever unmutes is let through again by the package, also while nobody here listens.
      track.on(TrackEvent.Unmuted, obey);
      heard.set(track, hear(track.mediaStreamTrack));
    })
    .on(RoomEvent.TrackUnsubscribed, (track) => {
      heard.get(track)?.();
      heard.delete(track);
    })
    .on(RoomEvent.DataReceived, (bytes, from, _, topic) => {
      for (const hearer of hearers) hearer(topic ?? '', read(bytes), from ? seen(from) : null);
    })
    .on(RoomEvent.ChatMessage, ({ id, timestamp, message }, from) => {
      const isMine = from?.isLocal ?? false;
      const line = {
        id,
        at: timestamp,
        text: message,
        isMine,
        from: from?.identity ?? '',
        name: from?.name ?? '',
      };
      chat = [...chat.filter((one) => one.id !== id), line];
      update();
    })
    .on(RoomEvent.Disconnected, (reason) => {
      if (!wasIn || isOver) return;
      isOver = true;
      onEnd(
        REASONS[reason ?? DisconnectReason.UNKNOWN_REASON] ?? 'other',
        DisconnectReason[reason ?? 0] ?? '',
      );
    });

  const turn: RoomClient['turn'] = async (source, on) => {
    if (source === 'mic') await me.setMicrophoneEnabled(on);
    else if (source === 'cam') await me.setCameraEnabled(on);
    else await me.setScreenShareEnabled(on);
    update();
  };

  /** Takes its pictures anew; false without a camera that is on. */
  async function openCamera(options?: { facingMode: Facing }): Promise<boolean> {
    const track = me.getTrackPublication(Track.Source.Camera)?.videoTrack;
    if (!track || track.isMuted || !('restartTrack' in track)) return false;
    await (track.restartTrack as (options?: object) => Promise<void>)(options);
    update();
    return true;
  }
  // Android takes the camera from an app that is away, and doesn't give it back: the others would see a still picture.
  const stopReturns = globalThis.document
    ? () => {}
    : onForeground(() => void openCamera().catch(() => onSilent?.('cam')));

  room.connect(url, token).then(
    () => {
      if (isOver) return;
      wasIn = true;
      update();
      if (mic) turn('mic', true).catch(() => onSilent?.('mic'));
      if (cam) turn('cam', true).catch(() => onSilent?.('cam'));
    },
    (error) => {
      if (isOver) return;
      isOver = true;
      onError(String((error as Error | null)?.message || error));
    },
  );

  return {
    get: () => state,
    subscribe(listener) {
      listeners.add(listener);
      return () => void listeners.delete(listener);
    },
    turn,
    face: (facingMode) => openCamera({ facingMode }),
    listen(on) {
      listens = on;
      for (const person of room.remoteParticipants.values())
        for (const { track } of person.audioTrackPublications.values())
          if (track) track.mediaStreamTrack.enabled = on;
    },
    send: (topic, data, reliable) =>
      me.publishData(new TextEncoder().encode(JSON.stringify(data)), { reliable, topic }),
    hear(listener) {
      hearers.add(listener);
      return () => void hearers.delete(listener);
    },
    async say(text) {
      await me.sendChatMessage(text);
    },
    leave() {
      stopReturns();
      if (isOver) return;
      isOver = true;
      room.disconnect();
      onEnd('own', 'own');
    },
  };
}
