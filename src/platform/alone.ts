const turns = new Map<string, Promise<unknown>>();

function inTurn<Value>(name: string, run: () => Promise<Value>): Promise<Value> {
  const turn = (turns.get(name) ?? Promise.resolve()).then(run);
  turns.set(
    name,
    turn.catch(() => {}),
  );
  return turn;
}

/** One run after the other for each name; in a browser that can, over all its tabs. */
export function alone<Value>(name: string, run: () => Promise<Value>): Promise<Value> {
  const { locks } = (globalThis.navigator ?? {}) as Partial<Navigator>;
  if (!locks) return inTurn(name, run);
  return (locks.request(name, run) as Promise<Value>).catch((error) => {
    // A browser that may store nothing for the app refuses its locks, too.
    if (error.name === 'SecurityError') return inTurn(name, run);
    throw error;
  });
}
