import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { idOf } from '../tools/seed/people.ts';
import { type App, atRest, finger, type Spot, shoot, startApp } from './app.ts';
import { forEveryTry } from './tries.ts';

const HINT = 'Tap any word to see its meaning, root and grammar.';

let app: App;
forEveryTry(async () => {
  app = await startApp({ bibles: true });
  return app;
});

const verse = (page: Page, n: number) => page.getByRole('button', { name: new RegExp(`^Verse ${n}\\.`) });
/** Taps a verse at its first words, since its cross-references are links of their own. */
const tap = (page: Page, n: number) => verse(page, n).click({ position: { x: 60, y: 20 } });
const act = (page: Page, name: string) => page.getByRole('button', { name, exact: true }).click();

async function openBible(page: Page): Promise<void> {
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click();
  await verse(page, 1).waitFor();
}

async function openChapter(page: Page, book: string, chapter: number): Promise<void> {
  await page.getByRole('button', { name: /Choose a book/ }).click();
  await page.getByRole('textbox', { name: 'Find a book' }).fill(book);
  await page.getByRole('button', { name: new RegExp(`^${book}, \\d+ chapters$`) }).click();
  // The open book's own chapters stand behind it.
  const picker = page.getByRole('dialog');
  await picker.getByRole('button', { name: `Chapter ${chapter}`, exact: true }).click();
}

test('a member marks verses and words, takes a change back, and finds it all again', async () => {
  const page = await app.phone('member');
  await openBible(page);
  await tap(page, 3);
  await tap(page, 4);
  await page.getByText('John 1:3-4', { exact: true }).waitFor();
  await act(page, 'Highlight Ocean');
  await page.getByText('Highlighted · kept forever').waitFor();
  await act(page, 'Undo');
  await page.getByText('Undone').waitFor();

  // A touch beside the sheet, later than a double tap, closes it: the words are there when it opens again. So are
  // fewer ones in place of a note, and those that were begun about another verse before.
  const note = page.getByRole('textbox', { name: 'Note' });
  const begin = async (n: number, name: string, words: string) => {
    await tap(page, n);
    await act(page, name);
    await note.fill(words);
    await page.waitForTimeout(600);
    await page.mouse.click(195, 20);
    await note.waitFor({ state: 'detached' });
  };
  await begin(1, 'Note', 'Before all things.');
  for (const [name, words] of [
    ['Note', 'In the beginning there was no one else.'],
    ['Note ✓', 'He was never alone.'],
  ] as const) {
    await begin(2, name, words);
    await tap(page, 2);
    await act(page, name);
    expect(await note.inputValue()).toBe(words);
    await act(page, 'Save');
    await note.waitFor({ state: 'detached' });
  }
  await tap(page, 1);
  await act(page, 'Note');
  expect(await note.inputValue()).toBe('Before all things.');
  // A full one takes no more letters, wherever they are typed: its end would go for them.
  const full = `${'And '.repeat(148)}the end.`;
  await note.fill(full);
  await note.press('Control+Home');
  await note.pressSequentially('So');
  expect(await note.inputValue()).toBe(full);
  await page.keyboard.press('Escape');
  await note.waitFor({ state: 'detached' });
  await tap(page, 2);
  await act(page, 'On fire');

  await verse(page, 4).hover({ position: { x: 62, y: 20 } });
  await page.mouse.down();
  await page.getByText('“him”', { exact: true }).waitFor();
  await page.mouse.up();
  await act(page, 'Highlight Rose');
  await page.getByText('Words highlighted').waitFor();
  await shoot(page, 'bible-marks');

  await page.reload();
  await openBible(page);
  await page.getByRole('button', { name: /^Verse 2\..*On fire\. Has a note$/ }).waitFor();
  await act(page, 'My verses');
  const list = page.getByRole('dialog', { name: 'My verses' });
  await list.getByText('All 2').waitFor();
  await list.getByText('He was never alone.').click();
  await list.waitFor({ state: 'detached' });
});

test('a note and a colour that two phones put on one verse are both there, though one had no network', async () => {
  const [noting, colouring] = [await app.phone('friend'), await app.phone('friend')];
  await openBible(noting);
  await openBible(colouring);
  await noting.context().setOffline(true);
  await tap(noting, 2);
  await act(noting, 'Note');
  await noting.getByRole('textbox', { name: 'Note' }).fill('With God.');
  await act(noting, 'Save');
  await noting.getByRole('button', { name: /^Verse 2\..*Has a note$/ }).waitFor();
  await tap(colouring, 2);
  await act(colouring, 'Highlight Ocean');
  const stored = async () => {
    const { rows } = await app.host.db.as(null, (tx) =>
      tx.query<{ mark: object }>(`select data -> '42:0:2' as mark from bible_marks where user_id = $1`, [
        idOf('joan'),
      ]),
    );
    return rows[0]?.mark;
  };
  await expect.poll(stored).toMatchObject({ color: 'sky' });
  await noting.context().setOffline(false);
  await noting.reload();
  // It reads and sends the marks.
  await openBible(noting);
  await expect.poll(stored).toMatchObject({ color: 'sky', note: 'With God.' });
});

test('a reader goes through chapters, versions and the original words, and comes back to the same place', async () => {
  const page = await app.phone('friend');
  await openBible(page);
  // What reaches over the edge would let the browser move the whole screen aside.
  const main = page.getByRole('main');
  const over = () => main.evaluate(({ scrollWidth, clientWidth }) => scrollWidth - clientWidth);
  expect(await atRest(over)).toBe(0);
  // It moves down for as long as verses above it are still being drawn.
  const next = page.getByRole('button', { name: 'Next chapter' });
  await next.scrollIntoViewIfNeeded();
  await atRest(() => next.boundingBox());
  await next.click();
  await page.getByRole('button', { name: /^John chapter 2\./ }).waitFor();
  expect(await verse(page, 1).innerText()).toContain('third day');

  await page.getByRole('tab', { name: /^English, KJV/ }).click();
  await page.getByRole('button', { name: /Young's Literal Translation/ }).click();
  await page.getByRole('tab', { name: /^English, YLT/ }).waitFor();
  await page.getByRole('tab', { name: 'Greek interlinear' }).click();
  await page.getByText(HINT).waitFor();
  await shoot(page, 'bible-greek');

  await page.reload();
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click();
  await page.getByRole('button', { name: /^John chapter 2\./ }).waitFor();
  await page.getByText(HINT).waitFor();
});

test('a student looks up a Greek and a Hebrew word, and reads a linked verse', async () => {
  const page = await app.phone('friend');
  await openBible(page);
  const study = page.getByRole('dialog', { name: 'Word study' });
  const look = async (view: string, word: string, meaning: RegExp) => {
    await page.getByRole('tab', { name: view }).click();
    await page.getByRole('button', { name: word }).first().click();
    await study.getByText(meaning).first().waitFor();
    await study.getByText('Lexicon: STEP Bible (CC BY 4.0)').waitFor();
    await page.keyboard.press('Escape');
    await study.waitFor({ state: 'detached' });
  };
  await look('Greek interlinear', 'G3056', /Noun\s· Nominative\s· Singular\s· Masculine/);
  await openChapter(page, 'Psalms', 117);
  await act(page, 'Read the whole chapter');
  await look('Hebrew interlinear', 'H1984', /Verb\s· Piel\s· Imperative/);

  await page.getByRole('tab', { name: /^English/ }).click();
  await verse(page, 1).getByRole('link', { name: 'Rom 15:11' }).click();
  const linked = page.getByRole('dialog', { name: 'Linked verse' });
  await linked.getByText(/Praise the Lord, all ye Gentiles/).waitFor();
  await linked.getByText('Cross-references: OpenBible.info (CC BY)').waitFor();
});

test('without a connection a member reads for the streak, searches and tags, and keeps it all', async () => {
  const page = await app.phone('member');
  await openBible(page);
  await page.route(/\/(auth|rest|storage|functions|realtime)\/v1\//, (route) => route.abort());
  await page.reload();
  await openBible(page);
  await openChapter(page, 'Psalms', 117);
  await act(page, 'Read the whole chapter');
  // Two verses take twelve seconds. Whoever writes by then isn't broken off.
  await tap(page, 1);
  await act(page, 'Note');
  await page.getByRole('textbox', { name: 'Note' }).waitFor();
  await page.getByLabel('Bible streak 1 days', { exact: true }).waitFor({ timeout: 20_000 });
  const amen = page.getByRole('button', { name: 'Amen' });
  expect(await atRest(() => amen.count())).toBe(0);
  await page.keyboard.press('Escape');
  await amen.click();

  await act(page, 'Search the Bible');
  await page.getByRole('textbox', { name: 'Search words' }).fill('Shibboleth');
  await page.getByText('Judges 12:6').click();
  await tap(page, 6);
  await act(page, 'Tag');
  await page.getByRole('textbox', { name: 'Tag' }).fill('One word');
  await act(page, 'Save');
  await page.getByText('Tag saved').waitFor();

  await page.reload();
  await page.getByRole('navigation').getByRole('button', { name: 'Bible' }).click();
  await page.getByLabel('Your tag: One word').waitFor();
  await page.getByRole('button', { name: 'Bible streak 1 days', exact: true }).waitFor();
});

test('the longest chapter scrolls without a gap, and a verse picked in it comes into view', async () => {
  const page = await app.phone('member');
  await openBible(page);
  await openChapter(page, 'Psalms', 119);
  await page.getByRole('button', { name: 'Verse 150', exact: true }).click();
  const top = () =>
    page.evaluate(
      () => document.querySelector('[aria-label^="Verse 150."]')?.getBoundingClientRect().y ?? -1,
    );
  await expect.poll(top, { timeout: 15_000 }).toBeGreaterThan(100);
  await expect.poll(top).toBeLessThan(500);

  const frames = page.evaluate(async () => {
    const seen = { verse: 0, nothing: 0 };
    for (const end = performance.now() + 1500; performance.now() < end; ) {
      await new Promise(requestAnimationFrame);
      const found = document.elementFromPoint(195, 480)?.closest('[aria-label^="Verse "]');
      seen[found ? 'verse' : 'nothing']++;
    }
    return seen;
  });
  await page.mouse.move(195, 480);
  for (let i = 0; i < 20; i++) await page.mouse.wheel(0, -500);
  const { verse: drawn, nothing } = await frames;
  expect(nothing).toBeLessThan(0.05 * drawn);
});

test('a picked verse comes into view again when a panel closes; whoever picked none stays where they have read to', async () => {
  const page = await app.phone('member');
  await openBible(page);
  const top = () =>
    page.evaluate(() => {
      const rows = [...document.querySelectorAll('main [aria-label^="Verse "]')];
      const first = rows.find((row) => row.getBoundingClientRect().bottom > 200);
      return Number(first?.getAttribute('aria-label')?.match(/\d+/)?.[0]);
    });
  const readOn = async () => {
    const from = await atRest(top);
    await page.mouse.move(195, 480);
    for (let i = 0; i < 8; i++) await page.mouse.wheel(0, 400);
    await expect.poll(top).toBeGreaterThan(from + 8);
    return atRest(top);
  };
  const lookAtSize = async () => {
    await act(page, 'Text size');
    await page.getByText('LETTERING').waitFor();
    await page.keyboard.press('Escape');
    await page.waitForTimeout(1500);
  };
  await openChapter(page, 'Psalms', 119);
  await page.getByRole('button', { name: 'Verse 100', exact: true }).click();
  await expect.poll(top, { timeout: 15_000 }).toBeGreaterThan(96);
  await readOn();
  await lookAtSize();
  // It comes there in steps, with rests between them.
  await expect.poll(async () => Math.abs((await atRest(top)) - 98)).toBeLessThan(4);

  await openChapter(page, 'Psalms', 78);
  await act(page, 'Read the whole chapter');
  await expect.poll(top).toBe(1);
  const place = await readOn();
  await lookAtSize();
  expect(await top()).toBe(place);
  // However often they look at the Hebrew: each time it began a verse or two further up.
  const tops: number[] = [];
  for (let times = 0; times < 3; times++) {
    await page.getByRole('tab', { name: 'Hebrew interlinear' }).click();
    await page.getByText(HINT).waitFor({ state: 'attached' });
    await page.waitForTimeout(2500);
    await shoot(page, 'bible-place-hebrew');
    await page.getByRole('tab', { name: /^English/ }).click();
    await expect.poll(async () => Math.abs((await atRest(top)) - place), { timeout: 10_000 }).toBeLessThan(4);
    tops.push(await top());
  }
  expect(new Set(tops).size).toBe(1);
});

test('words chosen far down in a long verse stand above the bar, also on a phone that was turned', async () => {
  for (const [width, height] of [
    [360, 740],
    [740, 360],
  ] as const) {
    const page = await app.phone('member', { width, height });
    await openBible(page);
    await openChapter(page, 'Esther', 8);
    await act(page, 'Read the whole chapter');
    await verse(page, 9).evaluate((it) => it.scrollIntoView({ block: 'end' }));
    const spot = await atRest(() =>
      verse(page, 9).evaluate((it): Spot => {
        const texts = document.createTreeWalker(it, NodeFilter.SHOW_TEXT);
        const word = document.createRange();
        while (texts.nextNode()) {
          const at = texts.currentNode.textContent!.lastIndexOf('language.');
          if (at < 0) continue;
          word.setStart(texts.currentNode, at);
          word.setEnd(texts.currentNode, at + 9);
        }
        const { x, y, width: wide, height: high } = word.getBoundingClientRect();
        return [x + wide / 2, y + high / 2];
      }),
    );
    await finger(page, [spot], () => page.getByText('“language.”', { exact: true }).waitFor());
    const isSeen = () =>
      page.getByText('language.', { exact: true }).evaluate((it) => {
        const { x, y, width: wide, height: high } = it.getBoundingClientRect();
        return it.contains(document.elementFromPoint(x + wide / 2, y + high / 2));
      });
    await expect.poll(isSeen).toBe(true);
    await shoot(page, `bible-long-${width}`);
    await page.context().close();
  }
});

test('the second half of a double tap on a verse paints nothing, though the bar has come under the finger', async () => {
  const page = await app.phone('friend');
  await openBible(page);
  await tap(page, 3);
  const sunshine = page.getByRole('button', { name: 'Highlight Sunshine' });
  const { x, y, width, height } = (await atRest(() => sunshine.boundingBox()))!;
  await act(page, 'Clear selection');
  await sunshine.waitFor({ state: 'detached' });
  const spot: Spot = [x + width / 2, y + height / 2];
  // Its own words take the finger, no link at their end.
  await verse(page, 5).evaluate((it, down) => {
    for (let at = it.parentElement; at; at = at.parentElement)
      at.scrollBy(0, it.getBoundingClientRect().y + 20 - down);
  }, spot[1]);
  await page.waitForTimeout(600);
  await finger(page, [spot]);
  await sunshine.waitFor();
  await finger(page, [spot]);
  expect(await atRest(() => page.getByText('Highlighted · kept forever').count())).toBe(0);
  expect(await verse(page, 5).getAttribute('aria-pressed')).toBe('true');
});

test('the finger that held a word presses nothing when it lets go', async () => {
  const page = await app.phone('friend');
  await openBible(page);
  await page.mouse.move(195, 480);
  await page.mouse.wheel(0, 700);
  await atRest(() => verse(page, 7).boundingBox());
  // Where the bar will have its first colour, a verse still stands.
  await tap(page, 7);
  const sunshine = page.getByRole('button', { name: 'Highlight Sunshine' });
  const colour = (await atRest(() => sunshine.boundingBox()))!;
  await act(page, 'Clear selection');
  const spot: Spot = [colour.x + colour.width / 2, colour.y + colour.height / 2];
  // The bar takes a moment to leave, and would take the finger.
  const hit = () =>
    page.evaluate(
      ([x, y]) => document.elementFromPoint(x, y)?.closest('[aria-label^="Verse "]') !== null,
      spot,
    );
  await expect.poll(hit).toBe(true);
  await finger(page, [spot], () => page.getByRole('button', { name: 'Whole verse' }).waitFor());
  await page.waitForTimeout(300);
  expect(await page.getByText('Words highlighted').count()).toBe(0);
  await act(page, 'Cancel');

  // The list may move under the finger, which then lets go over the next line of its own verse.
  await verse(page, 7).evaluate((it) => it.scrollIntoView({ block: 'start' }));
  const { x, y } = (await atRest(() => verse(page, 7).boundingBox()))!;
  const chosen = page.getByText('“same”', { exact: true });
  await finger(page, [[x + 85, y + 20]], async () => {
    await chosen.waitFor();
    await page.getByText('same', { exact: true }).evaluate((it) => {
      for (let at = it.parentElement; at; at = at.parentElement) at.scrollBy(0, 30);
    });
  });
  expect(await atRest(() => chosen.count())).toBe(1);
});
