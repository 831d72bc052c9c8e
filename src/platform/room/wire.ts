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

export type FromPhone =
  | { join: string }
  /** Takes up a lost connection. */
  | { back: string }
  | { media: Media }
  | { to: string; signal: Signal }
  | { topic: string; data: unknown }
  | { leave: true }
  | { ping: number };

export type Ending = 'deleted' | 'removed' | 'other';

export type FromRoom =
  | { welcome: string; key: string }
  | { people: Seat[] }
  | { from: string; signal: Signal }
  | { from: string; topic: string; data: unknown }
  /** The host has switched it off. */
  | { mute: Source }
  | { end: Ending }
  | { pong: number };
