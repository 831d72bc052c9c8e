import type { BrowserContext, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { type App, atHome, finger, returnTo, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

let app: App;
forEveryTry(async () => {
  app = await startApp();
  return app;
});

const choose = (page: Page, how: string) =>
  page.frameLocator('iframe').getByRole('button', { name: how, exact: true }).click();

test('a member gives, the provider alone says whether the money came, and the receipt is there', async () => {
  // Nothing is taken before the backend has said so; a later silence closes nothing.
  const silence = async (context: BrowserContext) => {
    await context.route('**/functions/v1/give', (route) =>
      route.request().postData()?.includes('"status"') ? route.abort() : route.fallback(),
    );
  };
  const page = await app.phone('member', { screen: 'give', prepare: silence });
  // The tab bar has a button of the same name, below.
  const give = (text: string) => page.getByRole('button', { name: text, exact: true }).first();
  await give('Coming soon').waitFor();
  await page.context().unroute('**/functions/v1/give');
  await returnTo(page);
  await give('Coming soon').waitFor({ state: 'detached' });
  await silence(page.context());
  await returnTo(page);
  await page.getByRole('heading', { name: 'I am giving' }).waitFor();
  await give('Give').click();
  await page.getByText('Enter an amount.').waitFor();
  await page.getByRole('radio', { name: 'Thanksgiving' }).click();
  // Key by key: three figures behind a comma are thousands, two are cents.
  const amount = page.getByRole('textbox', { name: 'Amount', exact: true });
  for (const [keys, given] of [
    ['1,000,000', '1,000,000'],
    ['12.50', '12'],
    ['12,50', '12'],
  ] as const) {
    await amount.clear();
    await amount.pressSequentially(keys);
    await give(`Give UGX ${given}`).waitFor();
  }
  // A keyboard that composes figures writes them once.
  await amount.fill('');
  const keyboard = await page.context().newCDPSession(page);
  for (const text of ['5', '54', '543', '5432'])
    await keyboard.send('Input.imeSetComposition', { text, selectionStart: 4, selectionEnd: 4 });
  await keyboard.send('Input.insertText', { text: '5432' });
  await give('Give UGX 5,432').waitFor();
  // A figure in the middle is corrected where it stands.
  await amount.fill('1150000');
  for (const key of [...Array(6).fill('ArrowLeft'), 'Backspace', '2', '3']) await amount.press(key);
  await give('Give UGX 12,350,000').waitFor();
  await page.getByRole('button', { name: '50,000', exact: true }).click();

  await give('Give UGX 50,000').click();
  await page.getByRole('dialog', { name: 'Pay with mobile money' }).waitFor();
  // Past "Close" the keys lead into the provider's page.
  for (const key of ['Tab', 'Tab']) await page.keyboard.press(key);
  expect(await page.evaluate(() => document.activeElement?.tagName)).toBe('IFRAME');
  await choose(page, 'Go back without paying');
  await page.getByText('We have not seen your payment yet.', { exact: false }).waitFor();
  // The pages that the payer saw must not take the presses of the back button.
  await page.goBack();
  await atHome(page);
  await page.getByRole('navigation').getByRole('button', { name: 'Give' }).click();

  await give('Give UGX 50,000').click();
  // The provider's next page comes while a finger still lies beside its buttons: taps count all the same, as below.
  await page.frameLocator('iframe').getByRole('button', { name: 'Pay', exact: true }).waitFor();
  const checkout = page.frames().at(-1)!;
  await finger(page, [[20, 500]], () => checkout.goto(checkout.url()));
  await choose(page, 'Pay');
  // The thanks stand at the top of the page, far above the button that was tapped.
  const thanks = page.getByText('Thank you! Your gift was received.');
  await thanks.waitFor();
  await expect.poll(async () => (await thanks.boundingBox())?.y ?? -1).toBeGreaterThan(0);
  await give('Give').waitFor();
  await amount.tap();
  expect(await amount.evaluate((it) => it === document.activeElement)).toBe(true);
  // The next answer is lower than the thanks, in whose place it stands: a browser scrolls by itself then.
  await page.getByRole('button', { name: '20,000', exact: true }).click();
  await give('Give UGX 20,000').click();
  await choose(page, 'Go back without paying');
  const unseen = page.getByText('We have not seen your payment yet.', { exact: false });
  await expect.poll(async () => (await unseen.boundingBox())?.y ?? -1).toBeGreaterThan(0);

  await page
    .getByRole('button', { name: /Thanksgiving.*Received/ })
    .first()
    .tap();
  const receipt = page.getByRole('dialog', { name: 'Receipt' });
  await receipt.getByText('UGX 50,000').waitFor();
  expect(await receipt.textContent()).toContain('ho-');
  await page.goBack();
  await receipt.waitFor({ state: 'hidden' });
});

test('a gift is received although the app was closed while it was paid, and the provider said nothing', async () => {
  const page = await app.phone('friend', { screen: 'give' });
  await page.getByRole('button', { name: '20,000', exact: true }).click();
  await page.getByRole('button', { name: 'Give UGX 20,000', exact: true }).click();
  const checkout = await page.locator('iframe').getAttribute('src');
  await page.reload();
  // The provider's notice comes long after the member.
  await fetch(checkout!, {
    method: 'POST',
    body: new URLSearchParams({ choice: 'late' }),
    redirect: 'manual',
  });
  await page.getByRole('navigation').getByRole('button', { name: 'Give' }).click();
  await page.getByRole('button', { name: /Offering.*Received/ }).waitFor();
});
