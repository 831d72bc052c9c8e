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

/** Loaded by the first screen that shows it, for all of them; kept until the app ends or somebody tries again. */
function holder<Value>(empty: Value, load: () => Promise<Value>) {
  const held = createStore<Held<Value>>({ status: 'loading', value: empty });
  let running = false;
  const retry = () => {
    if (running) return;
    running = true;
    // What is known stays to be seen meanwhile, and after a failure.
    held.set(({ value }) => ({ status: 'loading', value }));
    load()
      .then(
        (value) => held.set({ status: 'ready', value }),
        () => held.set(({ value }) => ({ status: 'error', value })),
      )
      .finally(() => {
        running = false;
      });
  };
  return { held, retry };
}

function useHeld<Value>({ held, retry }: ReturnType<typeof holder<Value>>) {
  const { status, value } = held.use();
  const active = useIsActive();
  // Whoever started without a network sees the videos when they come back with one.
  useEffect(() => {
    if (!active) return;
    const look = () => {
      if (held.get().status !== 'ready') retry();
    };
    look();
    return onForeground(look);
  }, [held, active]);
  return { status, value, retry };
}

const catalogue = holder<VideoCatalogue>({ categories: [], all: [], latest: null }, loadAll);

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
