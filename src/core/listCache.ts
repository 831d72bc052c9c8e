import { kv } from '#/core/kv';

const QUIET = 800;
const timers = new Map<string, ReturnType<typeof setTimeout>>();
const at = (list: string) => `chat-cache-v1:${list}`;

/** The last kept copy of a list, or null. */
export const readCache = <Value = unknown>(list: string): Promise<Value | null> =>
  kv.getJson<Value>(at(list));

const isStored = (row: unknown): boolean => {
  const { pending, sending, id } = (row ?? { pending: true }) as {
    pending?: unknown;
    sending?: unknown;
    id?: unknown;
  };
  return !pending && !sending && !/^(wait-|tmp)/.test(String(id));
};

/** Keeps a copy after a quiet moment; rows that the backend doesn't hold yet are left out. */
export function writeCache(list: string, value: unknown, limit = 150): void {
  clearTimeout(timers.get(list));
  timers.set(
    list,
    setTimeout(() => {
      timers.delete(list);
      kv.setJson(at(list), Array.isArray(value) ? value.filter(isStored).slice(0, limit) : (value ?? {}));
    }, QUIET),
  );
}
