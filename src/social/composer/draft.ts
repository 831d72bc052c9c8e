import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import type { PickedFile } from '#/platform/documents';
import type { Picked } from '#/platform/photos';
import type { Recorded } from '#/platform/recorder';
import { MAX_SECONDS, type MessagePayload } from '#/social/message';
import { extOf } from '#/social/players/fileTypes';
import { isGif } from '#/social/stickers';

/** A message before its file is stored. Plain data, because it may have to wait on the phone. */
export interface Draft {
  payload: MessagePayload;
  file?: {
    uri: string;
    mime: string;
    extension: string;
    /** A picture, to be made small enough first. */
    shrink?: boolean;
  };
  /** What the member calls it. */
  word: string;
}

/** Something picked that can't be sent, and the sentence that says so. */
export interface Skipped {
  skipped: string;
}

export const isSkipped = (item: Draft | Skipped): item is Skipped => 'skipped' in item;

export const MOST_ITEMS = 10;
export const LONGEST_VIDEO = 180;
const LARGEST = 31_457_280;

export const TOO_LONG = 'Videos can be up to 3 minutes long. One video was skipped.';

const megabytes = (size: number) => Math.round(size / 1_048_576);

/** The document types that the picker offers and the storage takes. */
export const DOCUMENT_TYPES = [
  'application/pdf',
  'application/msword',
  'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  'application/vnd.ms-excel',
  'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet',
  'application/vnd.ms-powerpoint',
  'application/vnd.openxmlformats-officedocument.presentationml.presentation',
  'text/plain',
  'text/csv',
  'application/zip',
  'application/epub+zip',
];

const AUDIO_TYPES: Record<string, string> = {
  m4a: 'audio/mp4',
  wav: 'audio/wav',
  ogg: 'audio/ogg',
  aac: 'audio/aac',
};

export function voiceDraft({ uri, mime, extension }: Recorded, ms: number): Draft {
  const seconds = Math.min(MAX_SECONDS, Math.max(1, Math.round(ms / 1000)));
  return { payload: { kind: 'voice', seconds }, file: { uri, mime, extension }, word: 'voice note' };
}

/** A picture, GIF or video from the library or the camera. */
export function mediaDraft(item: Picked): Draft | Skipped {
  const { uri, mime = '' } = item;
  const size = { media_w: item.width || null, media_h: item.height || null };
  if (item.kind === 'video' || mime.startsWith('video/') || (item.seconds ?? 0) > 0) {
    const seconds = Math.round(item.seconds ?? 0);
    if (seconds > LONGEST_VIDEO) return { skipped: TOO_LONG };
    if (item.size === 0) return { skipped: 'A video is empty, so it was skipped.' };
    if (item.size > LARGEST)
      return {
        skipped: `A video is ${megabytes(item.size)} MB. Videos can be up to 30 MB, so it was skipped.`,
      };
    const extension = mime.includes('quicktime') ? 'mov' : 'mp4';
    return {
      payload: { kind: 'video', ...size, seconds: Math.max(1, seconds) },
      file: { uri, mime: mime || 'video/mp4', extension },
      word: 'video',
    };
  }
  if (isGif(item))
    return {
      payload: { kind: 'image', ...size },
      file: { uri, mime: 'image/gif', extension: 'gif' },
      word: 'GIF',
    };
  return {
    payload: { kind: 'image', ...size },
    file: { uri, mime: 'image/jpeg', extension: 'jpg', shrink: true },
    word: 'picture',
  };
}

export function documentDraft({ uri, name, mime, size }: PickedFile): Draft | Skipped {
  if (size > LARGEST)
    return { skipped: `${name || 'Document'} is ${megabytes(size)} MB. Files can be up to 30 MB.` };
  const extension = extOf(name) || 'pdf';
  const guess = extension === 'pdf' ? 'application/pdf' : 'application/octet-stream';
  return {
    payload: { kind: 'file', media_name: clip(name || 'Document', LENGTHS.direct_messages.media_name) },
    file: { uri, mime: DOCUMENT_TYPES.includes(mime) ? mime : guess, extension },
    word: 'document',
  };
}

const ENDING = /\.([a-z0-9]{2,4})$/i;

export function audioDraft({ uri, name, mime, size }: PickedFile): Draft | Skipped {
  if (size > LARGEST)
    return { skipped: `This audio is ${megabytes(size)} MB. Audio files can be up to 30 MB.` };
  const extension = ENDING.exec(name)?.[1]?.toLowerCase() ?? 'mp3';
  return {
    payload: {
      kind: 'audio',
      media_name: clip((name || 'Audio').replace(ENDING, ''), LENGTHS.direct_messages.media_name),
    },
    file: {
      uri,
      mime: mime.startsWith('audio/') ? mime : (AUDIO_TYPES[extension] ?? 'audio/mpeg'),
      extension,
    },
    word: 'audio',
  };
}

const SLOW = ' this can take a minute';

/** What the progress line says while item `at` of `count` is on its way. */
export function labelOf({ payload, word }: Draft, at = 0, count = 1): string {
  const label = count > 1 ? `Sending ${at + 1} of ${count}…` : `Sending ${word}…`;
  return payload.kind === 'video' || payload.kind === 'audio' ? label + SLOW : label;
}
