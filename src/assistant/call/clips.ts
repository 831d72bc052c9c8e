import * as v from 'valibot';
import { b64FromBytes, floatsFromPcm16 } from '#/core/bytes';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { publicUrl } from '#/core/uploads';
import { files, safeName } from '#/platform/files';
import { inTime } from '#/platform/waiting';

const HOUR = 3_600_000;
const FOLDER = publicUrl('bibles', 'veyla/')!;
/** An error page saved in place of a recording is smaller. */
const LEAST = 20_000;

const clip = v.object({
  // Becomes a part of file names on this phone, so only harmless characters pass.
  id: v.pipe(
    v.string(),
    v.check((id) => safeName(id) !== null),
  ),
  text: v.string(),
});
type Clip = v.InferOutput<typeof clip>;
export type ClipKind = 'greet' | 'fill';
type Manifest = Record<ClipKind, Clip[]>;

export interface PickedClip extends Clip {
  uri: string;
  path: string;
}

const readClips = (list: unknown): Clip[] =>
  (Array.isArray(list) ? list : []).flatMap((each) => {
    const read = v.safeParse(clip, each);
    return read.success ? [read.output] : [];
  });

function manifestOf(value: unknown): Manifest | null {
  const given = value as Partial<Record<ClipKind, unknown>> | null;
  return Array.isArray(given?.greet) ? { greet: readClips(given.greet), fill: readClips(given.fill) } : null;
}

let manifest: Manifest | null = null;
let loading: Promise<void> | null = null;

const pathOf = (id: string) => `veyla-clips/${id}.wav`;
const isSaved = ({ id }: Clip) => files.size(pathOf(id)) > LEAST;

async function load(): Promise<void> {
  await files.ready();
  manifest = manifestOf(await kv.getJson(KEYS.veylaClips)) ?? manifest;
  const answer = await fetch(`${FOLDER}index.json?t=${Math.floor(Date.now() / HOUR)}`).catch(() => null);
  const value = answer?.ok ? await answer.json().catch(() => null) : null;
  const fresh = manifestOf(value);
  if (fresh) {
    manifest = fresh;
    void kv.setJson(KEYS.veylaClips, value);
  }
  for (const one of manifest ? [...manifest.greet, ...manifest.fill] : []) {
    if (isSaved(one)) continue;
    await files.download(`${FOLDER}${one.id}.wav`, pathOf(one.id), {
      check: (bytes) => bytes.length > LEAST,
    });
  }
}

/** Fetches Veyla's greetings and fillers; whoever asks meanwhile waits for the same. Never fails. */
export function loadClips(): Promise<void> {
  loading ??= load()
    .catch(() => {})
    .finally(() => {
      loading = null;
    });
  return loading;
}

const PATIENCE = 2500;

/** For a call: on a slow network it begins with what the phone has. */
export async function clipsSoon(): Promise<void> {
  await inTime(loadClips(), PATIENCE);
}

/** One of the recordings on this phone, or null when there is none yet. */
export async function pickClip(kind: ClipKind, chance = Math.random()): Promise<PickedClip | null> {
  const saved = (manifest?.[kind] ?? []).filter(isSaved);
  const one = saved[Math.floor(chance * saved.length)];
  if (!one) {
    void loadClips();
    return null;
  }
  const uri = await files.address(pathOf(one.id));
  return uri ? { ...one, uri, path: pathOf(one.id) } : null;
}

/** The sound of a 16-bit, one-channel WAV file. */
export function wavSamples(bytes: Uint8Array): { samples: Float32Array<ArrayBuffer>; rate: number } {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.byteLength);
  let rate = 24_000;
  let [from, to] = [44, bytes.length];
  for (let at = 12; at + 8 <= bytes.length; ) {
    const id = String.fromCharCode(...bytes.subarray(at, at + 4));
    const size = view.getUint32(at + 4, true);
    if (id === 'fmt ') rate = view.getUint32(at + 12, true);
    if (id === 'data') {
      [from, to] = [at + 8, Math.min(bytes.length, at + 8 + size)];
      break;
    }
    at += 8 + size + (size % 2);
  }
  return { samples: floatsFromPcm16(b64FromBytes(bytes.subarray(from, to))), rate };
}

export async function clipSamples({
  path,
}: PickedClip): Promise<{ samples: Float32Array<ArrayBuffer>; rate: number }> {
  const bytes = await files.readBytes(path);
  if (!bytes) throw new Error('The recording can not be read');
  return wavSamples(bytes);
}
