import { createHash } from 'node:crypto';
import { expect, test } from 'vitest';
import {
  authorizeUrl,
  challengeOf,
  lettersOf,
  readHandOver,
  readTokens,
  readWaiting,
} from '#/account/googleSteps';

test('random letters come from the low six bits, in the order of URL-safe base64', () => {
  expect(lettersOf(new Uint8Array([0, 25, 26, 51, 52, 61, 62, 63, 64, 255]))).toBe('AZaz09-_A_');
});

test("the browser's address carries the verifier only as its hash", () => {
  const verifier = 'v'.repeat(64);
  const hash = createHash('sha256').update(verifier).digest();
  const url = authorizeUrl('https://church.example', 'n-1', challengeOf(new Uint8Array(hash)));
  expect([...new URL(url).searchParams]).toEqual([
    ['provider', 'google'],
    ['redirect_to', 'https://church.example/functions/v1/google-done?n=n-1'],
    ['code_challenge', hash.toString('base64url')],
    ['code_challenge_method', 's256'],
    ['prompt', 'select_account'],
  ]);
});

const waiting = { nonce: 'n'.repeat(48), verifier: 'v'.repeat(64), at: 1000 };
test.each([
  ['nine minutes later', waiting, 541_000, waiting],
  ['eleven minutes later', waiting, 661_000, null],
  ['cut short', { ...waiting, nonce: 'n' }, 1000, null],
  ['absent', null, 1000, null],
])('a stored sign-in, %s', (_, stored, now, expected) => {
  expect(readWaiting(stored, now)).toEqual(expected);
});

const FAILED = { error: 'Google sign-in did not finish. Try again.' };
test.each([
  [readHandOver, {}, null],
  [readHandOver, null, null],
  [readHandOver, { code: 'c', error: 'late' }, { code: 'c' }],
  [readHandOver, { error: 'bad' }, { error: 'Something went wrong. Try again.' }],
  [readHandOver, { error: 'Cancelled.' }, { error: 'Cancelled.' }],
  [
    readTokens,
    { access_token: 'a', refresh_token: 'r', user: {} },
    { access_token: 'a', refresh_token: 'r' },
  ],
  [readTokens, { msg: 'invalid flow state', access_token: null }, { error: 'invalid flow state' }],
  [readTokens, { msg: 'expired', error_description: 'Code is too old' }, { error: 'Code is too old' }],
  [readTokens, { access_token: 'a' }, FAILED],
  [readTokens, 'no object', FAILED],
])('%o of %j', (read, answer, expected) => {
  expect(read(answer)).toEqual(expected);
});
