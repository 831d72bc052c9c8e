/**
 * Photographs the screens that the welcome banner's clips show, from the built app with the demonstration church in it:
 * `npx tsx tools/banner/screens.ts [screen …]`.
 */
import { mkdirSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import type { Page } from 'playwright-core';
import { startApp, type View } from '../../tests/app.ts';

const shots = fileURLToPath(new URL('../../.local/banner', import.meta.url));

type Road = (page: Page) => Promise<unknown>;
interface Shot {
  /** The screen to start on; home unless another is named. */
  from?: string;
  road?: Road;
}

const tap =
  (name: string | RegExp): Road =>
  (page) =>
    page.getByRole('button', { name }).first().click();
const hold =
  (name: RegExp): Road =>
  (page) =>
    page.getByRole('button', { name }).first().click({ delay: 700 });
const text =
  (words: string | RegExp): Road =>
  (page) =>
    page.getByText(words).first().click();
const roads =
  (...steps: Road[]): Road =>
  async (page) => {
    for (const step of steps) {
      await step(page);
      await page.waitForTimeout(900);
    }
  };
const ask = (question: string): Shot => ({
  from: 'ask',
  road: async (page) => {
    await page.getByRole('textbox').first().fill(question);
    await tap('Ask Veyla')(page);
    await page.waitForTimeout(6000);
    await page.mouse.move(195, 400);
    await page.mouse.wheel(0, -5000);
  },
});
/** A notebook with something in it. */
const write: Road = async (page) => {
  const notes = [
    ['Sunday: the lost sheep', 'He left the ninety-nine and went to look for the one. #sermon'],
    ['For our home group', 'Songs, bread, and who brings the chairs?'],
    ['What I am thankful for', 'Rain on the garden. A friend who called. #prayer'],
  ];
  for (const [title, words] of notes) {
    await tap(/^New note/)(page);
    await tap('Blank note')(page);
    await page.waitForTimeout(1500);
    await page.keyboard.type(words!);
    await page.getByRole('textbox', { name: 'Title' }).fill(title!);
    await page.waitForTimeout(800);
    await tap('Back to all notes')(page);
    await page.waitForTimeout(800);
  }
};
const feed = text('Didaru Zodevod (videos)');
const game = (name: string): Shot => ({ from: 'kids', road: tap(name) });

const SHOTS: Record<string, Shot> = {
  home: {},
  sermons: { from: 'sermons' },
  church: { from: 'chat' },
  private: {
    from: 'chat',
    road: roads((page) => page.getByRole('tab', { name: /^Inbox/ }).click(), tap(/^Joan Kemigisha, \d/)),
  },
  profile: { from: 'profile' },
  meet: { from: 'meet' },
  notes: { from: 'notes', road: write },
  bible: { from: 'bible' },
  devotion: { road: text('Read today’s devotional') },
  updates: { from: 'updates' },
  wall: { from: 'more', road: text(/^Prayer/) },
  ask: ask('What does John 3:16 mean?'),
  'ask-prepare': ask('Help me prepare a small group on Psalm 23'),
  'ask-encourage': ask('I feel afraid. Encourage me'),
  'ask-call': { from: 'ask', road: tap(/call/i) },
  feed: { from: 'more', road: feed },
  'feed-next': {
    from: 'more',
    road: roads(feed, async (page) => {
      await page.mouse.move(195, 400);
      await page.mouse.wheel(0, 700);
    }),
  },
  'feed-like': { from: 'more', road: roads(feed, hold(/^React/)) },
  'feed-comments': { from: 'more', road: roads(feed, tap('Comments')) },
  'feed-compose': { from: 'more', road: roads(feed, tap(/^Create/)) },
  kids: { from: 'kids' },
  'kids-cartoons': game('Watch Bible cartoons'),
  'kids-verse': game('Memory verse'),
  'kids-paint': game('Paint'),
  'kids-match': game('Memory match'),
  'kids-quiz': game('Bible quiz'),
  'kids-words': game('Word scramble'),
  'kids-ark': game('My Ark'),
};

const wanted = process.argv.slice(2);
mkdirSync(shots, { recursive: true });
const app = await startApp({ bibles: true });
for (const [name, { from = 'home', road }] of Object.entries(SHOTS)) {
  if (wanted.length && !wanted.includes(name)) continue;
  const view: View = { screen: from, width: 390, height: 876 };
  const page = await app.phone('member', view);
  await page.waitForTimeout(2000);
  await road?.(page).catch((error: Error) => console.log(`${name}: ${error.message.split('\n')[0]}`));
  await page.waitForTimeout(1800);
  await page.screenshot({ path: `${shots}/${name}.png` });
  await page.context().close();
}
await app.close();
process.exit();
