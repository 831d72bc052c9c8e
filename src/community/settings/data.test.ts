import { expect, test, vi } from 'vitest';

const backend = vi.hoisted(() => ({ answers: [] as object[], gone: false, signOut: vi.fn(async () => {}) }));
vi.mock('#/core/functions', () => ({ callFunction: async () => backend.answers.shift() }));
vi.mock('#/core/signOut', () => ({ signOut: backend.signOut }));
vi.mock('#/core/account', () => ({
  accountNow: () => ({ user: { id: 'ruth' } }),
  accountGone: async () => backend.gone,
}));

import { deleteAccount } from '#/community/settings/data';

const LOST = { error: 'No internet connection.' };
const UNKNOWN = { error: 'Your sign-in has ended. Sign in again.', status: 401 };

test.each([
  ['the account is gone', [{ data: { ok: true } }], ['gone']],
  ['an earlier try had succeeded without its answer', [LOST, UNKNOWN], [LOST.error, 'gone']],
  ['the session alone has ended', [UNKNOWN], [UNKNOWN.error]],
  ['the session has ended after a try that never arrived', [LOST, UNKNOWN], [LOST.error, UNKNOWN.error]],
  [
    'the account stays',
    [LOST, { error: 'Try again.', status: 200 }, UNKNOWN],
    [LOST.error, 'Try again.', UNKNOWN.error],
  ],
])('%s', async (_, answers, said) => {
  backend.answers = [...answers];
  backend.gone = said.includes('gone');
  backend.signOut.mockClear();
  const heard: string[] = [];
  for (const _each of answers)
    heard.push(
      await deleteAccount().then(
        () => 'gone',
        (error: Error) => error.message,
      ),
    );
  expect(heard).toEqual(said);
  expect(backend.signOut).toHaveBeenCalledTimes(said.includes('gone') ? 1 : 0);
});
