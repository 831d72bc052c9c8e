// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useComments, useHearted } from '#/community/comments/useComments';

const heartComment = vi.hoisted(() => vi.fn());
vi.mock('#/social/posts/comments', () => ({
  commentsOf: async () => [{ id: 'c', hearted: false, hearts: 4 }],
  heartComment,
}));
vi.mock('#/community/comments/data', () => ({ commentRule: async () => 'everyone' }));

afterEach(cleanup);

// Each letter is a heart that is given or taken back, one after the other: stored (s) or refused (r).
test.each([
  ['s', 5],
  ['r', 4],
  ['sr', 5],
  ['rs', 5],
  ['ss', 4],
])('hearts that end as %s show as the backend has them', async (ends, hearts) => {
  const { result } = renderHook(() => useComments({ id: 'p', user_id: 'u' }));
  await act(async () => {});
  const seen = renderHook(() => useHearted(result.current.comments![0]!));
  const refused = vi.fn();
  for (const end of ends) {
    if (end === 'r') heartComment.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    else heartComment.mockResolvedValueOnce(undefined);
    const { hearted } = seen.result.current;
    await act(() => result.current.heart(result.current.comments![0]!, !hearted).catch(refused));
    seen.rerender();
  }
  expect([seen.result.current]).toEqual(result.current.comments);
  expect(seen.result.current).toEqual({ id: 'c', hearted: hearts === 5, hearts });
  expect(refused).toHaveBeenCalledTimes(ends.includes('r') ? 1 : 0);
});
