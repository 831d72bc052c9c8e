import { execFile } from 'node:child_process';
import { accessSync, constants } from 'node:fs';
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { delimiter, join } from 'node:path';
import { promisify } from 'node:util';
import { Refused } from '../host.ts';
import { findEncoder } from '../media/encoder.ts';

const run = promisify(execFile);

/** A program of this machine, by its name. */
function program(...names: string[]): string | null {
  const folders = (process.env.PATH ?? '').split(delimiter);
  for (const file of names.flatMap((name) => folders.map((folder: string) => join(folder, name)))) {
    try {
      accessSync(file, constants.X_OK);
      return file;
    } catch {
      // The program may stand in the next folder, or nowhere.
    }
  }
  return null;
}

async function inFolder<Result>(work: (folder: string) => Promise<Result>): Promise<Result> {
  const folder = await mkdtemp(join(tmpdir(), 'speech-'));
  try {
    return await work(folder);
  } finally {
    await rm(folder, { recursive: true, force: true });
  }
}

/** The words of a recording, by a program of this machine; null when it has none. */
export async function hearHere(recording: Uint8Array): Promise<string | null> {
  const ear = program('pocketsphinx_continuous');
  const encoder = await findEncoder();
  if (!ear || !encoder) return null;
  return inFolder(async (folder: string) => {
    const [given, wav] = [join(folder, 'given'), join(folder, 'speech.wav')];
    await writeFile(given, recording);
    await encoder.speech(given, wav);
    const { stdout } = await run(ear, ['-infile', wav, '-logfn', '/dev/null'], { timeout: 25_000 });
    return stdout.replace(/\s+/g, ' ').trim();
  });
}

/** A text as a WAV file, by a program of this machine; null when it has none. */
export async function speakHere(text: string): Promise<Uint8Array | null> {
  const mouth = program('espeak-ng', 'espeak');
  if (!mouth) return null;
  return inFolder(async (folder) => {
    const wav = join(folder, 'speech.wav');
    await run(mouth, ['-v', 'en+f3', '-s', '155', '-w', wav, '--', text], { timeout: 25_000 });
    return readFile(wav);
  });
}

const missing = (sentence: string) => Response.json({ sentence }, { status: 501 });

/** Plays the speech services, in their common form. */
export async function speech(request: Request, path: string): Promise<Response> {
  if (path === '/audio/transcriptions') {
    const file = ((await request.formData()) as unknown as Map<string, unknown>).get('file');
    if (!(file instanceof Blob)) throw new Refused(400, 'A recording is needed');
    const text = await hearHere(new Uint8Array(await file.arrayBuffer()));
    return text === null
      ? missing(
          'This machine has no program that understands speech. Install pocketsphinx, or name a service.',
        )
      : Response.json({ text });
  }
  if (path === '/audio/speech') {
    const { input } = (await request.json()) as { input?: unknown };
    if (typeof input !== 'string' || !input) throw new Refused(400, 'A text is needed');
    const wav = await speakHere(input.slice(0, 4000));
    return wav
      ? new Response(wav as BodyInit, { headers: { 'content-type': 'audio/wav' } })
      : missing('This machine has no program that speaks. Install espeak-ng, or name a service.');
  }
  throw new Refused(404, 'Not found');
}
