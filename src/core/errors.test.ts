/*
 * Checks how a caught value of unknown shape becomes a sentence for the member, and whether it
 * counts as a network failure. One table drives it all: each row gives an error, the sentence
 * expected without a fallback, and the network verdict. The same row is then run again with a
 * fallback sentence, whose result is worked out from the expected sentence.
 */
import { expect, test } from 'vitest';
import { isNetworkError, OFFLINE, plainError } from '#/core/errors';
import { Spoken } from '#/platform/errors';

/**
 * Written out here, so a change of wording in the code fails these rows; OFFLINE is imported and
 * may be reworded freely.
 */
const UNKNOWN = 'Something went wrong. Try again.';
const FAST = 'You are sending too fast. Wait a moment and try again.';

// Many rows are near misses that stop matching by loose words: "fetch the row" is no network
// failure, a statement timeout with code 57014 isn't one either, and "password" in a PGRST116
// message or a TypeError must not bring up the password sentence.
test.each<[unknown, sentence: string, network: boolean]>([
  [new Spoken('Allow the camera.'), 'Allow the camera.', false],
  [new Spoken('The network is only a word here.'), 'The network is only a word here.', false],

  [{ code: 'invalid_credentials', message: 'Nope' }, 'That email or password is not correct.', false],
  [{ code: 'weak_password', message: 'x' }, 'Choose a password with at least 6 characters.', false],
  [{ code: 'P0001', message: 'slow down' }, FAST, false],
  [{ code: 'P0001', message: 'the date is in the future' }, UNKNOWN, false],
  [{ code: '23503', message: 'x' }, 'This is no longer there, or no longer open to you.', false],
  [{ code: '42501', message: 'x' }, 'This is no longer there, or no longer open to you.', false],
  [{ code: '57014', message: 'canceling statement due to statement timeout' }, UNKNOWN, false],
  [{ code: 'PGRST116', message: 'Could not fetch the row with this password' }, UNKNOWN, false],

  [{ message: 'INVALID LOGIN credentials' }, 'That email or password is not correct.', false],
  [{ message: 'new password too short' }, 'Choose a password with at least 6 characters.', false],
  [{ message: 'Could not fetch the row' }, UNKNOWN, false],
  // What the file store says to a member who was stopped.
  [
    { name: 'StorageApiError', message: 'new row violates row-level security policy', statusCode: '403' },
    'This account has been stopped from posting. Speak to a church leader.',
    false,
  ],
  [null, UNKNOWN, false],
  ['banned', UNKNOWN, false],

  [new TypeError('Failed to fetch'), OFFLINE, true],
  [new TypeError('Network request failed'), OFFLINE, true],
  [new TypeError('Load failed'), OFFLINE, true],
  [{ code: '', message: 'TypeError: Failed to fetch' }, OFFLINE, true],
  [{ code: '', message: 'AbortError: Network request timed out' }, OFFLINE, true],
  [{ name: 'AuthRetryableFetchError', message: '{}', status: 0 }, OFFLINE, true],
  [{ name: 'AuthRetryableFetchError', message: '{}', status: 503 }, UNKNOWN, true],
  [{ message: 'Connection timed out' }, OFFLINE, true],
  [{ message: 'Connection was reset' }, OFFLINE, true],
  [{ code: 'ERR_DOWNLOAD', message: 'Unable to resolve host "x"' }, OFFLINE, true],

  [new TypeError("Cannot read properties of undefined (reading 'timeout')"), UNKNOWN, false],
  [new TypeError("Cannot read properties of undefined (reading 'password')"), UNKNOWN, false],
  [new ReferenceError('network is not defined'), UNKNOWN, false],
  [{ message: 'TypeError: banned is not a function' }, UNKNOWN, false],
])('%o', (error, sentence, network) => {
  // The two answers are separate: a retryable auth error with status 0 reads as OFFLINE, but with
  // 503 it gets UNKNOWN and still counts as network.
  expect([plainError(error), isNetworkError(error)]).toEqual([sentence, network]);
  const isKnown = sentence !== UNKNOWN && sentence !== OFFLINE;
  // The caller's fallback replaces OFFLINE as well as UNKNOWN: "Failed to fetch" gives "Could not
  // share it.", while "slow down" keeps its own sentence.
  expect(plainError(error, 'Could not share it.')).toBe(isKnown ? sentence : 'Could not share it.');
});
