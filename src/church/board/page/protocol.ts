/** What the app tells the page with the prayer board, and hears from it. */

export const KINDS = ['prayer', 'praise', 'hope', 'pink'] as const;
export type Kind = (typeof KINDS)[number];

/** The places for notes on the board: rows from the top, each from the window's side. */
export const COLUMNS = 7;
export const ROWS = 3;
export const PLACES = COLUMNS * ROWS;

export interface BoardNote {
  /** A note that was just pinned has one of the page's own until it is stored. */
  id: string;
  slot: number;
  /** One of `KINDS`; anything else looks like the first. */
  kind: string;
  text: string;
  anon: boolean;
  name: string;
  prayed: number;
  i_prayed: boolean;
  /** Milliseconds, as all times here. */
  at: number;
  /** Radians. */
  tilt: number;
  mine: boolean;
  answered: boolean;
  stampedAt?: number;
}

export interface BoardInit {
  notes: BoardNote[];
  me: { name: string };
  leader: boolean;
}

/** A painting and where on the wall it lies, both as data addresses. */
export interface Mural {
  img: string;
  alpha: string;
}
export type Murals = Record<string, Mural>;

export type BoardMessage =
  | { type: 'back' }
  | { type: 'list' }
  | { type: 'pin'; tempId: string; slot: number; kind: string; text: string; anon: boolean; tilt: number }
  | { type: 'pray'; id: string }
  | { type: 'stamp'; id: string };

export interface BoardCalls {
  boardNotice: [text: string];
  boardSetId: [tempId: string, id: string];
  /** During a call nothing else is heard. */
  boardHush: [on: boolean];
}
