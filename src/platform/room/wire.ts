/**
 * What phones and the room server of one machine say to each other, as JSON over a socket. Pictures and sound go
 * straight from phone to phone.
 */

export type Source = 'mic' | 'cam' | 'screen';
/** What somebody shows and lets hear just now. */
export type Media = Record<Source, boolean>;

export interface Seat {
  /** Each time somebody comes in is a session of its own; a lost connection that is taken up again is not. */
  session: string;
  identity: string;
  name: string;
  metadata: string;
  media: Media;
}

/** The way that two phones agree on how to reach each other. */
export interface Signal {
  offer?: string;
  answer?: string;
  candidate?: { candidate: string; sdpMid: string | null; sdpMLineIndex: number | null };
  /** Asks the one who makes the offers for another. */
  again?: true;
}

/** What reaches the other end also when the connection was lost on the way; see `inOrder`. */
export type Lasting<Message> = Message & { n?: number };

/** What a phone says to the room and to the others. */
export type Said = { media: Media } | { to: string; signal: Signal } | { topic: string; data: unknown };

/** `heard` is always the number of the last lasting message that came from the other end. */
export type FromPhone =
  | { join: string }
  /** Takes up a lost connection. */
  | { back: string; heard?: number }
  | Lasting<Said>
  | { leave: true }
  | { ping: number; heard?: number };

export type Ending = 'deleted' | 'removed' | 'other';

/** What a phone hears of the others and of the host. */
export type Told =
  | { from: string; signal: Signal }
  | { from: string; topic: string; data: unknown }
  /** The host has switched it off. */
  | { mute: Source };

export type FromRoom =
  | { welcome: string; key: string; heard: number }
  | { people: Seat[] }
  | Lasting<Told>
  | { end: Ending }
  | { pong: number; heard: number };
