import type { LocationObject } from 'expo-location';
import { hasNative, lazy } from '#/platform/device';
import { Spoken } from '#/platform/errors';
import type { Position, TaskOptions, WatchOptions } from '#/platform/location.types';

export type { Position, TaskOptions, WatchOptions } from '#/platform/location.types';

const location = lazy('ExpoLocation', () => require('expo-location') as typeof import('expo-location'));
const tasks = lazy(
  'ExpoTaskManager',
  () => require('expo-task-manager') as typeof import('expo-task-manager'),
);

export const hasLocation = (): boolean => hasNative('ExpoLocation');

const positionOf = ({ coords }: LocationObject): Position => ({
  latitude: coords.latitude,
  longitude: coords.longitude,
  accuracy: coords.accuracy,
});

const settings = (loaded: typeof import('expo-location'), options: WatchOptions) => ({
  accuracy: options.exact ? loaded.Accuracy.High : loaded.Accuracy.Balanced,
  timeInterval: options.everyMs,
  distanceInterval: options.everyMetres,
});

/** Whether the app may know where the phone is; never asks. */
export async function locationKnown(background = false): Promise<boolean> {
  try {
    const loaded = location();
    const answer = background
      ? loaded?.getBackgroundPermissionsAsync()
      : loaded?.getForegroundPermissionsAsync();
    return (await answer)?.granted ?? false;
  } catch {
    return false;
  }
}

/** The same, and asks the member when that is still open. */
export async function locationPermission(background = false): Promise<boolean> {
  if (await locationKnown(background)) return true;
  try {
    const loaded = location();
    const answer = background
      ? loaded?.requestBackgroundPermissionsAsync()
      : loaded?.requestForegroundPermissionsAsync();
    return (await answer)?.granted ?? false;
  } catch {
    return false;
  }
}

/** Where the phone is now; rejects when that can't be found. */
export async function current({ exact = true } = {}): Promise<Position> {
  const loaded = location();
  if (!loaded) throw new Spoken('Location is not available on this phone.');
  return positionOf(await loaded.getCurrentPositionAsync(settings(loaded, { exact })));
}

/** Where it was last, if that is recent enough. */
export async function last(maxAgeMs = 60_000): Promise<Position | null> {
  try {
    const found = await location()?.getLastKnownPositionAsync({ maxAge: maxAgeMs });
    return found ? positionOf(found) : null;
  } catch {
    return null;
  }
}

/** Follows the phone while the app is open. */
export function watch(fn: (position: Position) => void, options: WatchOptions = {}): () => void {
  const loaded = location();
  const watching = loaded
    ?.watchPositionAsync(settings(loaded, options), (found) => fn(positionOf(found)))
    .catch(() => null);
  return () => {
    watching?.then((one) => one?.remove());
  };
}

/**
 * Says what happens with positions that arrive in the background. Must run whenever the scripts start: the phone
 * also starts them alone, only to deliver positions.
 */
export function defineLocationTask(name: string, run: (position: Position) => Promise<unknown>): void {
  const manager = tasks();
  if (!manager || !hasLocation() || manager.isTaskDefined(name)) return;
  manager.defineTask<{ locations?: LocationObject[] }>(name, async ({ data, error }) => {
    const newest = data?.locations?.at(-1);
    if (error || !newest) return;
    try {
      await run(positionOf(newest));
    } catch {
      // A lost position doesn't matter: the next one comes soon.
    }
  });
}

/** False when the phone refuses; `watch` then serves while the app is open. */
export async function startLocationTask(name: string, options: TaskOptions): Promise<boolean> {
  const loaded = location();
  if (!loaded || !tasks()) return false;
  const { title, body, color } = options.notice;
  try {
    await loaded.startLocationUpdatesAsync(name, {
      ...settings(loaded, options),
      pausesUpdatesAutomatically: false,
      showsBackgroundLocationIndicator: true,
      foregroundService: {
        notificationTitle: title,
        notificationBody: body,
        notificationColor: color,
        killServiceOnDestroy: false,
      },
    });
    return true;
  } catch {
    return false;
  }
}

const taskRunning = async (name: string): Promise<boolean> =>
  (await location()
    ?.hasStartedLocationUpdatesAsync(name)
    .catch(() => false)) ?? false;

export async function stopLocationTask(name: string): Promise<void> {
  if (!(await taskRunning(name))) return;
  await location()
    ?.stopLocationUpdatesAsync(name)
    .catch(() => {});
}
