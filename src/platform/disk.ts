import { Directory, File, Paths } from 'expo-file-system';

export type Place = 'document' | 'cache';

const root = (place: Place) => (place === 'cache' ? Paths.cache : Paths.document);
const at = (place: Place, path: string) => new File(root(place), path);

const DAY_MS = 86_400_000;
const UNFINISHED = 'unfinished';
/** Copies of what was picked, taken, made smaller and recorded, films among them. */
const COPIES = ['ImagePicker', 'DocumentPicker', 'ImageManipulator', 'Audio'];
let count = 0;

/** Clears away what earlier runs have left in the cache: the phone itself waits until it has no room for anything. */
function tidy(): void {
  const folders = [UNFINISHED, ...COPIES].map((name) => new Directory(Paths.cache, name));
  const left = folders.flatMap((folder) => (folder.exists ? folder.list() : []));
  const packages = Paths.cache.list().filter(({ name }) => name.endsWith('.apk'));
  for (const one of [...left, ...packages]) {
    if (one instanceof File && Date.now() - one.modificationTime! > DAY_MS) one.delete();
  }
}

/** A new file in the cache folder for what is still being written; it counts only once it is moved. */
function unfinished(): File {
  const folder = new Directory(Paths.cache, UNFINISHED);
  folder.create({ intermediates: true, idempotent: true });
  if (count === 0) {
    try {
      tidy();
    } catch {
      // The next run tries again.
    }
  }
  count += 1;
  return new File(folder, `${Date.now()}-${count}`);
}

async function finish(part: File, place: Place, path: string): Promise<void> {
  const target = at(place, path);
  target.parentDirectory.create({ intermediates: true, idempotent: true });
  // A moved File object goes on to name the finished file, and `drop(part)` would delete that.
  await new File(part.uri).move(target, { overwrite: true });
}

function drop(part: File): void {
  if (part.exists) part.delete();
}

/** Whole files under checked relative paths. `files` is what the app uses; this is the phone's half of it. */
export const disk = {
  ready: async (): Promise<void> => {},

  /** Bytes of the file, or -1 when there is none. */
  size(place: Place, path: string): number {
    const file = at(place, path);
    return file.exists ? file.size : -1;
  },

  textNow: (place: Place, path: string): string | null => at(place, path).textSync(),
  text: (place: Place, path: string): Promise<string> => at(place, path).text(),
  bytes: (place: Place, path: string): Promise<Uint8Array> => at(place, path).bytes(),

  async write(place: Place, path: string, content: string | Uint8Array): Promise<void> {
    const part = unfinished();
    try {
      part.write(content);
      await finish(part, place, path);
    } finally {
      drop(part);
    }
  },

  /** The phone copies the file itself: an hour of sound would fill the scripts' memory. */
  async copy(uri: string, place: Place, path: string): Promise<void> {
    const part = unfinished();
    try {
      await new File(uri).copy(part);
      await finish(part, place, path);
    } finally {
      drop(part);
    }
  },

  async remove(place: Place, path: string): Promise<void> {
    const file = at(place, path);
    if (file.exists) file.delete();
  },

  async list(place: Place, folder: string): Promise<string[]> {
    const directory = folder ? new Directory(root(place), folder) : root(place);
    if (!directory.exists) return [];
    return directory
      .list()
      .filter((entry) => entry instanceof File)
      .map((entry) => entry.name);
  },

  /** Removes all that can be removed; rejects when the folder can't be listed. */
  async clear(place: Place): Promise<void> {
    for (const entry of root(place).list()) {
      try {
        entry.delete();
      } catch {
        // A file in use can't be deleted now; it stays in the cache.
      }
    }
  },

  address: async (place: Place, path: string): Promise<string> => at(place, path).uri,

  /** Fetches into the place; the file appears only when `accept` agrees with what arrived. */
  async fetch(
    url: string,
    place: Place,
    path: string,
    options: {
      headers?: Record<string, string>;
      onProgress?: (share: number) => void;
      accept: (size: number, bytes: () => Promise<Uint8Array>) => Promise<boolean>;
    },
  ): Promise<boolean> {
    const part = unfinished();
    try {
      // Rejects on any status but a successful one, and when the body breaks off.
      await File.createDownloadTask(url, part, {
        headers: options.headers,
        onProgress: ({ bytesWritten, totalBytes }) => {
          if (totalBytes > 0) options.onProgress?.(Math.min(1, bytesWritten / totalBytes));
        },
      }).downloadAsync();
      if (!(await options.accept(part.exists ? part.size : 0, () => part.bytes()))) return false;
      await finish(part, place, path);
      return true;
    } finally {
      drop(part);
    }
  },
};

/** An address under which another app may read the file. */
export const contentAddress = (uri: string): string => new File(uri).contentUri;

/** The text of a file that came with the app. */
export const readTextAt = async (uri: string): Promise<string> =>
  uri.startsWith('file:') ? new File(uri).text() : (await fetch(uri)).text();

/** The bytes behind any address that a picker, a recorder or a player knows. */
export async function readAddress(uri: string): Promise<Uint8Array> {
  if (/^(file|content):/.test(uri)) return new File(uri).bytes();
  const response = await fetch(uri);
  return new Uint8Array(await response.arrayBuffer());
}

export function removeAddress(uri: string): void {
  if (uri.startsWith('file:')) drop(new File(uri));
}
