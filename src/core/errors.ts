import { Spoken } from '#/platform/errors';

export const OFFLINE = 'No internet connection. Check your data or Wi-Fi and try again.';
/** Said to somebody who signs up with an address that has an account. */
export const TAKEN = 'That email already has an account. Sign in instead.';
/** Only members who came with Google choose one; where the project wants that, soon after a sign-in. */
export const STALE = 'To choose a password, sign in with Google once more.';
const UNKNOWN = 'Something went wrong. Try again.';

interface Known {
  codes: string[];
  /** Finds the failure by its message when the backend gives no code. */
  words: RegExp;
  text: string;
}

// First match wins, so a message that names a password never reaches the later rows.
const KNOWN: Known[] = [
  {
    codes: ['invalid_credentials'],
    words: /invalid login/,
    text: 'That email or password is not correct.',
  },
  {
    codes: ['user_already_exists', 'email_exists'],
    words: /already registered/,
    text: TAKEN,
  },
  {
    codes: ['reauthentication_needed'],
    words: /requires reauthentication/,
    text: STALE,
  },
  {
    codes: ['weak_password'],
    words: /password/,
    text: 'Choose a password with at least 6 characters.',
  },
  {
    codes: ['email_not_confirmed'],
    words: /email not confirmed/,
    text: 'Check your email and press the link to confirm your account, then sign in.',
  },
  {
    // The file store's refusal bears no code; it takes every member's files but theirs.
    codes: ['user_banned', 'banned'],
    words: /banned|row-level security/,
    text: 'This account has been stopped from posting. Speak to a church leader.',
  },
  {
    codes: ['slow down'],
    words: /slow down/,
    text: 'You are sending too fast. Wait a moment and try again.',
  },
  {
    // Counted for all who share an address, such as a church's Wi-Fi.
    codes: ['over_request_rate_limit'],
    words: /request rate limit/,
    text: 'Many people are signing in just now. Wait a moment and try again.',
  },
  {
    codes: ['only leaders make groups of more than 100'],
    words: /groups of more than 100/,
    text: 'Only church leaders make groups of more than 100 people.',
  },
  {
    // The rights refuse it, or the new row names one that is gone. The same words for both: nobody learns of a block.
    codes: ['42501', '23503'],
    words: /foreign key/,
    text: 'This is no longer there, or no longer open to you.',
  },
];

interface Parts {
  code: string;
  /** "TypeError" and the like; the backend's client puts it before the message. */
  name: string;
  message: string;
}

function partsOf(error: unknown): Parts {
  const { code, name, message } = (typeof error === 'object' && error ? error : {}) as Record<
    string,
    unknown
  >;
  const text = typeof error === 'string' ? error : typeof message === 'string' ? message : '';
  const [, before, rest] = /^(\w*Error): (.*)/s.exec(text) ?? [];
  return {
    // The database's own refusals share one code, and are told apart by their word.
    code: code === 'P0001' ? text : typeof code === 'string' ? code : '',
    name: before ?? (typeof name === 'string' ? name : ''),
    message: rest ?? text,
  };
}

/** A fault in the program, never in the world. But a network that fails is a "TypeError", too. */
const PROGRAM = /^(Type|Reference|Range|Syntax)Error$/;
const FETCH = /failed to fetch|fetch failed|load failed|network ?error|network (request|connection)/i;
const NETWORK =
  /\bnetwork\b|unknownhost|resolve host|enotfound|no address associated|timed? ?out|connection (was )?(reset|refused|abort)/i;
/** What the database, its REST service and the sign-in service call their answers. */
const ANSWERED = /^([0-9A-Z]{5}|PGRST\w+|[a-z]+(_[a-z]+)+)$/;

/** Tells a network that failed from a backend that refused: the first is worth a repeat. */
export function isNetworkError(error: unknown): boolean {
  if (error instanceof Spoken) return false;
  const { code, name, message } = partsOf(error);
  if (name === 'AuthRetryableFetchError') return true;
  if (FETCH.test(message)) return true;
  return !PROGRAM.test(name) && !ANSWERED.test(code) && NETWORK.test(message);
}

/** The row exists already. */
export function isDuplicate(error: unknown): boolean {
  const { code, message } = partsOf(error);
  return code === '23505' || /duplicate|unique/i.test(message);
}

/** The rights don't allow it. */
export const isRefused = (error: unknown): boolean => partsOf(error).code === '42501';

/** A backend in trouble is worth a repeat, too, but whoever heard that from it is connected. */
const unnamed = (error: unknown): string =>
  isNetworkError(error) && !(error as { status?: number }).status ? OFFLINE : UNKNOWN;

/** Any failure as the one sentence that a screen shows; `otherwise` is said where the network or nobody knows what failed. */
export function plainError(error: unknown, otherwise = unnamed(error)): string {
  if (error instanceof Spoken) return error.message;
  const { code, name, message } = partsOf(error);
  const named = KNOWN.find(({ codes }) => codes.includes(code));
  if (named) return named.text;
  if (typeof error === 'string' || code || PROGRAM.test(name)) return otherwise;
  const told = KNOWN.find(({ words }) => words.test(message.toLowerCase()));
  return told?.text ?? otherwise;
}
