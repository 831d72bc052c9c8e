/** One value with its listeners, told only of real changes. */
export function observable<State extends object>(first: State) {
  let state = first;
  const listeners = new Set<(state: State) => void>();
  return {
    get: (): State => state,
    set(change: Partial<State>): void {
      const keys = Object.keys(change) as (keyof State)[];
      if (keys.every((key) => Object.is(state[key], change[key]))) return;
      state = { ...state, ...change };
      for (const listener of [...listeners]) listener(state);
    },
    subscribe(fn: (state: State) => void): () => void {
      listeners.add(fn);
      return () => {
        listeners.delete(fn);
      };
    },
  };
}
