/** A place in the page that outlives its nodes: which line, and how many letters into it. */
export interface Place {
  line: number;
  letters: number;
}
export interface Moment {
  html: string;
  place: Place;
}

const STEPS = 200;
const MOST_LETTERS = 4_000_000;
/** A pause in typing begins a new step. */
const PAUSE = 1200;

/** What the page looked like before each change. The browser's own memory knows nothing of changes made for it. */
export function history(now: () => Moment, show: (moment: Moment) => void, clock = Date.now) {
  const before: Moment[] = [];
  const after: Moment[] = [];
  let lastKind = '';
  let lastTime = 0;

  const swap = (from: Moment[], to: Moment[]): boolean => {
    const next = from.pop();
    if (!next) return false;
    to.push(now());
    lastKind = '';
    show(next);
    return true;
  };

  return {
    /** Called before a change; a run of the same typing is one step, `''` always is one. */
    step(kind: string): void {
      const time = clock();
      const goesOn = kind !== '' && kind === lastKind && time - lastTime < PAUSE;
      lastKind = kind;
      lastTime = time;
      if (goesOn) return;
      after.length = 0;
      before.push(now());
      let letters = before.reduce((sum, each) => sum + each.html.length, 0);
      while (before.length > 1 && (before.length > STEPS || letters > MOST_LETTERS)) {
        letters -= before.shift()!.html.length;
      }
    },
    undo: (): boolean => swap(before, after),
    redo: (): boolean => swap(after, before),
  };
}
