import { useEffect } from 'react';
import { useIsActive } from '#/core/navigation';
import { createStore } from '#/core/store';
import { onForeground } from '#/platform/appState';
import { loadAll, loadPlaylist, type VideoCatalogue } from '#/teaching/catalogue/load';
import type { CatalogueVideo } from '#/teaching/catalogue/video';

interface Held<Value> {
  status: 'loading' | 'ready' | 'error';
  value: Value;
}

/** Phones keep an app for days, and what is live on Sunday is younger than that. */
const HOUR = 3_600_000;
const MINUTE = 60_000;

/** Loaded by the first screen that shows it, for all of them, and again for who comes back once its time is over. */
function holder<Value>(empty: Value, load: () => Promise<Value>, lasts = (_: Value) => HOUR) {
  const held = createStore<Held<Value>>({ status: 'loading', value: empty });
  let running = false;
  let due = 0;
  /** What is known stays to be seen meanwhile, and after a failure. */
  const put = (status: Held<Value>['status']) =>
    held.set((now) => (now.status === 'ready' ? now : { ...now, status }));
  const retry = () => {
    if (running) return;
    running = true;
    put('loading');
    load()
      .then(
        (value) => {
          due = Date.now() + lasts(value);
          held.set({ status: 'ready', value });
        },
        () => put('error'),
      )
      .finally(() => {
        running = false;
      });
  };
  const look = () => {
    if (held.get().status !== 'ready' || Date.now() > due) retry();
  };
  return { held, retry, look };
}

function useHeld<Value>({ held, retry, look }: ReturnType<typeof holder<Value>>) {
  const { status, value } = held.use();
  const active = useIsActive();
  // Whoever started without a network sees the videos when they come back with one.
  useEffect(() => {
    if (!active) return;
    look();
    return onForeground(look);
  }, [held, active]);
  return { status, value, retry };
}

const catalogue = holder<VideoCatalogue>(
  { categories: [], all: [], latest: null, whole: false },
  loadAll,
  ({ whole }) => (whole ? HOUR : MINUTE),
);

/** The church's videos by category, for a screen. */
export function useVideos() {
  const { value, ...rest } = useHeld(catalogue);
  return { ...value, ...rest };
}

const playlists = new Map<string, ReturnType<typeof holder<CatalogueVideo[]>>>();

/** The videos of one playlist. */
export function usePlaylist(list: string) {
  const known = playlists.get(list) ?? holder<CatalogueVideo[]>([], () => loadPlaylist(list));
  playlists.set(list, known);
  const { value: items, ...rest } = useHeld(known);
  return { items, ...rest };
}
