import * as v from 'valibot';
import { b64FromBytes } from '#/core/bytes';

/** A sign-in that went out to the browser and has not come back yet. */
export interface Waiting {
  /** Names the sign-in where its code is handed over. */
  nonce: string;
  /** The secret without which the code is worth nothing. */
  verifier: string;
  at: number;
}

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

const waiting = v.object({
  nonce: v.pipe(v.string(), v.length(48)),
  verifier: v.pipe(v.string(), v.length(64)),
  at: v.number(),
});

/** The stored sign-in, while it can still be finished. */
export function readWaiting(stored: unknown, now: number): Waiting | null {
  const read = v.safeParse(waiting, stored);
  return read.success && now - read.output.at < LIFE ? read.output : null;
}

const words = v.fallback(v.optional(v.string()), undefined);
const fields = v.fallback(
  v.object({
    code: words,
    error: words,
    access_token: words,
    refresh_token: words,
    error_description: words,
    msg: words,
  }),
  {},
);

/** What the hand-over answered: the code, why there is none, or null while it has not come. */
export function readHandOver(answer: unknown): { code: string } | { error: string } | null {
  const { code, error } = v.parse(fields, answer);
  if (code) return { code };
  if (!error) return null;
  return { error: error === 'bad' ? 'Something went wrong. Try again.' : error };
}

/** What the code was exchanged for. */
export function readTokens(
  answer: unknown,
): { access_token: string; refresh_token: string } | { error: string } {
  const { access_token, refresh_token, error_description, msg } = v.parse(fields, answer);
  if (access_token && refresh_token) return { access_token, refresh_token };
  return { error: error_description || msg || FAILED };
}
