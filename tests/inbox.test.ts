import type { Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import { type App, startApp, type Who } from './app.ts';

let app: App;
beforeAll(async () => {
  app = await startApp();
});
afterAll(() => app?.close());

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last();

async function inbox(who: Who): Promise<Page> {
  const page = await app.phone(who, { screen: 'more' });
  await page.getByText('Didaru Zodevod (videos)').click();
  await page.getByRole('feed').waitFor();
  await button(page, /^Inbox/).click();
  await page.getByRole('dialog', { name: 'Inbox' }).waitFor();
  return page;
}

test('members write to each other around a clip, and see what happened around their own', async () => {
  const query = (sql: string, ...values: unknown[]) => app.host.db.as(null, (tx) => tx.query(sql, values));
  const { id } = (await query('select id from posts where community and user_id <> $1 limit 1', idOf('ruth')))
    .rows[0] as { id: string };
  const ruth = await inbox('member');
  const joan = await inbox('friend');

  // Joan's shared clip reaches the open inbox by itself.
  await query(
    `insert into community_messages (sender, recipient, kind, body, post_id) values ($1, $2, 'post', $3, $4)`,
    idOf('joan'),
    idOf('ruth'),
    '🎬 A video for you',
    id,
  );
  await button(ruth, /^Joan .*, 1 unread. 🎬 Shared a video/).click();
  const shared = button(ruth, '🎬 A video for you');
  await shared.waitFor();
  await ruth.getByLabel('Message', { exact: true }).fill('I watched it twice');
  await button(ruth, 'Send').click();
  await button(ruth, '🙌').click();

  await button(joan, /^Ruth .*, 2 unread/).click();
  await joan.getByText('I watched it twice').waitFor();
  await expect.poll(() => ruth.getByText('🙌').count()).toBeGreaterThan(1);

  // What happened around her own clips counts as new until she has looked.
  await button(joan, 'Back').click();
  await button(joan, /^Activity & new followers, \d+ new/).click();
  const activity = joan.getByRole('dialog', { name: 'Activity' });
  await activity.getByRole('radio', { name: 'Followers' }).click();
  await activity.getByText('started following you').first().waitFor();
  await activity.getByRole('button', { name: 'Back', exact: true }).click();
  await button(joan, /^Activity & new followers\. /).waitFor();

  await shared.click();
  await ruth.getByRole('dialog', { name: 'Inbox' }).waitFor({ state: 'detached' });
  await ruth
    .getByLabel(/^(Pause|Play)/)
    .first()
    .waitFor();
}, 60_000);
