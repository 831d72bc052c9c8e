import { expect, test } from 'vitest';
import { entryProblem, type Mode } from '#/account/enter';
import { openSteps, passwordProblem, suggestedTexts } from '#/account/finish';
import { introduction } from '#/account/Member';
import type { AccountRecord } from '#/core/account';

const FILL = 'Fill in your name, phone number, email and a password.';
const whole = { name: 'Ruth', phone: '07', email: ' ruth@example.org ', password: 'secret' };

test.each<[Mode, object, string]>([
  ['in', { name: '', phone: '', password: '12345' }, ''],
  ['in', { password: '' }, 'Enter your email and password.'],
  ['new', {}, ''],
  ['new', { phone: '  ' }, FILL],
  ['new', { email: '', password: '' }, FILL],
  ['new', { password: '     ' }, 'Your password must be at least 6 characters.'],
  ['new', { password: 'é'.repeat(37) }, 'That password is too long. Choose a shorter one.'],
])('the form "%s" with %j', (mode, change, text) => {
  expect(entryProblem(mode, { ...whole, ...change })).toBe(text);
});

const account = (provider: string, data: object, name = 'Member') =>
  ({
    user: { app_metadata: { provider }, user_metadata: data },
    profile: { name },
  }) as unknown as AccountRecord;

test.each([
  ['google', {}, true, true],
  ['google', { password_set: true }, false, true],
  ['google', { password_set: true, profile_setup: true }, false, false],
  ['email', {}, false, false],
])('what is left to do for %s with %j', (provider, data, password, profile) => {
  expect(openSteps(account(provider, data).user)).toEqual({ password, profile });
});

test("Google's name stands in only for a name that is missing", () => {
  expect(suggestedTexts(account('google', { full_name: 'Dan O' }))).toEqual({ name: 'Dan O' });
  expect(suggestedTexts(account('google', {}))).toEqual({ name: '' });
  expect(suggestedTexts(account('google', { full_name: 'Dan O' }, 'Daniel'))).toEqual({});
});

test.each([
  ['12345', '12345', 'first'],
  ['123456', '1234567', 'again'],
  ['123456', '123456', undefined],
])('the passwords %s and %s', (first, again, field) => {
  expect(passwordProblem({ first, again })?.field).toBe(field);
});

test('the message to the church names only what is known', () => {
  expect(introduction({ name: 'Ruth', phone: '07', email: '', community: 'Hill' })).toBe(
    'New member sign-in (Halvo Orvane app)\nName: Ruth\nPhone: 07\nOrvane Community: Hill',
  );
});
