import { kv } from '#/core/kv';

const QUIET = 800;
/** A room in which everybody writes has no quiet moment. */
const LATEST = 5000;
/** What is still to be kept. */
const waiting = new Map<string, { timer: ReturnType<typeof setTimeout>; since: number; copy: unknown }>();
const at = (list: string) => `chat-cache-v1:${list}`;

/** The last copy of a list, or null. */
export const readCache = async <Value = unknown>(list: string): Promise<Value | null> =>
  waiting.has(list) ? (waiting.get(list)!.copy as Value) : kv.getJson<Value>(at(list));

const isStored = (row: unknown): boolean => {
  const { pending, sending, id } = (row ?? { pending: true }) as {
    pending?: unknown;
    sending?: unknown;
    id?: unknown;
  };
  return !pending && !sending && !/^(wait-|tmp)/.test(String(id));
};

/** For a row that came while its list was closed; an open one keeps its own copy right. */
export async function addToCache(list: string, row: { id: string }): Promise<void> {
  const stored = await kv.getJson(at(list));
  // Another may have been added since.
  const copy = waiting.has(list) ? waiting.get(list)!.copy : stored;
  if (Array.isArray(copy) && !copy.some(({ id }) => id === row.id))
    writeCache(list, [row, ...copy], copy.length + 1);
}

/** Keeps a copy after a quiet moment, or a few seconds; rows that the backend doesn't hold yet are left out. */
export function writeCache(list: string, value: unknown, limit = 150): void {
  const before = waiting.get(list);
  clearTimeout(before?.timer);
  const since = before?.since ?? Date.now();
  const copy = Array.isArray(value) ? value.filter(isStored).slice(0, limit) : (value ?? {});
  const timer = setTimeout(
    () => {
      waiting.delete(list);
      kv.setJson(at(list), copy);
    },
    Math.min(QUIET, Math.max(0, since + LATEST - Date.now())),
  );
  waiting.set(list, { timer, since, copy });
}
