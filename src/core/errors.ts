const messageOf = (error: unknown): string => {
  if (typeof error === 'string') return error;
  const message = (error as { message?: unknown } | null | undefined)?.message;
  return typeof message === 'string' ? message : '';
};

/** An error whose message is already the sentence to show. */
export class Spoken extends Error {
  readonly spoken = true;
}

export const OFFLINE = 'No internet connection. Check your data or Wi-Fi and try again.';

// First match wins, so a message that names a password never reaches the later rows.
const SENTENCES: [RegExp, string][] = [
  [/invalid login/, 'That email or password is not correct.'],
  [/already registered/, 'That email already has an account. Sign in instead.'],
  [/password/, 'Choose a password with at least 6 characters.'],
  [/email not confirmed/, 'Check your email and press the link to confirm your account, then sign in.'],
  [/banned/, 'This account has been stopped from posting. Speak to a church leader.'],
  [/slow down/, 'You are sending too fast. Wait a moment and try again.'],
  [/network|fetch/, OFFLINE],
];

/** Any failure as the one sentence that a screen shows. */
export function plainError(error: unknown): string {
  if (error instanceof Spoken) return error.message;
  const message = typeof error === 'string' ? '' : messageOf(error).toLowerCase();
  return SENTENCES.find(([test]) => test.test(message))?.[1] ?? 'Something went wrong. Try again.';
}

const NETWORK =
  /UnknownHost|resolve host|Network request failed|fetch failed|ENOTFOUND|Failed to fetch|No address associated|timed? ?out|connection (was )?(reset|refused|abort)/i;

/** Tells a network that failed from a backend that refused: the first is worth a repeat. */
export const isNetworkError = (error: unknown): boolean => NETWORK.test(messageOf(error) || String(error));
