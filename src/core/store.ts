import { useStore } from 'zustand';
import { createStore as createApi } from 'zustand/vanilla';

export interface Store<Value> {
  get(): Value;
  /** Takes a value, or a function of the value before. */
  set(next: Value | ((before: Value) => Value)): void;
  subscribe(listener: (value: Value, before: Value) => void): () => void;
  /** The value, or a part of it, for a component; it draws again only when that part changes. */
  use(): Value;
  use<Part>(pick: (value: Value) => Part): Part;
}

const same = <Value>(value: Value) => value;

/** One value shared by screens, for the life of the app. */
export function createStore<Value>(initial: Value): Store<Value> {
  const api = createApi<{ value: Value }>(() => ({ value: initial }));
  const get = () => api.getState().value;
  return {
    get,
    set(next) {
      const value = typeof next === 'function' ? (next as (before: Value) => Value)(get()) : next;
      if (!Object.is(value, get())) api.setState({ value });
    },
    subscribe: (listener) =>
      api.subscribe((state, before) => {
        try {
          listener(state.value, before.value);
        } catch (error) {
          // One failing listener must not keep the others from hearing; the global handler still reports it.
          setTimeout(() => {
            throw error;
          });
        }
      }),
    use: <Part>(pick: (value: Value) => Part = same as never) => useStore(api, (state) => pick(state.value)),
  };
}
