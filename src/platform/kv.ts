import AsyncStorage from '@react-native-async-storage/async-storage';

/**
 * Android stores a row of more than 2 MB, but can't read it any more, nor others that are asked for with it. So a longer
 * text lies in parts, and its own row holds their names.
 */
const LONGEST = 500_000;
const PART = '\u001fpart';
const NAMES = '\u001fnames';

/** The parts of the long texts that this run has met, by the names of their rows. */
const parts = new Map<string, string[]>();
let count = 0;

function cut(text: string): string[] {
  const pieces: string[] = [];
  for (let from = 0; from < text.length; ) {
    const end = from + LONGEST;
    // A sign of two letters must not be parted.
    const to = /[\ud800-\udbff]/.test(text.charAt(end - 1)) ? end - 1 : end;
    pieces.push(text.slice(from, to));
    from = to;
  }
  return pieces;
}

async function whole(key: string, row: string | null): Promise<string | null> {
  if (!row?.startsWith(NAMES)) return row;
  const names: string[] = JSON.parse(row.slice(NAMES.length));
  parts.set(key, names);
  const found = new Map(await AsyncStorage.multiGet(names));
  const pieces = names.map((name) => found.get(name) ?? null);
  if (pieces.includes(null)) throw new Error('The text was changed while it was read');
  return pieces.join('');
}

/** Ends when the row is written and no part of the text before it is left. */
async function change(key: string, names: string[], write: () => Promise<void>): Promise<void> {
  const before = parts.get(key) ?? [];
  if (names.length > 0) parts.set(key, names);
  else parts.delete(key);
  await write();
  if (before.length > 0) await AsyncStorage.multiRemove(before);
}

/** Texts under names, kept on the phone. Every call may reject: "absent" is null, "unreadable" is not. */
export const store = {
  /** Whether others may change what lies here: the windows of a browser share it, a phone's app has it alone. */
  isShared: false as boolean,
  get: async (key: string): Promise<string | null> => whole(key, await AsyncStorage.getItem(key)),
  set(key: string, text: string): Promise<void> {
    if (text.length <= LONGEST) return change(key, [], () => AsyncStorage.setItem(key, text));
    const rows = cut(text).map((piece): [string, string] => [`${PART} ${Date.now()} ${++count}`, piece]);
    const names = rows.map(([name]) => name);
    // All at once, or none of them.
    return change(key, names, () => AsyncStorage.multiSet([...rows, [key, NAMES + JSON.stringify(names)]]));
  },
  remove: (key: string): Promise<void> => change(key, [], () => AsyncStorage.removeItem(key)),
  many: async (keys: string[]): Promise<Record<string, string | null>> => {
    const found = await AsyncStorage.multiGet(keys);
    return Object.fromEntries(
      await Promise.all(found.map(async ([key, row]) => [key, await whole(key, row)] as const)),
    );
  },
  /** Every key that begins so, with its text: one question for many small rows. */
  under: async (prefix: string): Promise<[string, string][]> => {
    const found = await store.many((await store.keys()).filter((key) => key.startsWith(prefix)));
    return Object.entries(found).flatMap(([key, text]) => (text === null ? [] : [[key, text]]));
  },
  keys: async (): Promise<string[]> =>
    (await AsyncStorage.getAllKeys()).filter((key) => !key.startsWith(PART)),
};
