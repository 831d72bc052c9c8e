import { store } from '#/platform/kv';

/** Null also for what is no JSON. */
export const parse = (text: string | null): unknown => {
  if (!text) return null;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
};

/**
 * Values that may be lost: reads that fail answer null, failed writes are ignored.
 * A record that is changed and written back as a whole goes through `readJson` and `writeJson` instead.
 */
export const kv = {
  getText: (key: string): Promise<string | null> => store.get(key).catch(() => null),
  getJson: async <Value = unknown>(key: string): Promise<Value | null> =>
    parse(await kv.getText(key)) as Value | null,
  setText: (key: string, text: string): Promise<void> => store.set(key, text).catch(() => {}),
  setJson: (key: string, value: unknown): Promise<void> => kv.setText(key, JSON.stringify(value)),
  remove: (key: string): Promise<void> => store.remove(key).catch(() => {}),
  /** Every name in use; rejects when they can't be listed. */
  names: (): Promise<string[]> => store.keys(),
  many: (keys: string[]): Promise<Record<string, string | null>> => store.many(keys).catch(() => ({})),
};

export type Read<Value> = { state: 'absent' } | { state: 'unreadable' } | { state: 'read'; value: Value };

/**
 * Tells "nothing stored" from "could not be read", so that nobody writes back over what is only unreadable.
 * A value of another form, as a newer app may leave it, is unreadable, too. Text that is no JSON never will be read: it
 * counts as absent, unless `check` makes something of its null.
 */
export async function readJson<Value>(
  key: string,
  check: (value: unknown) => Value | null,
): Promise<Read<Value>> {
  let text: string | null;
  try {
    text = await store.get(key);
  } catch {
    return { state: 'unreadable' };
  }
  if (text === null || text === '') return { state: 'absent' };
  const parsed = parse(text);
  const value = check(parsed);
  if (value !== null) return { state: 'read', value };
  return { state: parsed === null ? 'absent' : 'unreadable' };
}

/** True when the value is stored. */
export const writeJson = (key: string, value: unknown): Promise<boolean> =>
  store.set(key, JSON.stringify(value)).then(
    () => true,
    () => false,
  );
