const DOUBLE = 280;
/** A little longer than a second tap may take. */
const SINGLE = 290;

interface Heard {
  onSingle(): void;
  onDouble(x: number, y: number): void;
}

/** Tells one tap from two. Of several single taps in a row only the last one counts. */
export function tapper(heard: Heard, now = Date.now) {
  let last = 0;
  let timer: ReturnType<typeof setTimeout> | undefined;
  return {
    tap(x: number, y: number) {
      const time = now();
      clearTimeout(timer);
      if (time - last < DOUBLE) {
        last = 0;
        heard.onDouble(x, y);
        return;
      }
      last = time;
      timer = setTimeout(heard.onSingle, SINGLE);
    },
    stop: () => clearTimeout(timer),
  };
}

/** Holding a side plays faster; between them it opens what can be done with the video. */
export const isSide = (x: number, width: number): boolean => x / width < 0.28 || x / width > 0.72;

const RATES = [1, 2, 0.5];
export const nextRate = (rate: number): number => RATES[(RATES.indexOf(rate) + 1) % RATES.length]!;

interface Sized {
  w: number | null;
  h: number | null;
}

/** Pictures as wide as these are worth turning the phone for. `seen` is the size that the player has found. */
export function isWide({ w, h }: Sized, hasThumb: boolean, seen: Sized | null): boolean {
  const wide = (size: Sized | null) => (size?.w && size.h ? size.w / size.h > 0.8 : null);
  return (hasThumb ? wide({ w, h }) : null) ?? wide(seen) ?? wide({ w, h }) ?? false;
}

/** How far below the middle of a clip the button for the whole screen stands: under the pictures. */
export const belowMiddle = ({ w, h }: Sized): number => (w && h ? 200 * Math.min(1, h / w) : 120);
