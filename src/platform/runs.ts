const { locks } = (globalThis.navigator ?? {}) as Partial<Navigator>;
const lockOf = (run: string) => `run ${run}`;

/** This run of the app: each window of a browser has its own. */
export const RUN = `${Date.now().toString(36)}-${Math.random().toString(36).slice(2)}`;

// Held until the window closes.
locks?.request(lockOf(RUN), () => new Promise(() => {})).catch(() => {});

/** Whether a run has ended. A phone has one at a time. */
export async function hasEnded(run: string): Promise<boolean> {
  if (run === RUN) return false;
  if (!locks) return true;
  return locks.request(lockOf(run), { mode: 'shared', ifAvailable: true }, (lock) => lock !== null);
}
