import type { BrowserContext, Locator, Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { dayKey } from '../src/core/format.ts';
import { units } from '../tools/seed/network.ts';
import { idOf } from '../tools/seed/people.ts';
import { type App, keptOn, returnTo, startApp, type Who } from './app.ts';
import { keepNotices, tapNotice } from './notices.ts';
import { forEveryTry } from './tries.ts';

const UNIT = units.find(({ pin }) => pin)!;

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const press = (page: Page | Locator, name: string | RegExp) => page.getByRole('button', { name }).click();
/** A tab of the area, or a step of a report. */
const tab = (page: Page, name: string) =>
  page.getByRole('tab', { name: new RegExp(`^(Step \\d: )?${name}$`) }).click();

async function enterArea(page: Page): Promise<Page> {
  await press(page, /^Rivaderir Evavar/);
  await tab(page, 'Reports');
  return page;
}
const enter = async (who: Who) => enterArea(await app.phone(who, { screen: 'more' }));

async function unlock(page: Page): Promise<void> {
  for (const digit of UNIT.pin!) await page.getByRole('button', { name: digit, exact: true }).click();
  await page.getByRole('button', { name: 'Open', exact: true }).click();
}

const form = (page: Page) => page.getByRole('dialog', { name: /report$/ });
const row = (page: Page) =>
  page.getByRole('button', { name: new RegExp(`^${UNIT.name}.*Discipleship`, 's') });

test('a PIN that is set while somebody writes costs them nothing', async () => {
  const shepherd = await enter('shepherd');
  await press(shepherd, 'Submit a report');
  await press(shepherd, /^Outreach/);
  await press(shepherd, /Saturday Outreach/);
  // Late on a Saturday it is Sunday in the church, which has a report of that day's outreach by then.
  await shepherd.getByRole('radio', { name: 'Follow-up' }).click();
  await shepherd.getByLabel('Outreach name').fill('Three hostels');
  await app.host.db.as(null, (tx) =>
    tx.query(`insert into private.sc_pins (unit_id, pin_hash)
      select u.id, p.pin_hash from sc_units u, private.sc_pins p where u.name = 'Saturday Outreach'`),
  );
  await press(shepherd, 'Save draft');
  await unlock(shepherd);
  await form(shepherd).waitFor({ state: 'detached' });
  for (const _ of ['the ministries', 'the reports']) await press(shepherd, 'Back');
  await shepherd.getByRole('button', { name: /^Saturday Outreach.*Draft/s }).click();
  await shepherd.getByText('Three hostels').waitFor();
});

test('a report goes from the shepherd to the overseer, back, and into the figures; nothing typed is lost', async () => {
  const prepare = async (context: BrowserContext) => void (await context.addInitScript(keepNotices));
  const [overseer, shepherd] = await Promise.all([app.phone('leader', { prepare }), enter('shepherd')]);
  await press(shepherd, 'Submit a report');
  await press(shepherd, /^Orvane Communities/);
  await press(shepherd, new RegExp(UNIT.name));
  await unlock(shepherd);
  await shepherd.getByRole('radio', { name: 'Discipleship session' }).click();
  await shepherd.getByLabel('Started').fill('7pm');
  await tab(shepherd, 'Who came');
  for (const name of ['Olivia Nakabugo', 'Prossy Adong'])
    await shepherd.getByRole('checkbox', { name }).click();
  await press(shepherd, 'Add a guest');
  const guest = shepherd.getByRole('dialog', { name: 'Add a person' });
  await guest.getByLabel('Full name').fill('Zoë Achan');
  await press(guest, 'Add person');
  await shepherd.getByRole('checkbox', { name: 'Zoë Achan', checked: true }).waitFor();
  await tab(shepherd, 'Attendance');
  expect(await shepherd.getByLabel('Total attendance', { exact: true }).inputValue()).toBe('3');
  await shepherd.getByLabel('First-time guests', { exact: true }).fill('1');
  await tab(shepherd, 'Discipleship');
  await shepherd.getByLabel('Baptisms completed', { exact: true }).fill('12');

  // The phone loses its network, and then the app is closed.
  await tab(shepherd, 'The meeting');
  await shepherd.context().setOffline(true);
  await press(shepherd, 'Save draft');
  await form(shepherd)
    .getByText(/^No internet connection/)
    .waitFor();
  await shepherd.getByLabel('Meeting location').fill('Frau Müllers Küche, oben');
  // No hand closes an app as fast as a test does.
  await expect
    .poll(async () => JSON.stringify(await keptOn(shepherd, 'report-drafts-v1')))
    .toContain('Küche, oben');
  await shepherd.context().setOffline(false);
  await shepherd.reload();
  await press(shepherd, 'Open menu');
  await enterArea(shepherd);
  await press(shepherd, 'Go on');
  await unlock(shepherd);
  await shepherd.getByText(/^Here is what you wrote/).waitFor();
  expect(await shepherd.getByLabel('Meeting location').inputValue()).toBe('Frau Müllers Küche, oben');
  await press(shepherd, 'Save draft');
  await form(shepherd).waitFor({ state: 'detached' });

  // The shepherd goes on with the report on the next day.
  await row(shepherd).click();
  await press(shepherd, 'Continue this report');
  await unlock(shepherd);
  // Neither the key that is held down on "Next" nor the second half of a double tap sends anything.
  await tab(shepherd, 'Other');
  const next = shepherd.getByRole('button', { name: 'Next' });
  await next.focus();
  for (const move of ['down', 'down', 'up'] as const) await shepherd.keyboard[move]('Enter');
  await next.dblclick();
  await press(shepherd, 'Send for approval');
  await shepherd.getByText('Report submitted successfully!').waitFor();
  await shepherd.getByText('Back to reports').click();

  // A tap on the notice opens the report.
  await tapNotice(overseer, 'A report is waiting');
  await press(overseer, 'Return for correction');
  await overseer.getByText('Write what needs correcting, so the shepherd knows.').waitFor();
  await overseer.getByLabel(/^Note to the shepherd/).fill('Who was the guest?');
  await press(overseer, 'Return for correction');
  await overseer.getByText(/: Who was the guest\?$/).waitFor();
  await press(overseer, 'Close');
  await tab(overseer, 'Units');
  await press(overseer, 'Add a unit');
  const name = overseer.getByLabel('Name', { exact: true });
  await name.fill('Hill Community');

  // Whoever comes in anew sees what has changed.
  await press(shepherd, 'Back');
  await enterArea(shepherd);
  await row(shepherd).click();
  await press(shepherd, 'Correct and send again');
  await unlock(shepherd);
  await tab(shepherd, 'Review & send');
  await press(shepherd, 'Send for approval');
  await shepherd.getByText('Say briefly what you corrected.').waitFor();
  const corrected = shepherd.getByLabel(/^What did you correct/);
  const { height } = shepherd.viewportSize()!;
  await expect.poll(async () => (await corrected.boundingBox())!.y).toBeLessThan(height);
  await corrected.fill('It was Zoë, "Zo"');
  await press(shepherd, 'Send for approval');
  await shepherd.getByText('Report submitted successfully!').waitFor();

  await tapNotice(overseer, 'A report is waiting');
  await overseer.getByText(/“It was Zoë, "Zo"”/).waitFor();
  await press(overseer, 'Approve report');
  await overseer.getByText('Approve report').waitFor({ state: 'detached' });
  // The report lay over what was begun.
  const sheet = overseer.getByRole('dialog', { name: UNIT.name });
  await press(sheet, 'Close');
  await sheet.waitFor({ state: 'detached' });
  expect(await name.inputValue()).toBe('Hill Community');
  await press(overseer, 'Close');
  // Closed by themselves, it is dropped.
  await name.waitFor({ state: 'detached' });
  await press(overseer, 'Add a unit');
  expect(await name.inputValue()).toBe('');
  await press(overseer, 'Close');

  await tab(overseer, 'Reports');
  await overseer.getByLabel(/^Search OC/).fill('discipleship');
  await press(overseer, 'More filters');
  await press(overseer, 'Export');
  const [head, line, ...more] = table(await overseer.evaluate(() => navigator.clipboard.readText()));
  expect(more).toEqual([]);
  const found = Object.fromEntries(head!.map((name, at) => [name, line![at]]));
  expect(found).toMatchObject({
    Unit: UNIT.name,
    Status: 'approved',
    attendance: '3',
    first_time: '1',
    location: 'Frau Müllers Küche, oben',
  });

  // Nobody else was baptised this month.
  await tab(overseer, 'Overview');
  await overseer.getByRole('button', { name: 'Baptisms: 12' }).waitFor();
});

test('the figures of a month are published whole, also when the next has begun meanwhile', async () => {
  await app.host.db.run(`
    update sc_reports set data = data - 'baptisms';
    insert into sc_reports (unit_id, kind, activity_type, activity_date, status, data)
    select id, kind, 'camp', '${dayKey()}', 'approved', '{"baptisms": 731}' from sc_units limit 1`);
  const [top, member] = await Promise.all([
    app.phone('administrator', { screen: 'more', prepare: (context) => context.clock.install() }),
    app.phone('member', { screen: 'more' }),
  ]);
  await press(top, /^Rivaderir Evavar/);
  await press(top, 'Publish highlights');
  await top.getByLabel('Title people will see').fill('A good month');
  // Before it is published the next one has begun.
  const [year, month] = dayKey().split('-').map(Number);
  await top.clock.setSystemTime(new Date(year!, month!, 1, 12));
  await returnTo(top);
  await press(top, 'Publish to the church');
  await top.getByText(/^Published\./).waitFor();
  await press(member, /^Celebrating/);
  await member.getByRole('heading', { name: 'A good month' }).waitFor();
  await member.getByLabel('731', { exact: true }).first().waitFor();
});

const FOLLOW_UP = `activity_type = 'follow_up' and status = 'submitted'`;

test('a report whose list got lost on the way needs only another press; a deleted one says so', async () => {
  const shepherd = await enter('shepherd');
  await press(shepherd, 'Submit a report');
  await press(shepherd, /^Orvane Communities/);
  await press(shepherd, new RegExp(UNIT.name));
  await unlock(shepherd);
  await shepherd.getByRole('radio', { name: 'Follow-up visits' }).click();
  // A save that ends after its form was closed leaves alone what has been written since.
  const held = new Promise<Route>(
    (hold) => void shepherd.route('**/rpc/sc_save_activity', hold, { times: 1 }),
  );
  await press(shepherd, 'Save draft');
  const saving = await held;
  await press(form(shepherd), 'Close');
  await form(shepherd).waitFor({ state: 'detached' });
  await press(shepherd, new RegExp(UNIT.name));
  await unlock(shepherd);
  await shepherd.getByLabel('Meeting location').fill('At the gate');
  await saving.continue();
  await expect
    .poll(() => keptOn(shepherd, 'report-drafts-v1'))
    .toMatchObject([[{ report: expect.any(String), figures: { location: 'At the gate' } }]]);
  await tab(shepherd, 'Who came');
  await shepherd.getByRole('checkbox', { name: 'Olivia Nakabugo' }).click();
  await tab(shepherd, 'Review & send');
  await shepherd.route('**/rpc/sc_set_attendance', (route) => route.abort());
  await press(shepherd, 'Send for approval');
  await shepherd.getByText(/^Report saved, but the list of who came was not/).waitFor();
  // Whoever is ticked meanwhile counts in the report that is stored already.
  await tab(shepherd, 'Who came');
  await shepherd.getByRole('checkbox', { name: 'Prossy Adong' }).click();
  await tab(shepherd, 'Review & send');
  await press(shepherd, 'Send for approval');
  const totals = async () => {
    const { rows } = await app.host.db.as(null, (tx) =>
      tx.query<{ total: string }>(`select data ->> 'attendance' as total from sc_reports where ${FOLLOW_UP}`),
    );
    return rows.map(({ total }) => total);
  };
  await expect.poll(totals).toEqual(['2']);
  await shepherd.getByText(/^Report saved, but the list of who came was not/).waitFor();
  await shepherd.unroute('**/rpc/sc_set_attendance');
  await press(shepherd, 'Send for approval');
  await shepherd.getByText('Report submitted successfully!').waitFor();
  await shepherd.getByText('Back to reports').click();
  await press(shepherd, 'Back');

  const sent = shepherd.getByRole('button', { name: new RegExp(`^${UNIT.name}.*Follow-up visits`, 's') });
  await sent.waitFor();
  await app.host.db.run(`delete from sc_reports where ${FOLLOW_UP}`);
  await sent.click();
  await shepherd.getByText('This report is no longer here').waitFor();
});

test('a report that arrives after a newer one is dropped; one returned meanwhile is sent anew', async () => {
  const leader = await enter('leader');
  await press(leader, 'Submit a report');
  await press(leader, /^Orvane Communities/);
  await press(leader, /Kikoni Community/);
  await leader.getByRole('radio', { name: 'Follow-up visits' }).click();
  await tab(leader, 'Who came');
  await leader.getByRole('checkbox', { name: 'Norah Namayanja' }).click();
  await tab(leader, 'Review & send');
  const SAVE = '**/rpc/sc_save_activity';
  const held = new Promise<Route>((hold) => void leader.route(SAVE, hold, { times: 1 }));
  await press(leader, 'Send for approval');
  const first = await held;
  await press(form(leader), 'Close');
  await form(leader).waitFor({ state: 'detached' });
  await press(leader, /Kikoni Community/);
  await leader.getByLabel('Meeting location').fill('Room 9');
  await tab(leader, 'Review & send');
  await leader.route('**/rpc/sc_set_attendance', (route) => route.abort());
  await press(leader, 'Send for approval');
  await leader.getByText(/^Report saved, but the list of who came was not/).waitFor();
  const late = leader.waitForResponse(SAVE);
  await first.continue();
  expect((await late).ok()).toBe(false);

  const REPORT = `unit_id = (select id from sc_units where name = 'Kikoni Community') and activity_type = 'follow_up'`;
  await app.host.db.run(`update sc_reports set status = 'returned', updated_at = now() where ${REPORT}`);
  await leader.unroute('**/rpc/sc_set_attendance');
  await press(leader, 'Send for approval');
  await leader.getByLabel(/^What did you correct/).fill('Nothing was wrong');
  await press(leader, 'Send for approval');
  await leader.getByText('Report submitted successfully!').waitFor();
  const { rows } = await app.host.db.as(null, (tx) =>
    tx.query(`select status, data ->> 'location' as place from sc_reports where ${REPORT}`),
  );
  expect(rows).toEqual([{ status: 'submitted', place: 'Room 9' }]);
});

test('of what two leaders write at the same time nothing is lost', async () => {
  const [one, two] = await Promise.all([enter('leader'), enter('administrator')]);
  await press(one, 'Submit a report');
  await press(one, /^Orvane Communities/);
  await press(one, /Kikoni Community/);
  await one.getByRole('radio', { name: 'Discipleship session' }).click();
  await one.getByLabel('Meeting location').fill('Room 4');
  await press(one, 'Save draft');
  await form(one).waitFor({ state: 'detached' });
  for (const _ of ['the ministries', 'the reports']) await press(one, 'Back');

  const other = await enter('leader');
  const goOn = async (page: Page) => {
    await page.getByRole('button', { name: /^Kikoni Community.*Discipleship/s }).click();
    await press(page, 'Continue this report');
  };
  const save = async (page: Page, field: string, text: string) => {
    await page.getByLabel(field).fill(text);
    await press(page, 'Save draft');
  };
  await Promise.all([one, other].map(goOn));
  await save(other, 'Started', '5 pm');
  await form(other).waitFor({ state: 'detached' });
  // On a slow network what was saved is still to be read again when its author goes on.
  await one.route(/sc_reports\?.*order=/, () => {});
  await save(one, 'Meeting location', 'Room 5');
  await form(one).waitFor({ state: 'detached' });
  await one.route(/sc_reports\?.*&id=eq/, () => {});
  await goOn(one);
  expect(await one.getByLabel('Started').inputValue()).toBe('5:00 PM');
  await one.unrouteAll();
  await goOn(other);
  await save(one, 'Meeting location', 'Room 6');
  await form(one).waitFor({ state: 'detached' });
  await save(other, 'Meeting location', 'Room 7');
  await other.getByText(/^This report has been changed since you opened it/).waitFor();
  expect(await other.getByLabel('Meeting location').inputValue()).toBe('Room 7');

  // The unit that is chosen at first is one where the coordinator may add somebody.
  await tab(one, 'People');
  await press(one, 'Add a person');
  const added = one.getByRole('dialog', { name: 'Add a person' });
  await added.getByLabel('Full name').fill('Yusuf Lule');
  await press(added, 'Add person');
  await added.waitFor({ state: 'detached' });

  for (const page of [one, two]) {
    await tab(page, 'People');
    // The page before may name her, too.
    await page
      .getByRole('button', { name: /^Norah Namayanja/ })
      .last()
      .click();
    await press(page, 'Edit details');
  }
  const note = /^Short note/;
  await one.getByRole('radio', { name: 'Student' }).click();
  await one.getByLabel(note).fill('Lives in room 4.');
  await press(one, 'Save');
  await one.getByText('Lives in room 4.').waitFor();
  await two.getByLabel(note).fill('Sings alto.');
  await press(two, 'Save');
  await two.getByText(/Yours now stands under theirs/).waitFor();
  await press(two, 'Save');
  await two.getByText(/^Lives in room 4\.\s+Sings alto\.$/).waitFor();
  await two
    .getByRole('dialog')
    .getByText(/^Student\s· /)
    .waitFor();
});

test('whoever is sent to the reports sees their top, and the tab finds them as they were left', async () => {
  const top = await enter('administrator');
  const choice = top.getByRole('radio', { name: 'My reports' });
  const place = async () => (await choice.boundingBox())!.y;
  await top
    .getByRole('button', { name: /^Sunday Service/ })
    .first()
    .hover();
  await top.mouse.wheel(0, 900);
  await expect.poll(place).toBeLessThan(0);
  await tab(top, 'Overview');
  await tab(top, 'Reports');
  expect(await place()).toBeLessThan(0);
  await tab(top, 'Overview');
  await press(top, /^Baptisms: /);
  await expect.poll(place).toBeGreaterThan(0);

  // "Nothing waiting for you" would be wrong: the search hides them.
  await top.getByRole('radio', { name: /^For my approval/ }).click();
  await top.getByLabel('Search OC, campus, branch or shepherd').fill('Nobody’s report');
  await top.getByText('No reports found').waitFor();
});

test('a report that was finished in another window of the browser takes the place of its beginning', async () => {
  const page = await enter('leader');
  await press(page, 'Submit a report');
  await press(page, /^Orvane Communities/);
  await press(page, /Kikoni Community/);
  const write = async (there: Page, words: string) => {
    await there.getByLabel('Meeting location').fill(words);
    await expect
      .poll(async () => JSON.stringify(await keptOn(page, 'report-drafts-v1')), { timeout: 9000 })
      .toContain(words);
  };
  await write(page, 'Room');
  const other = await page.context().newPage();
  await other.goto(app.host.url);
  await press(other, 'Open menu');
  await enterArea(other);
  await press(other, 'Go on');
  await write(other, 'Room 8, behind the kitchen');
  await returnTo(page);
  const location = page.getByLabel('Meeting location');
  await expect.poll(() => location.inputValue()).toBe('Room 8, behind the kitchen');
});

test('finance verifies what was collected at a service', async () => {
  const finance = await enter('finance');
  await finance
    .getByRole('button', { name: /^Sunday Service/ })
    .first()
    .click();
  await press(finance, 'Verify collections');
  await finance.getByText('Verify collections').waitFor({ state: 'detached' });
  await finance.getByText(/^Collections verified by finance\s· Moses/).waitFor();

  // Whoever reviews the service as well keeps the note that they have begun.
  await press(finance, 'Close');
  await app.host.db.run(`
    update sc_units set supervisor_id = '${idOf('moses')}' where kind = 'service';
    update sc_reports set status = 'submitted', updated_at = now() where kind = 'service';
    update sc_collections set verified_at = null`);
  await finance
    .getByRole('button', { name: /^Sunday Service/ })
    .first()
    .click();
  const note = finance.getByLabel(/^Note to the shepherd/);
  await note.fill('Who counted?');
  await press(finance, 'Verify collections');
  await finance.getByText('Verify collections').waitFor({ state: 'detached' });
  expect(await note.inputValue()).toBe('Who counted?');
});

/** Reads a CSV file as a spreadsheet does. */
function table(text: string): string[][] {
  const lines: string[][] = [[]];
  for (const [, quoted, plain, end] of text.matchAll(/(?:"((?:[^"]|"")*)"|([^",\n]*))(,|\n|$)/g)) {
    lines.at(-1)!.push(quoted?.replaceAll('""', '"') ?? plain ?? '');
    if (end === '\n') lines.push([]);
    if (end === '') break;
  }
  return lines;
}
