import { useEffect } from 'react';
import { KEYS } from '#/core/keys';
import { createStore } from '#/core/store';
import { store } from '#/platform/kv';

/** Each star's key with the moment when it was earned. */
export type Stars = Readonly<Record<string, number>>;

interface Place {
  /** Rejects when the phone can't read. */
  read(): Promise<string | null>;
  write(text: string): Promise<void>;
}

function parsed(text: string | null): Stars {
  try {
    const value = JSON.parse(text ?? '');
    return value && typeof value === 'object' && !Array.isArray(value) ? value : {};
  } catch {
    return {};
  }
}

/**
 * The stars of a child. What is stored is read again before each write and the two are laid together: neither a slow
 * nor a failed read can lose a star.
 */
export function starStore({ read, write }: Place) {
  const earned = createStore<Stars>({});

  async function merge() {
    const stored = parsed(await read());
    const known = Object.keys(stored).length;
    if (known) earned.set((now) => ({ ...stored, ...now }));
    const all = earned.get();
    if (Object.keys(all).length > known) await write(JSON.stringify(all));
  }

  let turn = Promise.resolve();
  const sync = (): Promise<void> => {
    turn = turn.then(merge).catch(() => {
      // Stars that could not be stored are stored with the next one, or at the next visit.
    });
    return turn;
  };

  return {
    earned,
    sync,
    /** True when the star is new. */
    earn(key: string): boolean {
      if (earned.get()[key]) return false;
      earned.set((now) => ({ ...now, [key]: Date.now() }));
      sync();
      return true;
    },
  };
}

const { earned, earn, sync } = starStore({
  read: () => store.get(KEYS.kidsStars),
  write: (text) => store.set(KEYS.kidsStars, text),
});

export { earn };

/** Brings the phone and what is in memory together. */
export const useStarsKept = (): void => useEffect(() => void sync(), []);

export const useStars = () => {
  const now = earned.use();
  return { earned: now, stars: Object.keys(now).length };
};

/** Ends the keys of what can be earned once a day. */
export const todayKey = (): string => new Date().toDateString();
