import AsyncStorage from '@react-native-async-storage/async-storage';

/**
 * Android stores a row of more than 2 MB, but can't read it any more, nor others that are asked for with it. So a longer
 * text lies in parts, and its own row holds their names.
 */
const LONGEST = 500_000;
const PART = '\u001fpart';
const NAMES = '\u001fnames';

let count = 0;
const nameOfPart = (key: string) => `${PART} ${Date.now()} ${++count} ${key}`;

/** The names of all parts that lie here, under the names of their rows: also what a run that was ended left behind. */
let listing: Promise<Map<string, string[]>> | undefined;
async function list(): Promise<Map<string, string[]>> {
  const parts = new Map<string, string[]>();
  for (const name of await AsyncStorage.getAllKeys()) {
    if (!name.startsWith(PART)) continue;
    const key = name.split(' ').slice(3).join(' ');
    parts.set(key, [...(parts.get(key) ?? []), name]);
  }
  return parts;
}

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
  const found = new Map(await AsyncStorage.multiGet(names));
  const pieces = names.map((name) => found.get(name) ?? null);
  if (!pieces.includes(null)) return pieces.join('');
  const now = await AsyncStorage.getItem(key);
  if (now === row) throw new Error('A part of the text is missing');
  return whole(key, now);
}

/** Ends when the row is written and no part of the text before it is left. */
async function change(key: string, names: string[], write: () => Promise<void>): Promise<void> {
  listing ??= list();
  const parts = await listing.catch((error) => {
    listing = undefined;
    throw error;
  });
  const before = parts.get(key) ?? [];
  parts.set(key, [...before, ...names]);
  await write();
  if (before.length === 0) return;
  await AsyncStorage.multiRemove(before);
  parts.set(
    key,
    parts.get(key)!.filter((name) => !before.includes(name)),
  );
}

/** Texts under names, kept on the phone. Every call may reject: "absent" is null, "unreadable" is not. */
export const store = {
  /** Whether others may change what lies here: the windows of a browser share it, a phone's app has it alone. */
  isShared: false as boolean,
  /** Whether what was written outlives the run: a browser may refuse its database. */
  lasts: (): boolean => true,
  get: async (key: string): Promise<string | null> => whole(key, await AsyncStorage.getItem(key)),
  set(key: string, text: string): Promise<void> {
    if (text.length <= LONGEST) return change(key, [], () => AsyncStorage.setItem(key, text));
    const rows = cut(text).map((piece): [string, string] => [nameOfPart(key), piece]);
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
