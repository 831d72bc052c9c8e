import { readFile } from 'node:fs/promises';
import type { Browser, Page } from 'playwright-core';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { atRest } from './app.ts';
import { chance } from './chance.ts';
import { compose, drop, openNote, paste, picture, startBrowser, textOf, useTool } from './noteEditor.ts';

/** For a long run: `NOTE_STEPS=5000 NOTE_SEED=4 npx vitest run --config tests/vitest.config.ts noteEditor`. */
const STEPS = Number(process.env.NOTE_STEPS || 400);
const SEED = Number(process.env.NOTE_SEED || 1);
const LOOK_EVERY = 25;
const FACE = 'node_modules/@expo-google-fonts/special-elite/400Regular/SpecialElite_400Regular.ttf';

let browser: Browser;
beforeAll(async () => {
  browser = await startBrowser();
});
afterAll(() => browser?.close());

const newPage = (): Promise<Page> => browser.newPage({ viewport: { width: 390, height: 700 } });

const WORDS =
  'grace|Lord|a|I|of|#hope|John 3:16|**|_|==|- |* |# |## |1. |> |[] |/|:::|---|  |é|☀️|::center |[x](http://a.b)|~~x~~|<b>|&amp;|“quote”| | '
    .split('|')
    .concat('|');
const COMPOSED = ['grace', 'Lord', 'é', 'of the'];
const KEYS =
  'Enter Enter Enter Backspace Backspace Backspace Delete ArrowLeft ArrowRight ArrowUp ArrowDown Home End Shift+ArrowLeft Shift+ArrowRight Shift+ArrowUp Shift+ArrowDown Shift+Home Shift+End Shift+Enter Control+Backspace Control+Delete Control+b Control+z'.split(
    ' ',
  );
const TOOLS =
  'b i u s big small al ac ar clear undo undo redo ul ol check outdent indent quote fold hr date style:0 style:1 style:2 style:3 hl:y hl:g hl: color:r color:b color: cols:2 cols:3 cols:margin box:gold box:green table:2x3 rowp colp rowx colx link:a.b/c_d'.split(
    ' ',
  );
const PASTED = [
  'one',
  'first\nsecond\n\n- third',
  '# Title\n* star\n1. one\n| a | b |',
  'tab\there\r\nand',
  ':::\n::: box gold x',
];

/** Puts the caret into any word. */
const click = (page: Page, where: number) =>
  page.evaluate((at) => {
    const walker = document.createTreeWalker(document.getElementById('text')!, NodeFilter.SHOW_TEXT);
    const texts: Text[] = [];
    for (let text = walker.nextNode(); text; text = walker.nextNode()) texts.push(text as Text);
    const text = texts[at % (texts.length || 1)];
    if (text) getSelection()!.collapse(text, at % (text.length + 1));
  }, where);

test.each([SEED, SEED + 1, SEED + 2])(
  'what opens again is what was on the screen, however it was written (%i)',
  async (seed) => {
    const next = chance(seed);
    const pick = <Value>(list: readonly Value[]): Value => list[next(list.length)]!;
    const [page, again] = [await newPage(), await newPage()];
    await openNote(page, '');
    await page.evaluate(() => window.ed.focus());
    for (let step = 1; step <= STEPS; step++) {
      const turn = next(100);
      if (turn < 35) await page.keyboard.type(pick(WORDS));
      else if (turn < 45) await compose(page, pick(COMPOSED));
      else if (turn < 72) await page.keyboard.press(pick(KEYS));
      else if (turn < 90) await useTool(page, pick(TOOLS));
      else if (turn < 94) await paste(page, pick(PASTED));
      else if (turn < 99) await click(page, next(1000));
      else if (next(4) === 0) await page.keyboard.press('Control+a');
      if (step % LOOK_EVERY > 0) continue;
      await openNote(again, await textOf(page));
      expect(await picture(again), `step ${step}`).toEqual(await picture(page));
    }
    await Promise.all([page.close(), again.close()]);
  },
  Math.max(90_000, STEPS * 200),
);

type Act = (page: Page) => Promise<unknown>;
const type =
  (text: string): Act =>
  (page) =>
    page.keyboard.type(text);
const press =
  (key: string): Act =>
  (page) =>
    page.keyboard.press(key);
const tool =
  (key: string): Act =>
  (page) =>
    useTool(page, key);

test.each<[what: string, before: string, acts: Act[], after: string]>([
  ['a list from its sign', '', [type('- one'), press('Enter'), type('two')], '- one\n- two'],
  ['no second list inside a list', '- ', [type('- x')], '- - x'],
  ['an empty item ends the list', '- a', [press('Enter'), press('Enter'), type('b')], '- a\nb'],
  ['an open box after a ticked one', '- [x] a', [press('Enter'), type('b')], '- [x] a\n- [ ] b'],
  ['a list out of a heading', '# a', [tool('ul')], '- a'],
  ['a quotation left by an empty line', '> a', [press('Enter'), press('Enter'), type('b')], '> a\nb'],
  [
    'a quotation of a verse on a line with words',
    'abc',
    [(page) => page.evaluate(() => window.ed.insertMd('> v')), type('d')],
    'abc\n> v\nd',
  ],
  [
    'on below a verse that was put between two lines',
    'abc\ndef',
    [press('ArrowUp'), (page) => page.evaluate(() => window.ed.insertMd('> v')), type('x')],
    'abc\n> v\nx\ndef',
  ],
  ['a divider below a heading, which stays one', '## a', [tool('hr'), type('b')], '## a\n---\nb'],
  ['another marker colour', '==abc==', [tool('hl:g')], '=={g}abc=='],
  ['no marker colour', '==abc==', [tool('hl:')], 'abc'],
  ['on behind a word that was marked', 'abc', [tool('hl:y'), type(' d')], '==abc d=='],
  [
    'on inside a word that was made big',
    'abc',
    [press('ArrowLeft'), tool('big'), (page) => compose(page, 'x')],
    '^^abxc^^',
  ],
  ['bold inside a word', 'abc', [press('ArrowLeft'), press('Shift+ArrowLeft'), tool('b')], 'a**b**c'],
  [
    'italic inside a word',
    'abc',
    [press('ArrowLeft'), press('Shift+ArrowLeft'), tool('i')],
    'a\u200b_b_\u200bc',
  ],
  ['big, then normal again', '^^a^^', [tool('big')], 'a'],
  [
    'words from a phone’s keyboard, the first of a note too',
    '',
    [(page) => compose(page, 'grace'), press('Enter'), (page) => compose(page, 'alone')],
    'grace\nalone',
  ],
  ['in a colour from here on', 'a ', [type('b '), tool('color:r'), type('c')], 'a b %%{r}c%%'],
  ['in no colour from here on', '%%{r}a%%', [type(' '), tool('color:'), type('b')], '%%{r}a%% b'],
  ['plain words out of a list', '- a', [tool('style:0')], 'a'],
  ['a link to an address without its beginning', '', [tool('link:a.b')], '[https://a.b](https://a.b) '],
  [
    'words typed beside a rule get a line of their own',
    '::: box green\na\n---\n:::',
    [
      (page) =>
        page.evaluate(() => {
          const rule = document.querySelector('.box hr')!;
          rule.before('b');
          getSelection()!.collapse(rule.previousSibling, 1);
        }),
      type('c'),
      (page) =>
        page.waitForFunction(() => document.querySelector('.box hr')!.previousSibling!.nodeType === 1),
    ],
    '::: box green\na\nbc\n---\n:::',
  ],
  ['words in a new box', '', [tool('box:green'), type('x')], '::: box green Prayer\nx\n:::'],
  [
    'a new, still empty table',
    'a',
    [tool('table:2x3')],
    'a\n| \u200b |   |\n| --- | --- |\n| \u200b |   |\n| \u200b |   |',
  ],
  [
    'cells one after the other',
    '',
    [tool('table:2x3'), type('a'), press('Enter'), type('b|c')],
    '| a | b/c |\n| --- | --- |\n| \u200b |   |\n| \u200b |   |',
  ],
  ['no table without rows', '| a |', [press('ArrowUp'), tool('rowx'), type('b')], 'b'],
  ['two lines joined', 'a\nb', [press('Home'), press('Backspace')], 'ab'],
  ['everything gone', '# a\n- b\n| c |', [press('Control+a'), press('Backspace'), type('x')], 'x'],
  ['everything gone of a list', '- a\n- b', [press('Control+a'), press('Backspace'), type('x')], 'x'],
  ['everything back', '# a\n- b', [press('Control+a'), press('Backspace'), press('Control+z')], '# a\n- b'],
  [
    'only the words of what is pasted',
    'a',
    [(page) => paste(page, 'b\n**c**')],
    'ab\n*\ufeff\u200b*\ufeffc*\ufeff\u200b*',
  ],
  [
    'what is dropped where it is let go, beside what is selected',
    'a\nb',
    [press('Control+a'), (page) => drop(page, 'c', 0)],
    'ac\nb',
  ],
])('writes %s', async (_, before, acts, after) => {
  const page = await newPage();
  await openNote(page, before);
  await page.evaluate(() => window.ed.focus());
  for (const act of acts) await act(page);
  expect(await textOf(page)).toBe(after);
  await page.close();
});

test('tells the app what was changed, before anything else that was tapped', async () => {
  const page = await newPage();
  const told = () => page.evaluate(() => window.told.splice(0));
  await openNote(page, '* a\n- [ ] box\nJohn 3:16 #hope\n[site](https://a.b)', {
    refs: ['John 3:16'],
    editable: false,
  });
  expect(await told()).toEqual([{ type: 'ready' }]);
  await page.evaluate(() => window.ed.flush());
  expect(await told()).toMatchObject([{ type: 'change', flush: true, same: true }]);

  await page.getByText('John 3:16').click();
  await page.getByText('site').click();
  await page.getByText('box').click();
  const md = '- a\n- [x] box\nJohn 3:16 #hope\n[site](https://a.b)';
  expect(await told()).toEqual([
    { type: 'ref', i: 0 },
    { type: 'link', url: 'https://a.b' },
    { type: 'change', md },
  ]);

  await page.evaluate(() => {
    window.ed.setEditable(true);
    window.ed.focus();
  });
  await page.keyboard.type('!');
  await useTool(page, 'verse');
  expect((await told()).map((message) => message.type)).toEqual(['change', 'tool']);
  await page.close();
});

test('a reader changes no words, whatever is pasted over them or taken back', async () => {
  const page = await newPage();
  await openNote(page, 'Grace ');
  await page.evaluate(() => window.ed.focus());
  await page.keyboard.type('and peace');
  await page.evaluate(() => window.ed.setEditable(false));
  await page.getByText('Grace').dblclick({ position: { x: 5, y: 8 } });
  expect(await page.evaluate(() => String(getSelection()).trim())).toBe('Grace');
  for (const act of [press('Control+z'), (each: Page) => paste(each, 'x')]) {
    await act(page);
    expect(await textOf(page)).toBe('Grace and peace');
  }
  await page.close();
});

test('a long note stands where it stood when writing ends', async () => {
  const page = await newPage();
  await openNote(page, Array.from({ length: 90 }, (_, at) => `${at} ${'on '.repeat(99)}`).join('\n'));
  const line = page.getByText(/^70 /);
  const top = async () => Math.round((await line.boundingBox())!.y);
  await line.evaluate((each) => each.scrollIntoView());
  const before = await top();
  await page.evaluate(() => window.ed.setEditable(false));
  expect(await atRest(top)).toBe(before);
  await page.close();
});

test.each([
  ['was scrolled', undefined],
  ['opened where it was left', { block: 70, above: 40 }],
])('a long note with references that %s shows the same words when writing begins and ends', async (_, at) => {
  const page = await newPage();
  // Marked as a reference, the last words take a line more.
  const lines = Array.from({ length: 90 }, (_, n) => `${n} ${'on '.repeat(99)}and John 3:16`);
  // Ruled paper moves what stands below a box.
  lines[0] = '::: box gold x\ny\n:::';
  await openNote(page, lines.join('\n'), {
    editable: false,
    refs: ['John 3:16'],
    at,
    page: { paper: 'lined', font: 'type', size: 0 },
  });
  // The app brings it only now.
  await page.evaluate((file) => window.ed.setFace('type', { 400: file }), await readFile(FACE, 'base64'));
  const line = page.getByText(/^70 /);
  const top = () => line.evaluate((each) => each.getBoundingClientRect().y);
  // The first jump leads by guessed heights.
  const before = await atRest(async () => {
    if (!at) await line.evaluate((each) => each.scrollIntoView({ block: 'center' }));
    return top();
  });
  if (at) expect(before).toBeCloseTo(-at.above, 0);
  for (const editable of [true, false, true, false]) {
    await page.evaluate((on) => window.ed.setEditable(on), editable);
    expect(Math.abs((await atRest(top)) - before)).toBeLessThan(100);
  }
  await page.close();
});

test('tells the app also of words that are written without a pause', async () => {
  const page = await newPage();
  await page.clock.install();
  await openNote(page, '');
  await page.evaluate(() => window.ed.focus());
  for (const letter of 'the quick brown fox jumps') {
    await page.keyboard.type(letter);
    await page.clock.runFor(100);
  }
  expect(await page.evaluate(() => window.told.at(-1))).toMatchObject({
    md: expect.stringMatching(/^the quick brown/),
  });
  await page.close();
});

test('keeps the caret in sight, and words on the lines of ruled paper', async () => {
  const page = await newPage();
  const settings = { paper: 'lined', font: 'sans', size: 0 };
  await openNote(page, '# A title that takes more than one line\n::: box gold x\ny\n:::\nend', {
    page: settings,
  });
  await page.evaluate(() => window.ed.focus());
  const offLine = () =>
    page.evaluate(() => {
      const root = document.getElementById('text')!;
      const line = Number.parseFloat(getComputedStyle(root).lineHeight);
      const lines =
        (root.lastElementChild!.getBoundingClientRect().top - root.getBoundingClientRect().top) / line;
      return Math.abs(lines - Math.round(lines));
    });
  await expect.poll(offLine).toBeLessThan(0.05);
  for (let line = 0; line < 30; line++) await page.keyboard.press('Enter');
  const below = await page.evaluate(() => {
    const frame = document.getElementById('frame')!.getBoundingClientRect();
    return document.getElementById('text')!.lastElementChild!.getBoundingClientRect().bottom - frame.bottom;
  });
  expect(below).toBeLessThanOrEqual(0);
  await page.close();
});
