import { expect, test } from 'vitest';
import { routeOfNotice } from '#/notices/noticeRoute';

test.each([
  [{ type: 'dm', x_from: 'a' }, ['chat', { dm: 'a' }]],
  [{ type: 'community', who: 'a', post: 'p' }, ['community', { post: 'p' }]],
  [{ type: 'community', who: 'a' }, ['profile', { id: 'a' }]],
  [{ type: 'meeting' }, ['meet', undefined]],
  [{ type: 'person-event' }, ['chat', { events: true }]],
  [{ type: 'call', id: 'c' }, null],
  [{}, null],
])('the notice %o', (data, route) => {
  expect(routeOfNotice(data)).toEqual(route);
});
