import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { comingSunday } from '../src/core/format.ts';
import { idOf } from '../tools/seed/people.ts';
import { type App, atRest, returnTo, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;

/** A church in which Joan is neither among the newest members nor among the first by name. */
forEveryTry(async () => {
  app = await startApp();
  await app.host.db.run(`
    insert into auth.users (id, email, email_confirmed_at, raw_user_meta_data)
    select gen_random_uuid(), 'new' || n || '@example.org', now(), jsonb_build_object('name', 'Aaron Newcomer ' || n)
    from generate_series(1, 1000) n`);
  return app;
});

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true });

/** She isn't offered; a part of her name finds her. */
async function chooseJoan(page: Page, field: string, role: 'checkbox' | 'button'): Promise<void> {
  const joan = page.getByRole(role, { name: /^Joan Kemigisha/ });
  if (role === 'checkbox')
    await page
      .getByRole(role, { name: /^Aaron Newcomer/ })
      .first()
      .waitFor();
  expect(await joan.count()).toBe(0);
  await page.getByLabel(field, { exact: true }).fill('migis');
  await joan.click();
}

const inDatabase = async (sql: string) => (await app.host.db.as(null, (tx) => tx.query(sql))).rows;

test('a group takes in somebody who is found by a part of the name', async () => {
  const ruth = await app.phone('member', { screen: 'chat' });
  await ruth.getByRole('tab', { name: /^Inbox/ }).click();
  await ruth.getByLabel('Inbox menu: profile, new group, events').click();
  await ruth.getByRole('menuitem', { name: 'New group' }).click();
  const search = ruth.getByLabel('Search names');
  const place = await atRest(() => search.boundingBox());
  await chooseJoan(ruth, 'Search names', 'checkbox');
  // Nobody is offered to themselves.
  await search.fill('ruth nakitto');
  await ruth.getByText('No one found.').waitFor();
  await ruth.getByLabel('Remove Joan Kemigisha').waitFor();
  // Neither it nor the rows below have moved: a quick second tap would have let the first one go.
  expect(await search.boundingBox()).toEqual(place);
  await button(ruth, 'Next').click();
  await ruth.getByRole('textbox', { name: 'Group name' }).fill('Found friends');
  await ruth.getByText('Create group', { exact: true }).click();
  await ruth.getByLabel('Message', { exact: true }).waitFor();
  expect(
    await inDatabase(`select m.role from chat_groups g join chat_group_members m on m.group_id = g.id
      where g.name = 'Found friends' and m.user_id = '${idOf('joan')}'`),
  ).toEqual([{ role: 'member' }]);
  await ruth.context().close();
});

test('a meeting invites somebody who is found by a part of the name', async () => {
  const ruth = await app.phone('member', { screen: 'meet' });
  await ruth.getByText('Schedule', { exact: true }).click();
  await ruth.getByLabel('Meeting name').fill('Bible study');
  await ruth.getByText('Choose people', { exact: true }).click();
  await chooseJoan(ruth, 'Search members', 'checkbox');
  await ruth.getByLabel('Search members').fill('aaron 299');
  await ruth.getByRole('checkbox', { name: 'Aaron Newcomer 299' }).click();
  // She stays chosen, though the list holds only whom it is searched for.
  await ruth.getByText('2 chosen').waitFor();
  expect(await ruth.getByRole('checkbox').count()).toBe(1);
  await ruth.getByText(/^Tmrw/).click();
  // The plan is still there after a look elsewhere, and its outcome is said wherever on the page she is by then.
  await button(ruth, 'Bible').click();
  await button(ruth, 'Meet').click();
  await ruth.getByText('Schedule', { exact: true }).click();
  await button(ruth, 'Schedule & invite').click();
  await ruth.getByText('Start now', { exact: true }).click();
  await ruth.getByText(/The people you chose got a notification/).waitFor();
  expect(
    await inDatabase(`select p.name from meetings m join meeting_invites i on i.meeting_id = m.id
      join profiles p on p.id = i.user_id where m.title = 'Bible study' order by p.name`),
  ).toEqual([{ name: 'Aaron Newcomer 299' }, { name: 'Joan Kemigisha' }]);
  await ruth.context().close();
});

test('the roster takes in somebody who is found by a part of the name', async () => {
  const leader = await app.phone('leader', {
    screen: 'more',
    prepare: (context) => context.clock.install(),
  });
  await button(leader, /^Serving/)
    .first()
    .click();
  await button(leader, '+ Add someone to the roster').click();
  await chooseJoan(leader, 'Type a name', 'button');
  await leader.getByLabel('Role').fill('Finder');
  // What is begun waits while its leader looks something up.
  await button(leader, 'Bible').click();
  await leader.goBack();
  await button(leader, /^Serving/)
    .first()
    .click();
  // The form has stood open for a week, and that Sunday is over.
  const later = Date.now() + 7 * 86_400_000;
  await leader.clock.setSystemTime(later);
  await returnTo(leader);
  await button(leader, 'Add to the roster').click();
  await leader.getByText('Added ✓ Add another, or close.').waitFor();
  expect(await inDatabase(`select user_id, day::text from serve_roster where role = 'Finder'`)).toEqual([
    { user_id: idOf('joan'), day: comingSunday(new Date(later)) },
  ]);
  // With nobody picked it doesn't wait.
  await button(leader, '‹ More').click();
  await button(leader, /^Serving/)
    .first()
    .click();
  await button(leader, '+ Add someone to the roster').waitFor();
  await leader.context().close();
});
