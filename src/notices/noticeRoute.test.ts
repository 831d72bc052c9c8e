import { expect, test } from 'vitest';
import { routeOfNotice } from '#/notices/noticeRoute';

test.each([
  [{ type: 'dm', x_from: 'a' }, ['chat', { dm: 'a' }]],
  [{ type: 'community', who: 'a', post: 'p' }, ['community', { post: 'p' }]],
  [{ type: 'community', who: 'a' }, ['profile', { id: 'a' }]],
  [{ type: 'meeting', id: 'm' }, ['meet', { join: 'm' }]],
  [{ type: 'person-event' }, ['chat', { events: true }]],
  [{ type: 'call', id: 'c' }, null],
  [{}, null],
])('the notice %o', (data, route) => {
  expect(routeOfNotice(data)).toEqual(route);
});
