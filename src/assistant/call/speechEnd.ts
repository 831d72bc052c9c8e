const KEPT = 30;
const SILENT = -160;
/** Speech is louder than the room's own noise by `ABOVE`, and never quieter than `LEAST`. */
const ABOVE = 11;
const LEAST = -62;
const PAUSE = 950;
const LONGEST = 14_000;

export interface Ear {
  start: number;
  spoke: boolean;
  /** When speech was last heard. */
  loud: number;
  recent: number[];
}

export const newEar = (now: number): Ear => ({ start: now, spoke: false, loud: now, recent: [] });

/** Takes one reading of the microphone, in decibels below full; tells how loud it is and whether the turn is over. */
export function listenOn(ear: Ear, reading: number, now: number): { ear: Ear; level: number; over: boolean } {
  const valid = reading > SILENT + 1;
  const value = valid ? reading : SILENT;
  const recent = [...ear.recent, value].slice(-KEPT);
  const floor = Math.min(...recent);
  const speech = valid && value > floor + ABOVE && value > LEAST;
  const next: Ear = {
    start: ear.start,
    recent,
    spoke: ear.spoke || speech,
    loud: speech ? now : ear.loud,
  };
  return {
    ear: next,
    level: valid ? Math.min(1, Math.max(0, (value - floor) / 28)) : 0,
    over: (next.spoke && now - next.loud > PAUSE) || now - next.start > LONGEST,
  };
}
