import {
  current,
  hasLocation,
  last,
  locationKnown,
  locationPermission,
  type Position,
} from '#/platform/location';

export type { Position } from '#/platform/location';

const FRESH_WITHIN = 12_000;

/** This phone can tell where it is. */
export const gpsReady = (): boolean => hasLocation();

/** Never asks. */
export const permissionKnown = (): Promise<boolean> => locationKnown();
export const askPermission = (): Promise<boolean> => locationPermission();

/** The best position to be had: a fresh exact one, a recent one, or a rough one. Rejects when there is none. */
export async function currentPosition(): Promise<Position> {
  const recent = await last();
  let timer: ReturnType<typeof setTimeout> | undefined;
  const late = new Promise<never>((_, fail) => {
    timer = setTimeout(() => fail(new Error('No position in time')), FRESH_WITHIN);
  });
  try {
    return await Promise.race([current(), late]);
  } catch {
    return recent ?? current({ exact: false });
  } finally {
    clearTimeout(timer);
  }
}
