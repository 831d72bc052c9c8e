/** Long work gives the screen a turn whenever it has been busy for this long. */
const BUSY_MS = 12;

/** `await turn()` between pieces of work; it waits only when a turn is due, and then says so. */
export function createTurns(now: () => number = Date.now): () => Promise<void> | undefined {
  let since = now();
  return () => {
    if (now() - since < BUSY_MS) return undefined;
    return new Promise((resolve) => {
      setTimeout(() => {
        since = now();
        resolve();
      });
    });
  };
}
