// A browser carries none of the phone's own modules.
export const hasNative = (_name: string): boolean => false;
export const hasTurbo = (_name: string): boolean => false;

export function lazy<T>(_name: string, _load: () => T, _present?: (name: string) => boolean) {
  return (): T | null => null;
}

export const osVersion = 'browser';
export const isTV = false;
export const maker: string | null = null;
export const buildNumber = (): string | null => null;
export const updateId = (): string | null => null;
export const buildTime = (): Date | null => null;

export const randomBytes = (count: number): Uint8Array => crypto.getRandomValues(new Uint8Array(count));

export const sha256 = async (text: string): Promise<Uint8Array> =>
  new Uint8Array(await crypto.subtle.digest('SHA-256', new TextEncoder().encode(text)));

/** A browser has no lock to ask. */
export const checkDevice = async (_prompt: string): Promise<boolean | null> => null;
