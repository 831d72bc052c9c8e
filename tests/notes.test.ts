import type { Page, Route } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf, SIGN_INS } from '../tools/seed/people.ts';
import { type App, atRest, finger, keptOn, returnTo, shoot, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

/** An offline phone asks again every 30 seconds; a tap on the line about the backup asks at once. */
const LONG = { timeout: 15_000 };

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const act = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).click();
const paper = (page: Page) => page.frameLocator('iframe');
const text = (page: Page) => paper(page).getByRole('textbox', { name: 'Note' });

async function tool(page: Page, tab: string, name: string): Promise<void> {
  await paper(page).getByRole('tab', { name: tab }).click();
  await paper(page).getByRole('button', { name, exact: true }).click();
}

async function more(page: Page, row: string | RegExp): Promise<void> {
  await act(page, 'More options');
  await page.getByRole('dialog').getByText(row).click();
}

test('a note with a verse, a picture and a voice memo outlives a lost network and reaches another phone', async () => {
  const page = await app.phone('member', { screen: 'notes' });
  await page.getByText('Backed up to your account').waitFor(LONG);
  await act(page, 'New note');
  await act(page, 'Blank note');
  await text(page).waitFor();
  await expect.poll(() => text(page).evaluate((area) => area === document.activeElement)).toBe(true);
  await page.keyboard.type('- Grace\nPeace #sunday');
  await page.getByRole('textbox', { name: 'Title' }).fill('What the Lord said');

  await tool(page, 'Insert', 'Verse');
  await page.getByLabel('Bible reference').fill('Song Of Songs 2:1');
  await page.getByText('I am the rose of Sharon').waitFor();
  await page.getByLabel('Bible reference').fill('john 3:16');
  // On some days it is also the verse of the day.
  await page.getByRole('dialog').getByText('For God so loved').waitFor();
  await act(page, 'Insert verse');
  await text(page).getByText('” John 3:16 (KJV)').waitFor();

  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), tool(page, 'Insert', 'Picture')]);
  await chooser.setFiles('supabase/seed/notes/window.webp');
  await page.getByLabel(/^Open picture/).waitFor();
  await tool(page, 'Insert', 'Voice');
  await page.getByText('Recording 0:01').waitFor();
  await act(page, 'Save');
  await page.getByText('Voice memo saved').waitFor();
  await act(page, 'Done editing');
  await page.getByLabel('Play voice memo').click();
  await page.getByLabel('Pause voice memo').waitFor();

  // The app is closed without a network, right after the last word.
  await page.context().setOffline(true);
  await act(page, 'Edit note');
  await text(page).getByText('Peace').click();
  await page.keyboard.press('End');
  await page.keyboard.type(' and joy');
  await act(page, 'Back to all notes');
  await page.getByText('Will back up when online.').waitFor(LONG);
  await page.getByText(/Grace Peace #sunday and joy “For God/).waitFor();
  await page.context().setOffline(false);
  // It may have asked by itself just now.
  await page.getByText(/Will back up when online|Backed up to/).click();
  await page.getByText('Backed up to your account').waitFor(LONG);

  const other = await app.phone('member', { screen: 'notes' });
  await act(other, 'Open note What the Lord said');
  await text(other).getByText('Peace #sunday and joy').waitFor();
  await more(other, 'Lock with fingerprint or PIN');
  await other.getByText('Note locked').waitFor();
  await act(other, 'Back to all notes');
  await other.getByText('Locked note').waitFor();
  await other.getByText('Backed up to your account').waitFor(LONG);

  // The lock comes in while the note is open here, and shuts nobody out.
  await act(page, 'Open note What the Lord said');
  await text(page).getByText('Peace #sunday and joy').waitFor();
  const comesIn = async () => {
    await returnTo(page);
    await act(page, 'More options');
    const rows = await page.getByRole('dialog').getByText('Remove lock').count();
    await page.getByRole('dialog').getByLabel('Close').click();
    await page.getByRole('dialog').waitFor({ state: 'detached' });
    return rows;
  };
  await expect.poll(comesIn, { ...LONG, interval: 500 }).toBe(1);
  expect(await text(page).getByText('Peace #sunday and joy').count()).toBe(1);

  // Left open for writing here, it shows what is written on the other phone.
  await act(page, 'Edit note');
  await act(other, 'Open note What the Lord said');
  await act(other, 'Edit note');
  await text(other).getByText('and joy').click();
  await other.keyboard.press('End');
  await other.keyboard.type(' today');
  const goesOn = async () => {
    await returnTo(page);
    return text(page).getByText('Peace #sunday and joy today').count();
  };
  await expect.poll(goesOn, { ...LONG, interval: 500 }).toBe(1);

  // Whoever leaves while a memo is being recorded finds it later.
  await tool(page, 'Insert', 'Voice');
  await page.getByText('Recording 0:01').waitFor();
  await act(page, 'Back to all notes');
  await page.getByText('Locked note').waitFor();
  await act(page, 'Open note What the Lord said');
  await expect.poll(() => page.getByLabel('Play voice memo').count(), LONG).toBe(2);
});

test('a verse of the Bible goes into a note, which is arranged and put back, and what was deleted comes back', async () => {
  const page = await app.phone('friend', { screen: 'bible' });
  await page.getByRole('button', { name: /^Verse 1\./ }).click({ position: { x: 60, y: 20 } });
  await act(page, 'Notebook');
  await page.getByText('New study note').click();
  await text(page).getByText('In the beginning').waitFor();
  await text(page).press('Control+End');
  await page.keyboard.type('•grace');
  await more(page, /^Arrange with Veyla/);
  await page.getByText(/^Arranged/).waitFor(LONG);
  await text(page).getByRole('listitem').getByText('grace').waitFor();
  await more(page, 'Undo the last change');
  await text(page).getByText('•grace').waitFor();
  await act(page, 'Back to all notes');
  await page.getByText('All notes 1').waitFor();
  await act(page, 'Open note John 1:1');
  await more(page, 'Move to trash');
  await page.getByText('Your notebook is ready').waitFor();
  await page.getByText('Trash', { exact: true }).click();
  await act(page, 'Open note John 1:1');
  await act(page, 'Restore');
  await act(page, 'Back to all notes');
  await page.getByText('All notes 1').click();
  await page.reload();
  await act(page, 'Notebook');
  await page.getByLabel('Open note John 1:1').waitFor();
});

test('the pen opens the notebook and no note that lies under it, and there a folder’s name stays whole', async () => {
  const kept = Array.from({ length: 8 }, (_, at) => {
    const note = { id: `lamp${at}`, title: 'Lamp', body: 'It burned for hours. '.repeat(8), fmt: 2 };
    return [`notes-v1/lamp${at}`, JSON.stringify(note)];
  });
  const size = { width: 360, height: 740 };
  const page = await app.phone('member', { ...size, screen: 'notes', kept: Object.fromEntries(kept) });
  await page.getByLabel('New note').waitFor();
  await act(page, 'Home');
  const pen = (await page.getByLabel('Open the notebook').boundingBox())!;
  // As long as a finger rests on a button, after which a browser clicks on what lies there by then.
  await finger(page, [[pen.x + 26, pen.y + 26]], () => page.waitForTimeout(120));
  await page.getByLabel('New note').or(page.getByLabel('Back to all notes')).waitFor();
  await page.waitForTimeout(500);
  expect(await page.getByLabel('New note').count()).toBe(1);

  await act(page, 'New note');
  await act(page, 'Blank note');
  // On a phone words give way and break where a browser lets them stand out.
  await page.addStyleTag({ content: '[aria-label^="Folder:"] * { min-width: 0 }' });
  const name = page.getByLabel('Folder: Personal').getByText('Personal');
  expect((await name.boundingBox())!.height).toBeLessThan(20);
  await page.context().close();
});

test('whoever follows a Bible reference of a long note comes back to it, and a verse that is added is in sight', async () => {
  const body = `${'On and on.\n'.repeat(60)}- Luke 24:32`;
  const note = { id: 'road', title: 'Road', body, fmt: 2, updatedAt: Date.now() };
  const page = await app.phone('leader', {
    screen: 'notes',
    kept: { 'notes-v1/road': JSON.stringify(note) },
  });
  const isInSight = (words: string) =>
    expect
      .poll(async () => (await text(page).getByText(words).boundingBox())!.y)
      .toBeLessThan(page.viewportSize()!.height);
  await act(page, 'Open note Road');
  await text(page).getByText('Luke 24:32').click();
  const next = page.getByRole('button', { name: /^Verse 33\. And they rose up/ });
  await atRest(() => next.boundingBox());
  await page.goBack();
  await isInSight('Luke 24:32');
  await act(page, 'Home');
  await page.goBack();
  await isInSight('Luke 24:32');

  await act(page, 'Bible');
  await next.click({ position: { x: 60, y: 20 } });
  await act(page, 'Notebook');
  await page.getByText('Road', { exact: true }).last().click();
  await isInSight('Luke 24:33');

  // The app stays open overnight.
  await act(page, 'Back to all notes');
  await page.getByText(/· Today/).waitFor();
  await page.clock.setSystemTime(Date.now() + 86_400_000);
  await returnTo(page);
  await page.getByText(/· Yesterday/).waitFor();
  await page.context().close();
});

test('a page that opens late takes no letter from who is writing in it by then', async () => {
  const page = await app.phone('leader', { screen: 'notes' });
  await act(page, 'New note');
  await act(page, 'Blank note');
  // Whoever writes the title isn't called away from it.
  await page.getByRole('textbox', { name: 'Title' }).fill('Late');
  await text(page).waitFor();
  await page.waitForTimeout(1000);
  await text(page).click();
  const left = await text(page).evaluate(async (area) => {
    let times = 0;
    area.addEventListener('blur', () => times++);
    // As a busy phone tells it, a while after the first tap.
    parent.postMessage({ page: JSON.stringify({ type: 'ready' }) }, '*');
    await new Promise((resolve) => setTimeout(resolve, 1000));
    return times;
  });
  expect(left).toBe(0);
  await page.context().close();
});

test('what two windows write in one note is there afterwards', async () => {
  const page = await app.phone('friend', { screen: 'notes' });
  await act(page, 'New note');
  await act(page, 'Blank note');
  await page.getByRole('textbox', { name: 'Title' }).fill('Sunday');
  await text(page).click();
  await page.keyboard.type('Grace');
  await act(page, 'Back to all notes');
  await act(page, 'Open note Sunday');
  const other = await page.context().newPage();
  await other.goto(app.host.url);
  await act(other, 'Notebook');
  await act(other, 'Open note Sunday');
  const windows = [page, other];
  for (const window of windows) {
    await act(window, 'Edit note');
    await text(window).getByText('Grace').click();
    await window.keyboard.press('End');
  }
  await page.keyboard.type(' first');
  await other.keyboard.type(' second');
  for (const window of windows) await act(window, 'Back to all notes');
  for (const window of windows) {
    await returnTo(window);
    for (const word of ['first', 'second']) await window.getByText(`Grace ${word}`).waitFor(LONG);
  }
  await shoot(other, 'notes-copy');
});

test('a window that is closed right after the last word has stored it', async () => {
  const page = await app.phone('leader', { screen: 'notes' });
  await act(page, 'New note');
  await act(page, 'Blank note');
  await page.getByRole('textbox', { name: 'Title' }).fill('Last words');
  const next = await page.context().newPage();
  await page.close({ runBeforeUnload: true });
  await next.goto(app.host.url);
  await act(next, 'Notebook');
  await next.getByLabel('Open note Last words').waitFor();
});

test('words that are typed while Veyla arranges stay, also those that the page has not told yet', async () => {
  const note = { id: 'points', title: 'Points', body: '•grace\n•peace', fmt: 2 };
  const page = await app.phone('leader', {
    screen: 'notes',
    kept: { 'notes-v1/points': JSON.stringify(note) },
  });
  const asked = new Promise<Route>((hold) => void page.route('**/functions/v1/assistant', hold));
  await act(page, 'Open note Points');
  await more(page, /^Arrange with Veyla/);
  const answer = await asked;
  await act(page, 'Edit note');
  await text(page).getByText('peace').click();
  await page.keyboard.press('End');
  // The pause after which the page tells never comes.
  await text(page).evaluate(() => Object.assign(window, { setTimeout: () => 0 }));
  await page.keyboard.type(' and joy');
  await answer.fulfill({ json: { text: '- grace\n- peace' } });
  await page.getByText('Veyla is arranging').waitFor({ state: 'detached' });
  // The phone's back button leaves the notebook, with the last words in it.
  await page.goBack();
  await act(page, 'Notebook');
  await page.getByLabel('Open note Points').getByText('peace and joy').waitFor();
});

test.each([
  ['is heard', 'finance', 'moses'],
  ['gets lost', 'shepherd', 'patience'],
] as const)(
  'what a deleted member left goes to nobody else when the answer %s',
  async (answer, who, name) => {
    const id = idOf(name);
    const kept = {
      [`notes-v1:${id}/${name}`]: JSON.stringify({ id: name, title: name, body: 'Secret', locked: true }),
      'bible-saved-v1': JSON.stringify({ '42:0:1': { note: name, at: Date.now() } }),
      'bible-saved-v1:owner': JSON.stringify({ first: id, last: id }),
    };
    const page = await app.phone(who, { screen: 'settings', kept });
    if (answer === 'gets lost')
      await page.route('**/functions/v1/account', (route) => route.fetch().then(() => route.abort()));
    const amount = page.getByRole('textbox', { name: 'Amount', exact: true });
    await act(page, 'Give');
    await amount.fill('77,000');
    await page.goBack();
    await act(page, 'Delete my account');
    await page.getByLabel('Type DELETE to confirm.').fill('DELETE');
    await page.getByRole('dialog').getByRole('button', { name: 'Delete my account' }).click();
    if (answer === 'gets lost') {
      await page.getByRole('dialog').getByText('No internet').waitFor();
      await act(page, 'Cancel');
      await act(page, 'Log out');
      await page.getByRole('button', { name: 'Log out' }).nth(1).click();
    }
    await page.getByText('Not now, look around first').click();
    await page.getByRole('button', { name: 'Give', exact: true }).last().click();
    expect(await amount.inputValue()).toBe('');
    await act(page, 'Home');
    await act(page, 'Notebook');
    await page.getByText('Sign in to back up your notes.').waitFor();
    await page.getByLabel(`Open note ${name}`).getByText('Locked note').waitFor(LONG);

    await page.reload();
    await page.getByRole('tab', { name: 'Sign in' }).click();
    const { email, password } = SIGN_INS.find((each) => each.who === 'administrator')!;
    await page.getByLabel('Email').fill(email);
    await page.getByLabel('Password', { exact: true }).fill(password);
    await page.keyboard.press('Enter');
    await page.getByLabel('Email').waitFor({ state: 'detached' });
    await act(page, 'Notebook');
    await page.getByText('Backed up to your account').waitFor(LONG);
    expect(await page.getByLabel(`Open note ${name}`).count()).toBe(0);
    await act(page, 'Bible');
    await expect
      .poll(() => keptOn(page, 'bible-saved-v1:owner'), LONG)
      .toMatchObject([{ last: idOf('esther') }]);
    expect(JSON.stringify(await keptOn(page, `bible-saved-v1:${idOf('esther')}`))).not.toContain(name);
  },
);
