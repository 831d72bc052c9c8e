import { useCallback } from 'react';
import { kv } from '#/core/kv';
import { createStore, type Store } from '#/core/store';

interface Kept {
  value: unknown;
  loaded: boolean;
}

const stores = new Map<string, Store<Kept>>();

function storeOf(key: string): Store<Kept> {
  let store = stores.get(key);
  if (!store) {
    const made = createStore<Kept>({ value: undefined, loaded: false });
    stores.set(key, made);
    kv.getJson(key).then((value) => {
      // A value set before the read ended is the newer one.
      if (!made.get().loaded) made.set({ value: value ?? undefined, loaded: true });
    });
    store = made;
  }
  return store;
}

/** Sets a kept value from outside a component. */
export function keep(key: string, value: unknown): void {
  storeOf(key).set({ value: value ?? undefined, loaded: true });
  if (value === null || value === undefined) kv.remove(key);
  else kv.setJson(key, value);
}

/** One JSON value under a key of the phone, shared by every screen that uses it. */
export function useStored<Value>(
  key: string,
  initial: Value,
): [Value, (value: Value | null) => void, boolean] {
  const store = storeOf(key);
  const { value, loaded } = store.use();
  const set = useCallback((next: Value | null) => keep(key, next), [key]);
  return [value === undefined ? initial : (value as Value), set, loaded];
}

/** The member details kept on the phone after a sign-in. */
export interface LocalMember {
  name: string;
  phone: string;
  email?: string;
  community?: string;
}

export const useMember = () => useStored<LocalMember | null>('member-v1', null);
