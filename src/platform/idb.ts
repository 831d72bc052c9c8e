// The browser's database as plain key-value tables. Where there is none (private windows, tests), the
// table lives in memory for the run.
export interface Table<T> {
  get(key: string): Promise<T | undefined>;
  many(keys: string[]): Promise<(T | undefined)[]>;
  keys(): Promise<string[]>;
  /** All of them, or those whose key begins alike. */
  entries(prefix?: string): Promise<[string, T][]>;
  /** Writes and removals of one call happen together or not at all. */
  change(put: [string, T][], remove?: string[]): Promise<void>;
  /** Whether what was written outlives the run. */
  lasts(): boolean;
}

function asked<T>(request: IDBRequest<T>): Promise<T> {
  return new Promise((resolve, reject) => {
    request.onsuccess = () => resolve(request.result);
    request.onerror = () => reject(request.error);
  });
}

let source = globalThis.indexedDB as IDBFactory | undefined;
let frame: HTMLIFrameElement | undefined;

/** Safari can lose its databases while a phone sleeps, and gives them back to new pages only: a frame is one. */
function renew(): void {
  frame?.remove();
  frame = document.createElement('iframe');
  frame.hidden = true;
  document.body.append(frame);
  source = (frame.contentWindow as typeof globalThis | null)?.indexedDB;
}

function open(name: string, renewed = false): Promise<IDBDatabase | null> {
  const from = source;
  if (!from) return Promise.resolve(null);
  return new Promise((resolve) => {
    try {
      const request = from.open(name, 1);
      request.onupgradeneeded = () => request.result.createObjectStore('rows');
      request.onsuccess = () => resolve(request.result);
      request.onerror = () => {
        if (renewed || !/server lost/i.test(request.error?.message ?? '')) return resolve(null);
        // Another table may have been quicker.
        if (source === from) renew();
        resolve(open(name, true));
      };
    } catch {
      resolve(null);
    }
  });
}

export function openTable<T>(name: string): Table<T> {
  const memory = new Map<string, T>();
  let database: Promise<IDBDatabase | null> | null = null;
  let exists = false;

  async function use<R>(
    mode: IDBTransactionMode,
    work: (rows: IDBObjectStore) => Promise<R>,
    without: () => R,
  ): Promise<R> {
    database ??= open(name);
    const db = await database;
    if (!db && exists) {
      // It holds what was stored before: memory in its place would make that seem absent.
      database = null;
      throw new Error('The browser could not open its database');
    }
    if (!db) return without();
    exists = true;
    // Browsers may close it when they clear space; the next call opens it again.
    db.onclose = () => {
      database = null;
    };
    const transaction = db.transaction('rows', mode);
    const ended = new Promise<void>((resolve, reject) => {
      const end = ({ type }: Event) => {
        db.removeEventListener('close', end);
        if (type === 'complete') resolve();
        else reject(transaction.error ?? new Error('The browser could not store this'));
      };
      transaction.oncomplete = end;
      transaction.onabort = end;
      // On a full disk the browser closes the database, and never answers what was begun in that moment.
      db.addEventListener('close', end);
    });
    const worked = work(transaction.objectStore('rows'));
    // At once: a page that is being left hears no more answers. What waits for them is undone, and in Safari it keeps
    // the next page waiting, too.
    transaction.commit?.();
    const [result] = await Promise.all([worked, ended]);
    return result;
  }

  return {
    lasts: () => exists,
    get: (key) =>
      use(
        'readonly',
        (rows) => asked<T | undefined>(rows.get(key)),
        () => memory.get(key),
      ),
    many: (keys) =>
      use(
        'readonly',
        (rows) => Promise.all(keys.map((key) => asked<T | undefined>(rows.get(key)))),
        () => keys.map((key) => memory.get(key)),
      ),
    keys: () =>
      use(
        'readonly',
        (rows) => asked(rows.getAllKeys()) as Promise<string[]>,
        () => [...memory.keys()],
      ),
    entries: (prefix = '') =>
      use(
        'readonly',
        async (rows) => {
          const range = prefix ? IDBKeyRange.bound(prefix, `${prefix}\uffff`) : null;
          const [keys, values] = await Promise.all([
            asked(rows.getAllKeys(range)),
            asked<T[]>(rows.getAll(range)),
          ]);
          return keys.map((key, at): [string, T] => [String(key), values[at] as T]);
        },
        () => [...memory].filter(([key]) => key.startsWith(prefix)),
      ),
    change: (put, remove = []) =>
      use(
        'readwrite',
        async (rows) => {
          for (const [key, value] of put) rows.put(value, key);
          for (const key of remove) rows.delete(key);
        },
        () => {
          for (const [key, value] of put) memory.set(key, value);
          for (const key of remove) memory.delete(key);
        },
      ),
  };
}
