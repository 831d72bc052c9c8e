import { Spoken } from '#/platform/errors';
import type { Position, TaskOptions, WatchOptions } from '#/platform/location.types';

export type { Position, TaskOptions, WatchOptions } from '#/platform/location.types';

export const hasLocation = (): boolean => Boolean(globalThis.navigator?.geolocation);

const positionOf = ({ coords }: GeolocationPosition): Position => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
});

function find(options: PositionOptions): Promise<Position> {
  return new Promise((resolve, reject) => {
    if (!hasLocation()) reject(new Spoken('Location is not available in this browser.'));
    else {
      navigator.geolocation.getCurrentPosition(
        (found) => resolve(positionOf(found)),
        ({ message }) => reject(new Error(message)),
        options,
      );
    }
  });
}

export async function locationKnown(background = false): Promise<boolean> {
  if (!hasLocation() || background) return false;
  const known = await navigator.permissions?.query({ name: 'geolocation' }).catch(() => null);
  return known?.state === 'granted';
}

/** Browsers ask with the first look. */
export async function locationPermission(background = false): Promise<boolean> {
  if (!hasLocation() || background) return false;
  if (await locationKnown()) return true;
  return find({ maximumAge: Number.POSITIVE_INFINITY }).then(
    () => true,
    // The search may fail although the member has allowed it.
    () => locationKnown(),
  );
}

export const current = ({ exact = true } = {}): Promise<Position> => find({ enableHighAccuracy: exact });

/** A browser gives an old position only where it needn't ask, and at once. */
export const last = async (maxAgeMs = 60_000): Promise<Position | null> =>
  (await locationKnown()) ? find({ maximumAge: maxAgeMs, timeout: 0 }).catch(() => null) : null;

export function watch(fn: (position: Position) => void, options: WatchOptions = {}): () => void {
  if (!hasLocation()) return () => {};
  let told = 0;
  let newest: Position;
  let timer: ReturnType<typeof setTimeout> | undefined;
  const tell = () => {
    timer = undefined;
    told = Date.now();
    fn(newest);
  };
  const id = navigator.geolocation.watchPosition(
    (found) => {
      newest = positionOf(found);
      // A position that comes too early is told later, not dropped: the member may stay there.
      timer ??= setTimeout(tell, Math.max(0, told + (options.everyMs ?? 0) - Date.now()));
    },
    () => {},
    { enableHighAccuracy: options.exact ?? false },
  );
  return () => {
    clearTimeout(timer);
    navigator.geolocation.clearWatch(id);
  };
}

// A page that is closed reads nothing.
export function defineLocationTask(_name: string, _run: (position: Position) => Promise<unknown>): void {}
export const startLocationTask = async (_name: string, _options: TaskOptions): Promise<boolean> => false;
export const stopLocationTask = async (_name: string): Promise<void> => {};
