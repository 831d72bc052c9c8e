import { execFile } from 'node:child_process';
import { open } from 'node:fs/promises';
import { promisify } from 'node:util';

const run = promisify(execFile);

/** Names what to read a file as, by its first bytes. */
const FORMS: [test: RegExp, form: string][] = [
  [/^.{4}(ftyp|moov|mdat|wide|free|skip)/s, 'mov'],
  [/^.E\xdf\xa3/s, 'matroska'],
  [/^\xff\xd8\xff/, 'jpeg_pipe'],
  [/^RIFF.{4}WAVE/s, 'wav'],
  [/^OggS/, 'ogg'],
  [/^GIF8/, 'gif'],
];

/**
 * The encoder would guess, and some forms are lists of other files or addresses to read: whoever uploads such a "video"
 * could look at this machine with it.
 */
async function input(file: string): Promise<string[]> {
  const opened = await open(file);
  const { buffer } = await opened.read(Buffer.alloc(12), 0, 12, 0).finally(() => opened.close());
  const head = buffer.toString('latin1');
  const form = FORMS.find(([test]) => test.test(head))?.[1];
  if (!form) throw new Error('Neither a picture nor a video');
  return ['-protocol_whitelist', 'file', '-f', form, '-i', file];
}

export interface Encoder {
  /** A small JPEG of a picture or of a moment in a video. */
  still(from: string, to: string): Promise<void>;
  /** The same pictures with the sound of another video, again from its beginning when it is shorter; or without any. */
  dub(video: string, sound: string | null, to: string): Promise<void>;
  /** A recording in the plain form that programs which understand speech ask for. */
  speech(from: string, to: string): Promise<void>;
}

interface Options {
  /** The program to use. */
  named?: string;
  /** Ends the work that is running. */
  stop?: AbortSignal;
}

/** The program, when it works on this machine: the one named, the one of the package, or the system's own. */
export async function findEncoder({ named, stop }: Options = {}): Promise<Encoder | null> {
  const packed = named ? null : await import('@ffmpeg-installer/ffmpeg').catch(() => null);
  for (const program of named ? [named] : [packed?.default.path, 'ffmpeg']) {
    const works = program && (await run(program, ['-version']).catch(() => null));
    if (works) return encoder(program, stop);
  }
  return null;
}

function encoder(program: string, signal?: AbortSignal): Encoder {
  // Started without a shell, so file names are only ever arguments.
  const encode = async (args: string[]) => {
    await run(program, ['-nostdin', '-hide_banner', '-loglevel', 'error', '-y', ...args], {
      signal,
      timeout: 300_000,
      killSignal: 'SIGKILL',
    });
  };
  return {
    async still(from, to) {
      const look = ['-frames:v', '1', '-vf', "thumbnail=24,scale='min(480,iw)':-2", '-q:v', '5'];
      await encode([...(await input(from)), ...look, '-f', 'mjpeg', to]);
    },
    async speech(from, to) {
      await encode([...(await input(from)), '-vn', '-ar', '16000', '-ac', '1', '-f', 'wav', to]);
    },
    async dub(video, sound, to) {
      const heard = sound
        ? ['-stream_loop', '-1', ...(await input(sound)), '-map', '0:v:0', '-map', '1:a:0?', '-shortest']
        : ['-map', '0:v:0'];
      const parts = [...(await input(video)), ...heard, '-c:a', 'aac', '-b:a', '128k'];
      const film = ['-map_metadata', '-1', '-movflags', '+faststart', '-f', 'mp4', to];
      try {
        await encode([...parts, '-c:v', 'copy', ...film]);
      } catch {
        // Pictures of a kind that this container doesn't hold
        await encode([...parts, '-c:v', 'libx264', '-preset', 'veryfast', '-pix_fmt', 'yuv420p', ...film]);
      }
    },
  };
}
