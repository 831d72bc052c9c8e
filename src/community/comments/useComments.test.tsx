// @vitest-environment happy-dom
import { act, cleanup, renderHook } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { useComments } from '#/community/comments/useComments';
import { OFFLINE } from '#/core/errors';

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
  const refused = vi.fn();
  for (const end of ends) {
    if (end === 'r') heartComment.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    else heartComment.mockResolvedValueOnce(undefined);
    await act(async () => result.current.heart(result.current.comments![0]!, refused));
  }
  expect(result.current.comments).toEqual([{ id: 'c', hearted: hearts === 5, hearts }]);
  expect(refused.mock.calls).toEqual(ends.includes('r') ? [[OFFLINE]] : []);
});
