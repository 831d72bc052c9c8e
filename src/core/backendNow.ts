/** What this phone's clock lacks, in milliseconds. */
let lag = 0;
/** So far a clock may be off: answers take their time, and name whole seconds. */
const NEARLY = 10_000;

/** Each answer of the backend tells its time. */
export function readClock({ headers }: Response): void {
  const now = Date.parse(headers.get('Date') ?? '') - Date.now();
  if (Math.abs(now - lag) > NEARLY) lag = now;
}

/** The time by the backend's clock, to compare its times with: phones are set by hand, and hours wrong. */
export const backendNow = (): number => Date.now() + lag;
