import { randomBytes } from '#/platform/device';

/** A random row id, made on the phone so that a repeated insert is recognised as the same row. */
export function uuid(): string {
  const bytes = randomBytes(16);
  bytes[6] = (bytes[6]! & 15) | 64;
  bytes[8] = (bytes[8]! & 63) | 128;
  const hex = Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');
  return `${hex.slice(0, 8)}-${hex.slice(8, 12)}-${hex.slice(12, 16)}-${hex.slice(16, 20)}-${hex.slice(20)}`;
}

/** Lower-case letters and digits, for names that need only differ from one another. */
export const shortId = (length = 5): string =>
  Math.random()
    .toString(36)
    .slice(2, 2 + length);
