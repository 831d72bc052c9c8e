import { openTable } from '#/platform/idb';

const texts = openTable<string>('halvo-texts');

export const store = {
  isShared: true,
  lasts: texts.lasts,
  get: async (key: string): Promise<string | null> => (await texts.get(key)) ?? null,
  set: (key: string, text: string): Promise<void> => texts.change([[key, text]]),
  remove: (key: string): Promise<void> => texts.change([], [key]),
  many: async (keys: string[]): Promise<Record<string, string | null>> => {
    const found = await texts.many(keys);
    return Object.fromEntries(keys.map((key, at) => [key, found[at] ?? null]));
  },
  under: (prefix: string): Promise<[string, string][]> => texts.entries(prefix),
  keys: (): Promise<string[]> => texts.keys(),
};
