/**
 * Makes the welcome banner's clips from the deck, the app's own screens and the recorded words:
 * `npx tsx tools/banner/make.ts [clip …]`. Needs Chromium and ffmpeg, and the screens that `screens.ts` photographs.
 */
import { spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { type Browser, chromium } from 'playwright-core';
import { BANNER_DECK, type BannerClip, type Chapter } from '../../src/home/banner/deck.ts';
import { needBrowser } from '../browser.ts';
import { notes, plucked, RATE, samples, together } from '../seed/media/music.ts';
import { clipPage } from './page.ts';
import { SCENES } from './scenes.ts';

const root = fileURLToPath(new URL('../..', import.meta.url));
const shots = join(root, '.local/banner');
const RATE_OF_PICTURES = 20;
/** How long each clip runs: past its last chapter. */
const SECONDS: Record<BannerClip['key'], number> = {
  birthday: 10,
  gathering: 10,
  welcome: 93,
  theme: 13,
  rozu: 44,
  ocfilm: 28,
  kids: 69,
};
/** A quiet round of broken chords under the words. */
const SOFT = 'C4 G4 E5 G4 A3 E4 C5 E4 F3 C4 A4 C4 G3 D4 B4 D4';
const GLAD = 'G4 B4 D5 B4 C4 E4 G4 E4 D4 F#4 A4 F#4 G4 D4 B4 D4';

const birthday: BannerClip = {
  key: 'birthday',
  label: '',
  chapters: [
    [0, 'Happy birthday'],
    [5, 'With love from your church family'],
  ],
};
const deck = [birthday, ...BANNER_DECK.filter(({ key }) => key !== 'birthday')];

function music(key: BannerClip['key'], seconds: number): Buffer {
  const beat = key === 'kids' || key === 'birthday' ? 0.42 : 0.62;
  const round = notes(key === 'kids' || key === 'birthday' ? GLAD : SOFT);
  const rounds = Math.ceil(seconds / (beat * round.length));
  const tune = Array.from({ length: rounds }, () => round).flat();
  const low = tune.filter((_, at) => at % 4 === 0).map(({ pitch }) => ({ pitch: pitch / 2, beats: 4 }));
  return samples(together(plucked(tune, beat), plucked(low, beat)));
}

async function film(browser: Browser, clip: BannerClip) {
  const { key } = clip;
  const seconds = SECONDS[key];
  const chapters: Chapter[] = clip.chapters.length ? clip.chapters : [[0, '']];
  const tune = join(shots, `${key}.pcm`);
  writeFileSync(tune, music(key, seconds));
  const voice = join(root, `tools/banner/voices/${key}.m4a`);
  const spoken = existsSync(voice);
  const fade = `afade=t=out:st=${seconds - 1.5}:d=1.5`;
  const sound = spoken
    ? `[1:a]volume=0.13,${fade}[m];[2:a]apad[v];[v][m]amix=inputs=2:duration=shortest,volume=2[a]`
    : `[1:a]volume=0.5,${fade}[a]`;
  const file = join(root, `assets/banner/${key}.mp4`);
  const encoder = spawn(
    'ffmpeg',
    [
      ...`-v error -y -f image2pipe -c:v mjpeg -framerate ${RATE_OF_PICTURES} -i pipe:0`.split(' '),
      ...`-f s16le -ar ${RATE} -ac 1 -i`.split(' '),
      tune,
      ...(spoken ? ['-i', voice] : []),
      '-filter_complex',
      sound,
      ...'-map 0:v -map [a] -c:v libx264 -preset slow -tune animation -crf 30 -maxrate 420k -bufsize 1200k'.split(
        ' ',
      ),
      ...`-g 100 -pix_fmt yuv420p -c:a aac -b:a 40k -ac 1 -t ${seconds} -movflags +faststart`.split(' '),
      file,
    ],
    { stdio: ['pipe', 'inherit', 'inherit'] },
  );
  const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
  await page.setContent(clipPage(clip, chapters, SCENES[key], shots));
  await page.evaluate('document.fonts.ready');
  for (let at = 0; at < seconds * RATE_OF_PICTURES; at++) {
    await page.evaluate(`draw(${at / RATE_OF_PICTURES})`);
    const picture = await page.screenshot({ type: 'jpeg', quality: 90 });
    if (!encoder.stdin.write(picture)) await once(encoder.stdin, 'drain');
  }
  encoder.stdin.end();
  await once(encoder, 'close');
  await page.close();
  rmSync(tune);
  console.log(`assets/banner/${key}.mp4  ${Math.ceil(statSync(file).size / 1024)} KB`);
}

const wanted = process.argv.slice(2);
mkdirSync(shots, { recursive: true });
mkdirSync(join(root, 'assets/banner'), { recursive: true });
const browser = await chromium.launch({ executablePath: await needBrowser() });
for (const clip of deck) if (!wanted.length || wanted.includes(clip.key)) await film(browser, clip);
await browser.close();
