import type { TrackPublication } from 'livekit-client';
import type { Source } from '#/platform/room/wire';

export type { Source } from '#/platform/room/wire';

/** Moving pictures that `RoomVideo` can draw. */
export interface Picture {
  /** Changes when the pictures come from somewhere else. */
  id: string;
  stream?: MediaStream;
  publication?: TrackPublication;
}

/** Somebody in the room, this member included. */
export interface Participant {
  identity: string;
  name: string;
  /** As the server wrote it; nobody can change their own. */
  metadata: string;
  isLocal: boolean;
  isSpeaking: boolean;
  mic: boolean;
  cam: boolean;
  /** Null also for a moment after `cam` turned true, until the first picture is on its way. */
  camera: Picture | null;
  screen: Picture | null;
}

export interface ChatLine {
  id: string;
  at: number;
  text: string;
  isMine: boolean;
  /** Identity of whoever wrote it. */
  from: string;
  name: string;
}

export interface RoomState {
  phase: 'connecting' | 'connected' | 'reconnecting';
  people: Participant[];
  /** Everything that was written since this member came in, oldest first. */
  chat: ChatLine[];
}

/** `own`: this phone has left. `other`: the connection was lost, or the member came in on another phone. */
export type RoomEnd = 'own' | 'deleted' | 'removed' | 'other';

export interface RoomOptions {
  url: string;
  token: string;
  mic: boolean;
  cam: boolean;
  /** Height of the camera's pictures. */
  lines: 540 | 720;
  /** Told once, when the stay is over; nothing else is told afterwards. `detail` is for a crash report. */
  onEnd(reason: RoomEnd, detail: string): void;
  /** The room could not be reached at all. */
  onError(detail: string): void;
  /** A member's microphone or camera could not start on the way in. */
  onSilent?(source: Source): void;
}

export type Facing = 'user' | 'environment';
export type Hear = (topic: string, data: unknown, from: Participant | null) => void;

/** One stay in one room. */
export interface RoomClient {
  get(): RoomState;
  subscribe(listener: () => void): () => void;
  /** Switches an own source; rejects when the device refuses. */
  turn(source: Source, on: boolean): Promise<void>;
  /** Takes the other camera; false without a camera that is on. */
  face(facing: Facing): Promise<boolean>;
  /** Whether the others are heard: from the start they are. */
  listen(on: boolean): void;
  send(topic: string, data: unknown, reliable: boolean): Promise<void>;
  hear(listener: Hear): () => void;
  say(text: string): Promise<void>;
  leave(): void;
}
