// Films the drawn short clips with their recorded words: `npx tsx tools/seed/media/shorts.ts [part of a name]`.
// Needs ffmpeg with rubberband, and Chromium.
import { execFileSync, spawn } from 'node:child_process';
import { once } from 'node:events';
import { readFileSync, statSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import { HIGH, type Short, shorts, WIDE } from '../../art/shorts.ts';
import { n, page as sheet } from '../../art/svg.ts';
import { needBrowser } from '../../browser.ts';
import { notes, plucked, RATE, samples, together } from './music.ts';

const RATE_OF_PICTURES = 20;
const here = (path: string) => fileURLToPath(new URL(path, import.meta.url));
const clip = (name: string) => here(`../../../supabase/seed/clips/${name}`);

/** How each is spoken, from a lower or higher voice, and what is played under it. */
const SOUND: Record<string, [pitch: number, chords: string]> = {
  'good-that-you-are-here': [1.04, 'C4 E4 G4 E4 F4 A4 G4 E4 C4 G4 E4 D4 C4:4'],
  'new-every-morning': [1, 'G3 B3 D4 G4 E4 C4 D4 B3 G3 D4 B3 A3 G3:4'],
  'she-prayed-for-me': [0.82, 'F3 A3 C4 F4 D4 Bb3 C4 A3 F3 C4 A3 G3 F3:4'],
  'the-mangoes-are-ripe': [0.8, 'D4 F#4 A4 D5 B4 G4 A4 F#4 D4 A4 F#4 E4 D4:4'],
  'come-on-sunday': [1.02, 'C4 G4 E4 G4 A4 F4 G4 E4 C4 E4 D4 G3 C4:4'],
  'let-it-be-you': [0.78, 'A3:2 E4:2 C4:2 E4:2 F3:2 C4:2 E3:2 A3:4'],
  'i-will-wait': [0.86, 'E4 G4 C5 G4 A4 F4 G4 E4 D4 G4 F4 D4 C4:4'],
  'come-when-you-are-tired': [0.96, 'D4:2 A3:2 B3:2 F#3:2 G3:2 D4:2 A3:2 D4:4'],
  patience: [0.8, 'G3 D4 B3 D4 C4 E4 D4 B3 G3 B3 A3 D3 G3:4'],
  'two-heavy-bags': [1.06, 'A3 C#4 E4 A4 F#4 D4 E4 C#4 A3 E4 C#4 B3 A3:4'],
  'everyone-in-the-house': [0.94, 'F4 C4 A3 C4 D4 F4 E4 C4 F3 A3 G3 C4 F4:4'],
  'a-slow-bus': [0.84, 'C4 E4 A4 E4 F4 C4 G4 D4 C4 G3 E4 D4 C4:4'],
};

interface Cue {
  from: number;
  to: number;
  lines: string[];
}

const LONGEST = 23;
function wrapped(text: string): string[] {
  const lines = [''];
  for (const word of text.trim().split(/\s+/)) {
    const line = `${lines.at(-1)} ${word}`.trim();
    if (line.length > LONGEST) lines.push(word);
    else lines[lines.length - 1] = line;
  }
  return lines;
}

const cuesOf = (text: string): Cue[] =>
  [...text.matchAll(/(\d+):(\d+):([\d.]+) --> (\d+):(\d+):([\d.]+)\n(.+)/g)].map((found) => {
    const at = (i: number) => Number(found[i]) * 3600 + Number(found[i + 1]) * 60 + Number(found[i + 2]);
    return { from: at(1), to: at(4), lines: wrapped(found[7]!) };
  });

const escaped = (text: string) => text.replace(/&/g, '&amp;').replace(/</g, '&lt;');

/** The words that are being spoken, readable on every ground and without sound. */
function caption(cues: Cue[], time: number): string {
  const at = cues.findIndex(
    ({ from }, i) => time >= from - 0.1 && time < (cues[i + 1]?.from ?? Infinity) - 0.1,
  );
  const cue = cues[at];
  if (!cue) return '';
  const size = 0.9 + 0.1 * Math.min(1, (time - cue.from + 0.1) / 0.14);
  const width = 60 + 19.4 * Math.max(...cue.lines.map((line) => line.length));
  const height = 34 + 46 * cue.lines.length;
  const words = cue.lines
    .map((line, i) => `<text y="${n(50 + i * 46 - height / 2)}" text-anchor="middle">${escaped(line)}</text>`)
    .join('');
  return (
    `<g transform="translate(${WIDE / 2} 168) scale(${n(size)})" font-family="Arial" font-size="35" font-weight="800" fill="#FFFFFF">` +
    `<rect x="${n(-width / 2)}" y="${n(-height / 2)}" width="${n(width)}" height="${n(height)}" rx="26" fill="#1B0320" opacity=".78"/>${words}</g>`
  );
}

async function film(page: Page, { name, defs, draw }: Short) {
  const voice = here(`words/${name}.m4a`);
  const cues = cuesOf(readFileSync(here(`words/${name}.vtt`), 'utf8'));
  const seconds = cues.at(-1)!.to + 0.8;
  const [pitch, chords] = SOUND[name]!;
  const tune = notes(chords.replaceAll('Bb', 'A#'));
  const beat = (seconds - 0.6) / tune.reduce((sum, note) => sum + note.beats, 0);
  const low = tune.map((note) => ({ ...note, pitch: note.pitch / 2 }));
  const music = samples(together(plucked(tune, beat), plucked(low, beat)));

  const sound = `[1:a]rubberband=pitch=${pitch}:formant=shifted,apad,volume=1.25[said];[2:a]volume=0.2[played];[said][played]amix=inputs=2:duration=longest:normalize=0,atrim=0:${seconds}[sound]`;
  const encoder = spawn(
    'ffmpeg',
    [
      ...`-hide_banner -loglevel error -y -f image2pipe -framerate ${RATE_OF_PICTURES} -c:v mjpeg -i pipe:0 -i`.split(
        ' ',
      ),
      voice,
      ...`-f s16le -ar ${RATE} -ac 1 -i pipe:3`.split(' '),
      '-filter_complex',
      sound,
      ...`-map 0:v -map [sound] -c:v libx264 -preset veryslow -crf 30 -pix_fmt yuv420p -g 40 -c:a aac -b:a 40k -ar ${RATE} -t ${seconds} -movflags +faststart`.split(
        ' ',
      ),
      clip(`${name}.mp4`),
    ],
    { stdio: ['pipe', 'inherit', 'inherit', 'pipe'] },
  );
  const done = once(encoder, 'close');
  (encoder.stdio[3] as NodeJS.WritableStream).end(music);
  for (let frame = 0; frame < seconds * RATE_OF_PICTURES; frame++) {
    const time = frame / RATE_OF_PICTURES;
    const svg = sheet(WIDE, HIGH, `<defs>${defs}</defs>${draw(time)}${caption(cues, time)}`);
    await page.evaluate((drawing) => {
      document.body.innerHTML = drawing;
    }, svg);
    const picture = await page.screenshot({ type: 'jpeg', quality: 92 });
    if (!encoder.stdin!.write(picture)) await once(encoder.stdin!, 'drain');
  }
  encoder.stdin!.end();
  const [code] = await done;
  if (code) throw new Error(`ffmpeg could not make ${name}`);
  const still = `-hide_banner -loglevel error -y -ss ${n(seconds * 0.45)} -i`.split(' ');
  execFileSync('ffmpeg', [
    ...still,
    clip(`${name}.mp4`),
    ...'-frames:v 1 -vf scale=270:-1 -q:v 6'.split(' '),
    clip(`${name}.jpg`),
  ]);
  console.log(
    `${name}.mp4  ${seconds.toFixed(1)} s, ${Math.ceil(statSync(clip(`${name}.mp4`)).size / 1024)} KB`,
  );
}

const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--no-sandbox'] });
const page = await browser.newPage({ viewport: { width: WIDE, height: HIGH } });
await page.setContent('<style>body{margin:0}svg{display:block}</style>');
for (const one of shorts) if (one.name.includes(process.argv[2] ?? '')) await film(page, one);
await browser.close();
