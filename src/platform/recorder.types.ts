export interface RecordingOptions {
  /** How loud it is now, from 0 to 1 and in decibels below full (-160 is silence); ten times a second. */
  onLevel?: (level: number, decibels: number) => void;
  /** Recording ends here by itself; `stop` then still gives the file. */
  maxMs?: number;
  /** Told when `maxMs` was reached. */
  onLimit?: () => void;
  /** Told when a call or meeting took the microphone; `stop` then gives what was said before. */
  onTaken?: () => void;
  /** Small files for speech recognition instead of full quality. */
  speech?: boolean;
}

export interface Recorded {
  uri: string;
  /** The true type: not every browser records m4a. */
  mime: string;
  ms: number;
  /** Without a dot. */
  extension: string;
}

export interface Recording {
  /** The finished file, or null when there is none. Later calls give the same answer. */
  stop(): Promise<Recorded | null>;
  cancel(): Promise<void>;
  /** Milliseconds recorded so far. */
  elapsed(): number;
}

/** Decibels below which nobody hears anything. */
const QUIET = -60;
export const SILENCE = -160;
export const LEVEL_MS = 100;

export const levelOf = (decibels: number): number => Math.min(1, Math.max(0, 1 - decibels / QUIET));

export interface Opening {
  speech: boolean;
  levels: boolean;
}

/** The microphone of this device while it records. */
export interface Microphone {
  /** Decibels below full, or null when it can't tell. */
  level(): number | null;
  elapsed(): number;
  /** Called once. */
  stop(): Promise<Recorded | null>;
}
