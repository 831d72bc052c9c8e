// @vitest-environment happy-dom
import { act, renderHook } from '@testing-library/react';
import { expect, test, vi } from 'vitest';

const save = vi.hoisted(() => vi.fn());
vi.mock('#/community/settings/data', () => ({ saveChoice: save }));

import { useChoices } from '#/community/settings/useChoices';
import { Spoken } from '#/platform/errors';

test('quick taps on a slow network all count, and what is refused falls back', async () => {
  const answers: { yes(): void; no(error: Error): void }[] = [];
  save.mockImplementation(() => new Promise<void>((yes, no) => answers.push({ yes, no })));
  const say = vi.fn();
  const { result } = renderHook(() => useChoices({ name: 'Ruth', phone: '', is_admin: false }, say));
  const choose = (change: object) => act(async () => result.current[1](change));

  await choose({ is_private: true });
  await choose({ show_liked: true });
  expect(result.current[0]).toMatchObject({ is_private: true, show_liked: true });
  expect(save.mock.calls).toEqual([[{ is_private: true }]]);

  await act(async () => answers[0]!.yes());
  expect(save).toHaveBeenLastCalledWith({ show_liked: true });
  await act(async () => answers[1]!.no(new Spoken('Could not save. Try again.')));
  expect(say.mock.calls).toEqual([['Saved'], ['Could not save. Try again.']]);
  expect(result.current[0].show_liked).toBeUndefined();
});
