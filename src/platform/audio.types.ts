export interface PlayState {
  playing: boolean;
  loaded: boolean;
  /** Seconds. */
  position: number;
  /** Seconds; 0 until it is known. */
  duration: number;
  /** Played to its end, until it plays or is moved again. */
  ended: boolean;
  failed: boolean;
}

export const STILL: PlayState = {
  playing: false,
  loaded: false,
  position: 0,
  duration: 0,
  ended: false,
  failed: false,
};

/** An address, or a file that ships with the app. */
export type MediaSource = string | number | { uri: string; useCaching?: boolean };

export interface LockScreen {
  title: string;
  artist?: string;
  album?: string;
}

export interface AudioPlayer {
  readonly state: PlayState;
  /** Goes on with another sound. Away from the app, a phone lets no new player begin, but this one go on. */
  load(source: MediaSource): void;
  play(): void;
  pause(): void;
  /** To a place in seconds. */
  seek(seconds: number): void;
  setRate(rate: number): void;
  setVolume(volume: number): void;
  loop(on: boolean): void;
  /** Shows the player on the lock screen, or with null no longer. */
  lockScreen(shown: LockScreen | null): void;
  subscribe(fn: (state: PlayState) => void): () => void;
  /** Frees the player; it can not play again. */
  remove(): void;
}

export interface AudioMode {
  /** The microphone is about to be used. */
  recording?: boolean;
  /** Sound goes on while the app is away. */
  background?: boolean;
  earpiece?: boolean;
}
