import { expect, it } from 'vitest';
import { feedDraft } from '#/community/inbox/media';
import { deedOf, lastLine, newSince } from '#/community/inbox/news';

const NOW = Date.parse('2027-03-01T12:00:00Z');

it('says what somebody did, and how much of it is new', () => {
  expect(deedOf({ kind: 'react', detail: 'pray' })).toMatch(/^reacted \S+ to your video$/);
  expect(deedOf({ kind: 'comment', detail: 'Amen!' })).toBe('commented: Amen!');
  expect(deedOf({ kind: 'follow', detail: null as never })).toBe('started following you');
  expect(deedOf({ kind: 'anything', detail: null as never })).toBe('saved your video');
  const at = (minutes: number) => ({ at: new Date(NOW - minutes * 60_000).toISOString() });
  expect(newSince([at(1), at(9), at(20), { at: 'never' }], NOW - 10 * 60_000)).toBe(2);
});

it('tells the newest message of a conversation in one line', () => {
  const row = {
    last_at: new Date(NOW - 3 * 60_000).toISOString(),
    last_mine: false,
    last_kind: 'text',
    last_body: 'See you on Sunday',
  } as Parameters<typeof lastLine>[0];
  expect(lastLine(row, NOW)).toMatch(/^See you on Sunday {2}· {2}3/);
  expect(lastLine({ ...row, last_mine: true, last_kind: 'post' }, NOW)).toMatch(
    /^You: 🎬 Shared a video {2}·/,
  );
});

it('takes no film that the backend would refuse once all of it was sent', () => {
  const film = { uri: 'blob:film', kind: 'video', size: 60 * 1_048_576 } as const;
  expect(feedDraft(film)).toEqual({ skipped: expect.stringContaining('60 MB') });
});
