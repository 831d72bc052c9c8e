import { expect, test } from 'vitest';
import { linkFor, routeFrom } from '#/core/routes';

const member = '8B1F0c9e-0000-4000-8000-1234567890ab';

test.each([
  ['https://x/functions/v1/updates?open=post/9f1c-22', ['community', { post: '9f1c-22' }]],
  ['app://open/checkin', ['more', { section: 'checkin' }]],
  ['https://x/?open=checkin&x=1', ['more', { section: 'checkin' }]],
  ['https://x/?open=checkins', null],
  ['halvo://open=devotion/2025-03-02', ['devotion', { date: '2025-03-02' }]],
  [`profile:${member}`, ['profile', { id: member }]],
  [`profile:${member.slice(1)}`, null],
  [`profile:${member} open=post/7`, ['community', { post: '7' }]],
  ['', null],
])('%s', (link, route) => {
  expect(routeFrom(link)).toEqual(route);
});

test('every shared link leads back to its screen', () => {
  expect(
    ['profile/a-1', 'post/2', 'devotion/2026-01-02', 'checkin'].map((path) => routeFrom(linkFor(path))?.[0]),
  ).toEqual(['profile', 'community', 'devotion', 'more']);
});
