// @vitest-environment happy-dom
import { act, renderHook, waitFor } from '@testing-library/react';
import { expect, test, vi } from 'vitest';
import { useFeed } from '#/community/feed/useFeed';

vi.mock('#/community/feed/marks', () => ({ forgetMarks() {} }));
vi.mock('#/social/posts/data', () => {
  const all = Array.from({ length: 30 }, (_, at) => ({ id: String(at), created_at: String(99 - at) }));
  return {
    extras: async () => ({}),
    feed2: async ({ before = 'now', limit }: { before?: string; limit: number }) =>
      all.filter(({ created_at }) => created_at < before).slice(0, limit),
  };
});

test('the feed reads on behind the videos that have left it, also when none is left', async () => {
  const { result } = renderHook(() => useFeed());
  const { on } = result.current;
  const ids = () => result.current.feed.items.map(({ id }) => Number(id));
  await act(() => on.load('foryou'));
  act(() => on.drop('7'));
  await act(on.more);
  expect(ids().slice(5, 9)).toEqual([5, 6, 8, 9]);

  act(() => {
    for (const id of ids()) on.drop(String(id));
  });
  await waitFor(() => expect(ids()[0]).toBe(16));
});
