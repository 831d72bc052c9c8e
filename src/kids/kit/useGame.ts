import { useState } from 'react';
import { createStore } from '#/core/store';

/**
 * The state of one game on one screen: `now` to draw from, `get` and `set` for taps, which can follow one another
 * before the next drawing.
 */
export function useGame<State>(deal: () => State) {
  const [store] = useState(() => createStore(deal()));
  const now = store.use();
  return { now, get: store.get, set: store.set };
}

/** Goes on with `next` unless something else, such as a new deal, has come in between. */
export const after =
  <State>(from: State, next: State) =>
  (now: State): State =>
    now === from ? next : now;
