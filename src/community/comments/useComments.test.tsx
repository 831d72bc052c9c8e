// @vitest-environment happy-dom
import { act, cleanup, fireEvent, render, renderHook, screen } from '@testing-library/react';
import { afterEach, expect, test, vi } from 'vitest';
import { Comments } from '#/community/comments/Comments';
import { useComments, useHearted } from '#/community/comments/useComments';
import { LayerHost } from '#/core/Layer';

const { addReply, heartComment, user } = vi.hoisted(() => ({
  addReply: vi.fn(),
  heartComment: vi.fn(),
  user: { id: 'ruth' },
}));
vi.mock('#/social/posts/comments', () => ({
  addReply,
  commentsOf: async () => [{ id: 'c', username: 'sam', hearted: false, hearts: 4 }],
  heartComment,
}));
vi.mock('#/community/comments/data', () => ({ commentRule: async () => 'everyone' }));
vi.mock('#/core/account', async (load) => ({ ...(await load<object>()), accountNow: () => ({ user }) }));

afterEach(() => {
  cleanup();
  vi.clearAllMocks();
});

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
  expect(seen.result.current).toMatchObject({ hearted: hearts === 5, hearts });
  expect(refused).toHaveBeenCalledTimes(ends.includes('r') ? 1 : 0);
});

const openComments = () =>
  render(
    <>
      <Comments post={{ id: 'p', user_id: 'u', name: 'Joan' }} me="ruth" onClose={() => {}} />
      <LayerHost />
    </>,
  );
const tap = (name: string) => act(async () => fireEvent.click(screen.getByLabelText(name)));

test('an answer that was not sent leaves the name in the field, and once', async () => {
  openComments();
  await act(async () => {});
  await tap('Reply to sam');
  const field = screen.getByLabelText<HTMLTextAreaElement>('Add comment');
  await tap('Stickers and GIFs');
  for (const way of ['Send sticker AMEN!', 'Send comment']) {
    addReply.mockRejectedValueOnce(new TypeError('Failed to fetch'));
    await tap(way);
    expect(field.value).toBe('@sam ');
  }
});

test('a sticker whose turn comes when another member has signed in is not stored as theirs', async () => {
  let end = (_: Error) => {};
  addReply.mockImplementation(
    () =>
      new Promise((_, fail) => {
        end = fail;
      }),
  );
  openComments();
  fireEvent.change(screen.getByLabelText('Add comment'), { target: { value: 'Well done' } });
  for (const name of ['Send comment', 'Stickers and GIFs', 'Send sticker AMEN!']) await tap(name);
  user.id = 'samuel';
  await act(async () => end(new Error('Another member has signed in')));
  expect(addReply).toHaveBeenCalledTimes(1);
});
