import { disk, type Place, readAddress, removeAddress } from '#/platform/disk';
import { pause, within } from '#/platform/waiting';

export type { Place } from '#/platform/disk';

interface DownloadOptions {
  place?: Place;
  headers?: Record<string, string>;
  /** Share from 0 to 1; silent while the length is unknown. */
  onProgress?: (share: number) => void;
  /** Looks at the content before it counts: a log-in page of a public network answers "OK" too. */
  check?: (bytes: Uint8Array) => boolean;
}

/** Only letters, digits, "-" and "_" may name a file; anything else from outside gives null. */
export function safeName(text: string): string | null {
  return /^[A-Za-z0-9_-]{1,120}$/.test(text) ? text : null;
}

const sound = (path: string): boolean =>
  path !== '' && !/[\\:%?#]/.test(path) && path.split('/').every((part) => !/^\.*$/.test(part));

function wanted(path: string): string {
  if (!sound(path)) throw new Error(`Not a file name: ${path}`);
  return path;
}

function stored(path: string, place: Place): number {
  try {
    return sound(path) ? disk.size(place, path) : -1;
  } catch {
    return -1;
  }
}

/** Files of the app in the lasting "document" folder (the default) or the "cache" folder. */
export const files = {
  /** In a browser nothing is found before this has ended once. */
  ready: (): Promise<void> => disk.ready(),

  exists: (path: string, place: Place = 'document'): boolean => stored(path, place) >= 0,

  /** Bytes; 0 when there is no such file. */
  size: (path: string, place: Place = 'document'): number => Math.max(0, stored(path, place)),

  /** In a browser: only what this run has read or written. */
  readTextSync(path: string, place: Place = 'document'): string | null {
    try {
      return files.exists(path, place) ? disk.textNow(place, path) : null;
    } catch {
      return null;
    }
  },

  async readText(path: string, place: Place = 'document'): Promise<string | null> {
    try {
      return files.exists(path, place) ? await disk.text(place, path) : null;
    } catch {
      return null;
    }
  },

  async readBytes(path: string, place: Place = 'document'): Promise<Uint8Array | null> {
    try {
      return files.exists(path, place) ? await disk.bytes(place, path) : null;
    } catch {
      return null;
    }
  },

  /** The old content stays until the new one is whole; rejects when it could not be written. */
  writeText: async (path: string, text: string, place: Place = 'document'): Promise<void> =>
    disk.write(place, wanted(path), text),
  writeBytes: async (path: string, bytes: Uint8Array, place: Place = 'document'): Promise<void> =>
    disk.write(place, wanted(path), bytes),
  /** Copies a recorded, resized or stored file here, however large; rejects when that can't be done. */
  copy: async (uri: string, path: string, place: Place = 'document'): Promise<void> =>
    disk.copy(uri, place, wanted(path)),

  async remove(path: string, place: Place = 'document'): Promise<void> {
    try {
      if (sound(path)) await disk.remove(place, path);
    } catch {
      // A file that can't be removed now is in nobody's way.
    }
  },

  /** Names of the files directly in the folder. */
  async list(folder: string, place: Place = 'document'): Promise<string[]> {
    try {
      return folder === '' || sound(folder) ? await disk.list(place, folder) : [];
    } catch {
      return [];
    }
  },

  /** Empties the cache folder; false when it can't be looked into. */
  clearCache: (): Promise<boolean> =>
    disk.clear('cache').then(
      () => true,
      () => false,
    ),

  /** What pictures, players and uploads take. In a browser it holds for this run only. */
  async address(path: string, place: Place = 'document'): Promise<string | null> {
    try {
      return files.exists(path, place) ? await disk.address(place, path) : null;
    } catch {
      return null;
    }
  },

  /** True only when a successful, whole and non-empty answer passed the check and now stands at the path. */
  async download(url: string, path: string, options: DownloadOptions = {}): Promise<boolean> {
    if (!sound(path)) return false;
    try {
      return await disk.fetch(url, options.place ?? 'document', path, {
        headers: options.headers,
        onProgress: options.onProgress,
        accept: async (size, bytes) => size > 0 && (!options.check || options.check(await bytes())),
      });
    } catch {
      return false;
    }
  },
};

/** Bytes of any local address (file:, content:, blob:, data:); rejects when it can't be read. */
export const readPicked = (uri: string): Promise<Uint8Array> => readAddress(uri);

/** Frees a recorded, resized or picked copy that nobody needs any more. */
export function removePicked(uri: string): void {
  try {
    removeAddress(uri);
  } catch {
    // What can't be removed now goes with the cache.
  }
}

type Check = (value: unknown) => boolean;

function parsed(text: string | null, check?: Check): unknown {
  if (text === null) return null;
  try {
    const value: unknown = JSON.parse(text);
    return !check || check(value) ? value : null;
  } catch {
    return null;
  }
}

/** How long a file may keep those behind it waiting. */
const PATIENCE = 60_000;

/**
 * A JSON file of a public bucket, fetched once and then kept under the path. Null when the bucket has no
 * such file; rejects when it could not be had, or was not what `check` wants. One of `low` priority, for which nobody
 * waits, comes after the pictures in sight.
 */
export async function bucketFile(
  url: string,
  path: string,
  check?: Check,
  priority?: 'low',
): Promise<unknown> {
  const kept = parsed(await files.readText(path), check);
  if (kept !== null) return kept;
  const text = await within(PATIENCE, async (signal) => {
    const response = await fetch(url, { signal, priority });
    if (response.status === 404 || response.status === 400) return null;
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    return response.text();
  });
  if (text === null) return null;
  const value = parsed(text, check);
  if (value === null) throw new Error('The file that arrived can not be read');
  await files.writeText(path, text).catch(() => {});
  return value;
}

export interface BucketJob {
  url: string;
  path: string;
  check?: Check;
  /** A file that the bucket doesn't hold is no failure. */
  mayBeAbsent?: boolean;
  /** Nothing about this file is a failure. */
  optional?: boolean;
}

const BREATH = 100;
/** So many files in a row that can't be had mean a dead network or a bucket not yet filled: the rest would only cost power. */
const MOST_MISSED = 6;
/** Fetches what is not there yet, as long as it can be had; true when every job ended without a failure. */
export async function downloadAll(
  jobs: BucketJob[],
  options: {
    workers?: number;
    /** Further attempts after the first. */
    retries?: number;
    /** Pause after a failed attempt, times the number of the attempt. */
    pauseMs?: number;
    onProgress?: (done: number, total: number) => void;
    /** False stops the run, which then counts as failed. */
    alive?: () => boolean;
  } = {},
): Promise<boolean> {
  const { workers = 3, retries = 0, pauseMs = 1500, onProgress, alive = () => true } = options;
  let next = 0;
  let failed = 0;
  let missed = 0;
  const goesOn = () => alive() && missed < MOST_MISSED;

  async function got(job: BucketJob): Promise<boolean> {
    for (let attempt = 1; goesOn(); attempt += 1) {
      try {
        const value = await bucketFile(job.url, job.path, job.check, 'low');
        missed = value === null ? missed + 1 : 0;
        if (value === null) return job.mayBeAbsent === true;
        return files.size(job.path) > 0;
      } catch {
        if (attempt > retries) {
          missed += 1;
          return false;
        }
        await pause(pauseMs * attempt);
      }
    }
    return false;
  }

  async function work(): Promise<void> {
    while (next < jobs.length && goesOn()) {
      const job = jobs[next] as BucketJob;
      next += 1;
      // Files are only ever kept whole and checked, so the size is enough to know one.
      if (files.size(job.path) <= 2) {
        if (!(await got(job)) && !job.optional) failed += 1;
        // A thousand files in a row would keep the script thread from the member's taps.
        await pause(BREATH);
      }
      onProgress?.(next, jobs.length);
    }
  }

  await Promise.all(Array.from({ length: workers }, work));
  return failed === 0 && next >= jobs.length;
}
