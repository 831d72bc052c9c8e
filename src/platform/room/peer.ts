import type { Signal, Source } from '#/platform/room/wire';

/** In this order on every connection, so that both sides know which track is which. */
const SOURCES: [Source, 'audio' | 'video'][] = [
  ['mic', 'audio'],
  ['cam', 'video'],
  ['screen', 'video'],
];
const LOUD = 0.01;

interface PeerOptions {
  /** One side makes all offers: then they never cross. */
  offers: boolean;
  own(source: Source): MediaStreamTrack | null;
  send(signal: Signal): void;
  onTrack(source: Source, stream: MediaStream): void;
}

export interface Peer {
  take(signal: Signal): Promise<void>;
  give(source: Source, track: MediaStreamTrack | null): void;
  /** Finds a way again after the network has changed. */
  mend(): void;
  /** Whether sound is heard from the other side, and whether it is sent. */
  levels(): Promise<{ theirs: boolean; own: boolean }>;
  close(): void;
}

/** The direct connection to one other phone. */
export function connectPeer({ offers, own, send, onTrack }: PeerOptions): Peer {
  const connection = new RTCPeerConnection();
  const early: RTCIceCandidateInit[] = [];
  let turn: Promise<unknown> = Promise.resolve();
  /** One step after the other: descriptions and candidates must not overtake each other. */
  const then = (step: () => Promise<unknown>) => {
    turn = turn.then(step).catch(() => {});
    return turn as Promise<void>;
  };

  const attach = () => {
    connection.getTransceivers().forEach((transceiver, at) => {
      const [source] = SOURCES[at]!;
      transceiver.direction = 'sendrecv';
      transceiver.sender.replaceTrack(own(source)).catch(() => {});
      onTrack(source, new MediaStream([transceiver.receiver.track]));
    });
  };
  /** Wanted while the last offer waits for its answer, which would be taken for the answer to this one. */
  let another = false;
  const offer = (iceRestart = false) =>
    then(async () => {
      another = connection.signalingState !== 'stable';
      if (another) return;
      await connection.setLocalDescription(await connection.createOffer({ iceRestart }));
      send({ offer: connection.localDescription!.sdp });
    });
  const mend = () => {
    if (offers) offer(true);
    else send({ again: true });
  };

  connection.addEventListener('icecandidate', ({ candidate }) => {
    if (!candidate?.candidate) return;
    const { sdpMid, sdpMLineIndex } = candidate;
    send({ candidate: { candidate: candidate.candidate, sdpMid, sdpMLineIndex } });
  });
  // The state of its ICE alone may stay at "disconnected" for good.
  connection.addEventListener('connectionstatechange', () => {
    if (connection.connectionState === 'failed') mend();
  });
  if (offers) {
    for (const [, kind] of SOURCES) connection.addTransceiver(kind, { direction: 'sendrecv' });
    attach();
    offer();
  }

  return {
    mend,
    take: (signal) =>
      then(async () => {
        if (signal.again) {
          // `offer` queues behind this step, so it isn't awaited here.
          if (offers) offer(true);
        } else if (signal.candidate) {
          if (connection.remoteDescription) await connection.addIceCandidate(signal.candidate);
          else early.push(signal.candidate);
        } else {
          const { offer: offered, answer } = signal;
          const isFirst = !connection.remoteDescription;
          await connection.setRemoteDescription(
            offered ? { type: 'offer', sdp: offered } : { type: 'answer', sdp: answer! },
          );
          if (offered) {
            if (isFirst) attach();
            await connection.setLocalDescription(await connection.createAnswer());
            send({ answer: connection.localDescription!.sdp });
          } else if (another) offer(true);
          for (const candidate of early.splice(0)) await connection.addIceCandidate(candidate);
        }
      }),
    give(source, track) {
      const at = SOURCES.findIndex(([one]) => one === source);
      connection
        .getTransceivers()
        [at]?.sender.replaceTrack(track)
        .catch(() => {});
    },
    async levels() {
      let theirs = false;
      let mine = false;
      (await connection.getStats()).forEach((part: { type: string; kind?: string; audioLevel?: number }) => {
        if (part.kind !== 'audio' || !part.audioLevel || part.audioLevel < LOUD) return;
        if (part.type === 'inbound-rtp') theirs = true;
        if (part.type === 'media-source') mine = true;
      });
      return { theirs, own: mine };
    },
    close: () => connection.close(),
  };
}
