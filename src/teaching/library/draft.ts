import { MAIN_PASTOR } from '#/core/church';
import { clip } from '#/core/format';
import { LENGTHS } from '#/core/lengths';
import type { PickedFile } from '#/platform/documents';
import { Spoken } from '#/platform/errors';
import { UNKNOWN_TYPE } from '#/platform/mime';

export type TeachingKind = 'audio' | 'podcast' | 'notes' | 'book';

const WORD: Record<string, string> = {
  docx: 'application/vnd.openxmlformats-officedocument.wordprocessingml.document',
  doc: 'application/msword',
};
const speaker = `Speaker, for example ${MAIN_PASTOR.short || 'Pastor Daniel'}`;
const sound = {
  prompt: 'Choose the audio file (MP3, M4A…)',
  types: ['audio/*'],
  speaker,
  missing: 'Choose the audio file.',
  extension: 'mp3',
  mime: 'audio/mpeg',
  covers: false,
};
const text = { extension: 'pdf', mime: 'application/pdf', covers: true };

/** What the form says and takes for each kind. */
export const FORMS = {
  audio: { ...sound, heading: 'New audio message' },
  podcast: { ...sound, heading: 'New podcast episode' },
  notes: {
    ...text,
    heading: 'New sermon notes',
    prompt: 'Choose the notes (PDF, Word or a picture)',
    types: ['application/pdf', ...Object.values(WORD), 'image/*'],
    speaker,
    missing: 'Choose the notes file.',
  },
  book: {
    ...text,
    heading: 'New book',
    prompt: 'Choose the book (PDF or EPUB)',
    types: ['application/pdf', 'application/epub+zip'],
    speaker: 'Author',
    missing: 'Choose the book file.',
  },
} satisfies Record<TeachingKind, object>;

export const LARGEST = 52_428_800;

export interface Draft {
  file: PickedFile | null;
  cover: PickedFile | null;
  title: string;
  speaker: string;
  description: string;
}
export const EMPTY: Draft = { file: null, cover: null, title: '', speaker: '', description: '' };

const ENDING = /\.([a-z0-9]{2,4})$/i;

/** What gives a draft the file, which also names it while it has no title. Fails at once for one that is too large. */
export function withFile(file: PickedFile): (draft: Draft) => Draft {
  if (file.size > LARGEST)
    throw new Spoken(`This file is ${Math.round(file.size / 1_048_576)} MB. Files can be up to 50 MB.`);
  const name = clip(file.name.replace(ENDING, '').replace(/[_-]+/g, ' '), LENGTHS.teachings.title);
  return (draft) => ({ ...draft, file, title: draft.title || name });
}

interface Sent {
  uri: string;
  mime: string;
  extension: string;
}

export interface NewTeaching {
  kind: TeachingKind;
  title: string;
  speaker: string | null;
  description: string | null;
  file: Sent;
  cover: Sent | null;
}

function sent({ uri, name, mime }: PickedFile, usualExtension: string, usual: string): Sent {
  const extension = ENDING.exec(name)?.[1]?.toLowerCase() ?? usualExtension;
  return { uri, mime: mime && mime !== UNKNOWN_TYPE ? mime : (WORD[extension] ?? usual), extension };
}

/** What is to be stored; fails with what is missing. */
export function checked(kind: TeachingKind, draft: Draft): NewTeaching {
  const { missing, extension, mime } = FORMS[kind];
  if (!draft.file) throw new Spoken(missing);
  const title = draft.title.trim().slice(0, LENGTHS.teachings.title);
  if (!title) throw new Spoken('Add a title.');
  return {
    kind,
    title,
    speaker: draft.speaker.trim().slice(0, LENGTHS.teachings.speaker) || null,
    description: draft.description.trim().slice(0, LENGTHS.teachings.description) || null,
    file: sent(draft.file, extension, mime),
    cover: draft.cover && sent(draft.cover, 'jpg', 'image/jpeg'),
  };
}
