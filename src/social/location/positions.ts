import {
  current,
  hasLocation,
  last,
  locationKnown,
  locationPermission,
  type Position,
} from '#/platform/location';
import { inTime } from '#/platform/waiting';

export type { Position } from '#/platform/location';

const FRESH_WITHIN = 12_000;

/** This phone can tell where it is. */
export const gpsReady = (): boolean => hasLocation();

/** Whether the app may know where the phone is; never asks the member. */
export const permissionKnown = (): Promise<boolean> => locationKnown();
export const askPermission = (): Promise<boolean> => locationPermission();

/** The best position to be had: a fresh exact one, a recent one, or a rough one. Rejects when there is none. */
export async function currentPosition(): Promise<Position> {
  const recent = await last();
  const fresh = await inTime(current(), FRESH_WITHIN).catch(() => null);
  return fresh ?? recent ?? current({ exact: false });
}
