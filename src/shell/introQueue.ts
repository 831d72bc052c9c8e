const waiting: (() => void)[] = [];
let over = false;

/** Runs work once the intro has ended; at once when it already has. */
export function afterIntro(run: () => void): void {
  if (over) run();
  else waiting.push(run);
}

export function introFinished(): void {
  over = true;
  for (const run of waiting.splice(0)) run();
}
