import { expect, test } from 'vitest';
import { copyText } from '#/chat/actions/copyText';
import { asForward, forwardedLine } from '#/chat/actions/forward';
import { popTop } from '#/chat/actions/ReactPop';
import type { MessageRow } from '#/social/message';
import { toggled } from '#/social/talk/stars';

const row = (id: string, more: Partial<MessageRow> = {}): MessageRow => ({
  id,
  kind: 'text',
  body: id,
  created_at: `2026-03-01T10:0${id}`,
  ...more,
});

test('stars go to all that lack one, and away when none does', () => {
  const one = toggled([], [row('1')]);
  const more = toggled(one.stars, [row('1'), row('2'), row('3')]);
  expect(more.starred).toBe(true);
  expect(more.stars.map(({ id }) => id)).toEqual(['2', '3', '1']);
  expect(toggled(more.stars, [row('3'), row('1')])).toMatchObject({ starred: false, stars: [{ id: '2' }] });
});

test('several messages are copied as a talk, a picture by its name', () => {
  const nameOf = ({ sender }: MessageRow) => (sender === 'me' ? 'You' : 'Ann Lee');
  const rows = [row('2', { sender: 'me' }), row('1', { kind: 'image', body: null, media_path: 'a.jpg' })];
  expect(copyText(rows, nameOf)).toBe('Ann Lee: 📷 Picture\nYou: 2');
  expect(copyText(rows.slice(0, 1), nameOf)).toBe('2');
});

test('a message is sent on without its old conversation', () => {
  const old = { reply_to: 'x', reply_name: 'Ann', story_id: 's', read_at: 'now' };
  expect(asForward(row('1', old))).toEqual({
    kind: 'text',
    body: '1',
    media_path: null,
    media_w: null,
    media_h: null,
    seconds: null,
    media_name: null,
  });
  const voice = asForward(row('1', { kind: 'voice', body: null, audio_path: 'a.m4a' }));
  expect(voice).toMatchObject({ audio_path: 'a.m4a', seconds: 1 });
});

test.each([
  [
    2,
    [
      ['Ann Lee', 2],
      ['Ben', 2],
    ],
    'Forwarded to Ann, Ben.',
  ],
  [
    2,
    [
      ['Ann Lee', 2],
      ['Ben', 1],
    ],
    'Forwarded to Ann. Not everything reached Ben.',
  ],
  [
    1,
    [
      ['Ann Lee', 1],
      ['Ben', 0],
    ],
    'Forwarded to Ann. It never reached Ben.',
  ],
  [2, [['Ann Lee', 1]], 'Not everything reached Ann.'],
  [1, [['Ann Lee', 0]], 'Could not forward. Try again.'],
] as [number, [string, number][], string][])('after sending on %i: %j', (count, people, line) => {
  expect(
    forwardedLine(
      count,
      people.map(([name, got]) => ({ name, got })),
    ),
  ).toBe(line);
});

test('the reactions stay on the screen wherever the message was held', () => {
  expect([popTop(20, 800, false), popTop(400, 800, false), popTop(790, 800, false)]).toEqual([70, 320, 680]);
  expect(popTop(790, 800, true)).toBe(470);
});
