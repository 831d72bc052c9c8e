import { pickDocuments } from '#/platform/documents';
import { Spoken } from '#/platform/errors';

const LARGEST = 15 * 1024 * 1024;

export interface PickedSong {
  /** The copy in the app's cache. */
  uri: string;
  name: string;
  ext: string;
  type: string;
}

/** The part of a song that a story carries. */
export interface SongPart extends PickedSong {
  /** Seconds from the beginning of the song. */
  start: number;
  seconds: number;
}

const TYPES: Record<string, string> = {
  m4a: 'audio/mp4',
  aac: 'audio/aac',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
};

/** What a picked file is called and stored as. */
export function describeSong(file: { uri: string; name?: string; mime?: string }): PickedSong {
  const [, name = file.name, ending = 'mp3'] = /^(.*)\.([a-z0-9]+)$/is.exec(file.name ?? '') ?? [];
  const ext = ending.toLowerCase();
  // Some browsers know an .ogg as no sound.
  const known = file.mime?.startsWith('audio/') ? file.mime : null;
  return { uri: file.uri, name: name || 'Song', ext, type: known ?? TYPES[ext] ?? 'audio/mpeg' };
}

/** Null when the member cancels; fails with a sentence to show. */
export async function pickSong(): Promise<PickedSong | null> {
  const [file] = (await pickDocuments({ types: ['audio/*'] })) ?? [];
  if (!file) return null;
  if (file.size > LARGEST) throw new Spoken('That song is too big. Choose one under 15 MB.');
  return describeSong(file);
}
