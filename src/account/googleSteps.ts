import { b64FromBytes } from '#/core/bytes';

/** A sign-in that went out to the browser and has not come back yet. */
export interface Waiting {
  /** Names the sign-in where its code is handed over. */
  nonce: string;
  /** The secret without which the code is worth nothing. */
  verifier: string;
  at: number;
}

/** So long the app waits for the browser to come back. */
export const LIFE = 600_000;
const FAILED = 'Google sign-in did not finish. Try again.';
const LETTERS = 'ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789-_';

/** One letter for each random byte. */
export const lettersOf = (bytes: Uint8Array): string =>
  Array.from(bytes, (byte) => LETTERS[byte & 63]).join('');

/** What may be shown of the verifier: its SHA-256. */
export const challengeOf = (hash: Uint8Array): string =>
  b64FromBytes(hash).replaceAll('+', '-').replaceAll('/', '_').replaceAll('=', '');

export const authorizeUrl = (base: string, nonce: string, challenge: string): string => {
  const back = encodeURIComponent(`${base}/functions/v1/google-done?n=${nonce}`);
  return `${base}/auth/v1/authorize?provider=google&redirect_to=${back}&code_challenge=${challenge}&code_challenge_method=s256&prompt=select_account`;
};

/** The texts under these names, out of whatever came from outside. */
function textsOf<Name extends string>(value: unknown, ...names: Name[]): Partial<Record<Name, string>> {
  const record = (value ?? {}) as Record<string, unknown>;
  return Object.fromEntries(
    names.flatMap((name) => (typeof record[name] === 'string' ? [[name, record[name]]] : [])),
  ) as Partial<Record<Name, string>>;
}

/** The stored sign-in, while it can still be finished. */
export function readWaiting(stored: unknown, now: number): Waiting | null {
  const { nonce, verifier } = textsOf(stored, 'nonce', 'verifier');
  const at = Number((stored as { at?: unknown } | null)?.at);
  return nonce?.length === 48 && verifier?.length === 64 && now - at < LIFE ? { nonce, verifier, at } : null;
}

/** What the hand-over answered: the code, why there is none, or null while it has not come. */
export function readHandOver(answer: unknown): { code: string } | { error: string } | null {
  const { code, error } = textsOf(answer, 'code', 'error');
  if (code) return { code };
  if (!error) return null;
  return { error: error === 'bad' ? 'Something went wrong. Try again.' : error };
}

/** What the code was exchanged for, or why there is nothing. */
export function readTokens(
  answer: unknown,
): { access_token: string; refresh_token: string } | { error: string } {
  const { access_token, refresh_token } = textsOf(answer, 'access_token', 'refresh_token');
  if (access_token && refresh_token) return { access_token, refresh_token };
  const { error_description, msg } = textsOf(answer, 'error_description', 'msg');
  return { error: error_description || msg || FAILED };
}
