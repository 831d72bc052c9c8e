import { expect, test, vi } from 'vitest';
import { testHost } from '../../../local/testHost.ts';
import { testMember } from '../../../local/testMember.ts';

const place = vi.hoisted(() => ({ client: null as unknown }));
vi.mock('#/core/backend', async (actual) => ({ ...(await actual<object>()), backend: () => place.client }));

import { hideAll } from '#/chat/church/data';

test('the church chat is cleared to the last message, in parts that the backend has the time for', async () => {
  const host = await testHost();
  const { client, id } = await testMember(host);
  place.client = client;
  // The newest three were written after the time that this phone's clock shows.
  await host.db.run(`update profiles set is_admin = true where id = '${id}';
    insert into messages (user_id, kind, body, created_at)
    select '${id}', 'text', 'Hello', now() - n * interval '1 minute' from generate_series(-3, 4) n`);
  await hideAll(3);
  const { rows } = await host.db.as(null, (tx) =>
    tx.query('select hidden, count(*)::int from messages group by hidden, xmin::text order by 2'),
  );
  expect(rows.map(({ hidden, count }) => [hidden, count])).toEqual([
    [true, 4],
    [true, 4],
  ]);
  await host.close();
});
