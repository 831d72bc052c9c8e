// Makes the films, sounds and sermon notes of the demonstration church from its pictures:
// `npx tsx tools/seed/media/make.ts [part of a file name]`. Needs ffmpeg and Chromium.
import { execFileSync } from 'node:child_process';
import { mkdirSync, statSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { needBrowser } from '../../browser.ts';
import { hummed, notes, plucked, RATE, samples, together } from './music.ts';
import { pages, sheet } from './sermonNotes.ts';

const seed = fileURLToPath(new URL('../../../supabase/seed', import.meta.url));
const wanted = process.argv[2] ?? '';

const ffmpeg = (args: string[], input?: Buffer) =>
  execFileSync('ffmpeg', ['-hide_banner', '-loglevel', 'error', '-y', ...args], { input });

const words = (text: string) => text.split(' ');

function make(name: string, write: (file: string) => void) {
  if (!name.includes(wanted)) return;
  const file = join(seed, name);
  mkdirSync(dirname(file), { recursive: true });
  write(file);
  console.log(`${name}  ${Math.ceil(statSync(file).size / 1024)} KB`);
}

const raw = ['-f', 's16le', '-ar', String(RATE), '-ac', '1', '-i', 'pipe:0'];

// “Amazing Grace”, to the old tune New Britain
const FIRST_LINES = 'D4 G4:2 B4:.5 G4:.5 B4:2 A4 G4:2 E4 D4:2';
const TUNE = `${FIRST_LINES} D4 G4:2 B4:.5 G4:.5 B4:2 A4 D5:5 B4 D5:2 B4:.5 G4:.5 B4:2 A4 G4:2 E4 D4:2
  D4 G4:2 B4:.5 G4:.5 B4:2 A4 G4:5`;
const LOW_PART = 'B3 D4:2 G4:.5 D4:.5 G4:2 F#4 E4:2 C4 B3:2';

make('sounds/hum.m4a', (file) =>
  ffmpeg([...raw, '-c:a', 'aac', '-b:a', '24k', file], samples(hummed(notes(LOW_PART), 0.72))),
);
make('sounds/tune.ogg', (file) =>
  ffmpeg([...raw, '-c:a', 'libopus', '-b:a', '9k', file], samples(plucked(notes(TUNE), 0.7))),
);

/** A walk across a picture, upright as phones are held. `from` and `to` are shares of the way. */
const clips: { name: string; from: number; to: number; seconds: number; chords: string }[] = [
  { name: 'sunrise', from: 0.2, to: 0.75, seconds: 7, chords: 'C3 G3 E4 G3 A3 E4 C4 E4 F3 C4 A4 C4 G3:4' },
  { name: 'choir', from: 0, to: 1, seconds: 7, chords: 'G3 D4 B4 D4 E3 B3 G4 B3 C4 G4 E4 G4 D4:4' },
  {
    name: 'football',
    from: 0,
    to: 0.8,
    seconds: 6,
    chords: 'D4:.5 A4:.5 D4:.5 A4:.5 G4:.5 B4:.5 G4:.5 B4:.5 A4:.5 E4:.5 A4:.5 E4:.5 D4:.5 F#4:.5 A4:2',
  },
  { name: 'baptism', from: 0.1, to: 0.6, seconds: 7, chords: 'F3 C4 A4 C4 D3 A3 F4 A3 G3 D4 B4 D4 C4:4' },
  { name: 'meal', from: 0.05, to: 0.95, seconds: 7, chords: 'A3 E4 C4 E4 F3 C4 A4 C4 C4 G4 E4 G4 G3:4' },
  { name: 'campus', from: 0.85, to: 0.45, seconds: 6, chords: 'G3 B3 D4 G4 C4 E4 G4 E4 D4 F#4 G4:3' },
];
const WIDTH = 1080;
const HEIGHT = 720;
const view = Math.round((HEIGHT * 9) / 16 / 2) * 2;

for (const { name, from, to, seconds, chords } of clips) {
  const room = WIDTH - view;
  // Slow at both ends; enlarged twice before it is cut, or the walk would go in jerks.
  const way = `(${from}+${to - from}*(0.5-0.5*cos(PI*t/${seconds})))`;
  const film = `scale=${WIDTH * 2}:-1,crop=${view * 2}:${HEIGHT * 2}:${room * 2}*${way}:0,scale=540:960,format=yuv420p`;
  make(`clips/${name}.mp4`, (file) => {
    const tune = notes(chords);
    const beat = (seconds - 0.6) / tune.reduce((sum, note) => sum + note.beats, 0);
    const low = tune.map(({ pitch, beats }) => ({ pitch: pitch / 2, beats }));
    const picture = [...words(`-loop 1 -framerate 24 -t ${seconds} -i`), join(seed, `pictures/${name}.jpg`)];
    const packed = words(
      `-c:v libx264 -preset veryslow -crf 31 -c:a aac -b:a 32k -t ${seconds} -movflags +faststart`,
    );
    ffmpeg(
      [...picture, ...raw, '-vf', film, ...packed, file],
      samples(together(plucked(tune, beat), plucked(low, beat))),
    );
  });
  make(`clips/${name}.jpg`, (file) => {
    const still = words('-frames:v 1 -vf scale=270:-1 -q:v 6');
    ffmpeg(['-ss', '1', '-i', join(seed, `clips/${name}.mp4`), ...still, file]);
  });
}

// The small fan on the home tab shows three of them, silent.
['choir', 'meal', 'football'].forEach((name, at) => {
  make(`../../assets/socials${at + 1}.mp4`, (file) => {
    const packed = words('-an -t 4 -vf scale=144:-2,fps=15 -c:v libx264 -preset veryslow -crf 32');
    ffmpeg(['-i', join(seed, `clips/${name}.mp4`), ...packed, '-movflags', '+faststart', file]);
  });
});

async function drawNotes() {
  const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--no-sandbox'] });
  const page = await browser.newPage({ viewport: { width: 900, height: 1250 } });
  for (const one of pages) {
    await page.setContent(sheet(one));
    await page.evaluate(() => document.fonts.ready);
    const png = await page.screenshot();
    make(`notes/${one.file}.webp`, (file) => {
      ffmpeg([...words('-f image2pipe -i pipe:0 -c:v libwebp -quality 60 -preset text'), file], png);
    });
  }
  // All notes in one document, as the home groups read them on paper.
  await page.setContent(pages.map(sheet).join('<hr style="break-after: page; border: 0">'));
  const pdf = await page.pdf({ width: '900px', height: '1250px', printBackground: true });
  make('notes/home-groups.pdf', (file) => writeFileSync(file, pdf));
  await browser.close();
}

if ('notes/'.includes(wanted) || wanted.startsWith('notes')) drawNotes();
