// Makes the films of the church's video channel on this machine: the speaker, drawn, says what was recorded.
// `npx tsx tools/seed/media/talks.ts [part of a file name]`. Needs ffmpeg and Chromium.
// A recording `<name>.m4a` beside the film takes the place of the voice that the film has.
import { execFileSync } from 'node:child_process';
import {
  copyFileSync,
  existsSync,
  mkdtempSync,
  readFileSync,
  rmSync,
  statSync,
  writeFileSync,
} from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { chromium, type Page } from 'playwright-core';
import talks from '../../../supabase/seed/videos/videos.json' with { type: 'json' };
import { bust } from '../../art/avatars.ts';
import type { Face } from '../../art/face.ts';
import { members } from '../../art/members.ts';
import { needBrowser } from '../../browser.ts';

const seed = fileURLToPath(new URL('../../../supabase/seed', import.meta.url));
const wanted = process.argv[2] ?? '';

/** Whose portrait each speaker has. */
const FACES: Record<string, Face> = {
  Pastor: members[0]!,
  'Teacher Amina': members[14]!,
  'Elder Joseph': members[25]!,
  'Sister Ruth': members[3]!,
};
/** These are also to be heard without their film. */
const HEARD = ['three-questions', 'the-boy-and-the-mango', 'when-the-lights-go-out'];
const MOUTHS = ['soft', 'open', 'wide'] as const;
/** Pictures a second. */
const PACE = 8;
const RATE = 8000;

const ffmpeg = (args: string[]) =>
  execFileSync('ffmpeg', ['-hide_banner', '-loglevel', 'error', '-y', ...args], { maxBuffer: 1 << 28 });

type Talk = (typeof talks)[number];

function drawing(
  { speaker, title, picture, kind }: Talk,
  mouth: (typeof MOUTHS)[number],
  lean: number,
): string {
  const upright = kind === 'short';
  const [width, height] = upright ? [360, 640] : [640, 360];
  const ground = readFileSync(join(seed, `pictures/${picture}.jpg`)).toString('base64');
  const [x, y, size] = upright ? [180, 350, 1.25] : [460, 200, 0.98];
  const words = upright
    ? 'left:24px; right:24px; top:44px; font-size:34px; text-align:center'
    : 'left:36px; width:270px; top:50%; transform:translateY(-50%); font-size:34px';
  return `<style>
    body { margin: 0; width: ${width}px; height: ${height}px; overflow: hidden; font-family: Literata, Georgia, serif }
    img { position: absolute; width: 110%; left: -5%; top: -5%; height: 110%; object-fit: cover; filter: blur(5px) brightness(.62) }
    svg { position: absolute; inset: 0 }
    div { position: absolute; ${words}; color: #fff; line-height: 1.16; text-shadow: 0 2px 8px #0009 }
    small { display: block; margin-top: 12px; font: 16px sans-serif; color: #F9B233 }
  </style>
  <img src="data:image/jpeg;base64,${ground}">
  <svg width="${width}" height="${height}"><g transform="translate(${x} ${y}) rotate(${lean}) scale(${size})">${bust({ ...FACES[speaker]!, smile: mouth })}</g></svg>
  <div>${title.replace(/^Previously: /, '')}<small>${speaker}</small></div>`;
}

/** How wide the mouth is open in each picture: 0 to 2, by how loud the voice is. */
function mouths(sound: string): number[] {
  const raw = ffmpeg(['-i', sound, '-f', 's16le', '-ar', String(RATE), '-ac', '1', 'pipe:1']);
  const samples = new Int16Array(raw.buffer, raw.byteOffset, raw.length >> 1);
  const step = RATE / PACE;
  const loud = Array.from({ length: Math.ceil(samples.length / step) }, (_, at) => {
    const part = samples.subarray(at * step, (at + 1) * step);
    return Math.sqrt(part.reduce((sum, value) => sum + value * value, 0) / part.length);
  });
  const usual = loud.toSorted((a, b) => a - b)[Math.floor(loud.length * 0.6)]!;
  return loud.map((value) => (value < usual * 0.35 ? 0 : value < usual * 1.1 ? 1 : 2));
}

async function make(talk: Talk, page: Page): Promise<void> {
  const file = join(seed, `videos/${talk.name}.mp4`);
  const recorded = file.replace('.mp4', '.m4a');
  const fresh = existsSync(recorded);
  const folder = mkdtempSync(join(tmpdir(), 'talk-'));
  try {
    const voice = join(folder, 'voice.m4a');
    const packed = fresh ? ['-c:a', 'aac', '-b:a', '28k'] : ['-c:a', 'copy'];
    ffmpeg(['-i', fresh ? recorded : file, '-vn', ...packed, voice]);
    await page.setViewportSize(
      talk.kind === 'short' ? { width: 360, height: 640 } : { width: 640, height: 360 },
    );
    // The speaker leans a little to one side and, after some sentences, to the other.
    for (const [side, lean] of [-1.2, 1.2].entries())
      for (const mouth of MOUTHS) {
        await page.setContent(drawing(talk, mouth, lean));
        await page.screenshot({ path: join(folder, `${side}${mouth}.png`) });
      }
    const list = mouths(voice).map((open, at) => {
      const side = Math.floor(at / PACE / 7) % 2;
      return `file '${side}${MOUTHS[open]}.png'\nduration ${1 / PACE}`;
    });
    writeFileSync(join(folder, 'list.txt'), `ffconcat version 1.0\n${list.join('\n')}\n`);
    const film = `-r ${PACE} -c:v libx264 -preset veryslow -tune animation -crf 33 -g ${PACE * 12} -pix_fmt yuv420p`;
    ffmpeg([
      ...['-i', join(folder, 'list.txt'), '-i', voice],
      ...`${film} -c:a copy -shortest -movflags +faststart`.split(' '),
      file,
    ]);
    if (HEARD.includes(talk.name)) copyFileSync(voice, join(seed, `sounds/${talk.name}.m4a`));
    console.log(`${talk.name}  ${Math.ceil(statSync(file).size / 1024)} KB`);
  } finally {
    rmSync(folder, { recursive: true });
  }
}

const browser = await chromium.launch({ executablePath: await needBrowser(), args: ['--no-sandbox'] });
const page = await browser.newPage();
for (const talk of talks) if (talk.name.includes(wanted)) await make(talk, page);
await browser.close();
