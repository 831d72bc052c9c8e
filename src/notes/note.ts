import * as v from 'valibot';
import type { IconName } from '#/core/Icon';
import { withoutJoints } from '#/notes/inline';
import { bodyAsPlainText } from '#/notes/plainText';

const text = v.fallback(v.string(), '');
const flag = v.fallback(v.boolean(), false);
const time = v.fallback(v.nullable(v.number()), null);

const attachment = v.variant('type', [
  v.looseObject({
    type: v.literal('image'),
    uri: v.string(),
    w: v.optional(v.number()),
    h: v.optional(v.number()),
    at: v.optional(v.number()),
  }),
  v.looseObject({
    type: v.literal('audio'),
    uri: v.string(),
    seconds: v.optional(v.number()),
    at: v.optional(v.number()),
  }),
]);
export type Attachment = v.InferOutput<typeof attachment>;
export type Photo = Extract<Attachment, { type: 'image' }>;
export type Memo = Extract<Attachment, { type: 'audio' }>;

/** A note as phones and the backup keep it. What an older or newer app wrote beside it stays with it. */
const noteForm = v.looseObject({
  id: v.pipe(v.string(), v.minLength(1)),
  title: text,
  /** Text with marks, see `readBlocks`. */
  body: text,
  /** The form of `body`; older ones are tidied once. */
  fmt: v.fallback(v.number(), 0),
  folder: v.fallback(v.string(), 'personal'),
  color: v.fallback(v.string(), 'none'),
  pinned: flag,
  locked: flag,
  archived: flag,
  /** When a prayer was marked as answered. */
  answered: time,
  trashedAt: time,
  attachments: v.fallback(v.array(attachment), []),
  createdAt: v.fallback(v.number(), 0),
  updatedAt: v.fallback(v.number(), 0),
  /** Tells this copy from one that another phone wrote at the same moment; older ones lack it. */
  copy: v.fallback(v.optional(v.string()), undefined),
  paper: v.fallback(v.optional(v.string()), undefined),
  font: v.fallback(v.optional(v.string()), undefined),
  size: v.fallback(v.optional(v.number()), undefined),
  bg: v.fallback(
    v.optional(v.nullable(v.looseObject({ id: v.string(), tone: v.optional(v.string()) }))),
    null,
  ),
  tagline: v.fallback(v.optional(v.string()), undefined),
  /** Written by a member whose account is gone: it shows while nobody is signed in, and goes to no other account. */
  orphan: v.fallback(v.optional(v.boolean()), undefined),
  /** Mark (see `markOf`) of the copy that the backup was last seen to hold; only on the phone. */
  synced: v.fallback(v.optional(v.string()), undefined),
  /** Marks of each copy sent since, whether or not an answer came; only on the phone. */
  sent: v.fallback(v.optional(v.array(v.string())), undefined),
});
export type Note = v.InferOutput<typeof noteForm>;

/** What tells the copies of one note apart: when each was written, and its own sign beside it. */
export type Copy = Pick<Note, 'updatedAt' | 'copy'>;
export const markOf = ({ updatedAt, copy }: Copy): string => (copy ? `${updatedAt} ${copy}` : `${updatedAt}`);
export function readMark(mark: string): Copy {
  const [time, copy] = mark.split(' ');
  return { updatedAt: Number(time), copy };
}

export function readNote(value: unknown): Note | null {
  const read = v.safeParse(noteForm, value);
  return read.success ? read.output : null;
}

interface Folder {
  key: string;
  title: string;
  icon: IconName;
}
export const FOLDERS: readonly Folder[] = [
  { key: 'personal', title: 'Personal', icon: 'person-outline' },
  { key: 'sermon', title: 'Sermon notes', icon: 'mic-outline' },
  { key: 'prayer', title: 'Prayer journal', icon: 'hand-left-outline' },
  { key: 'study', title: 'Bible study', icon: 'book-outline' },
  { key: 'journal', title: 'Journal', icon: 'journal-outline' },
  { key: 'ideas', title: 'Ideas', icon: 'bulb-outline' },
];
export const folderOf = (key: string): Folder => FOLDERS.find((folder) => folder.key === key) ?? FOLDERS[0]!;

/** The tint of a note's card and page; none for the theme's own colour. */
interface NoteColor {
  key: string;
  light?: string;
  dark?: string;
  dot: string;
}
export const NOTE_COLORS: readonly NoteColor[] = [
  { key: 'none', dot: '#B9A9BE' },
  { key: 'gold', light: '#FFF4D6', dark: '#3A2E12', dot: '#F9B233' },
  { key: 'rose', light: '#FFE4EC', dark: '#3D1B27', dot: '#E5618C' },
  { key: 'sky', light: '#E1F0FF', dark: '#142A3E', dot: '#4A9BE8' },
  { key: 'mint', light: '#DFF6EA', dark: '#123326', dot: '#3DBB7E' },
  { key: 'lavender', light: '#EEE6FF', dark: '#2A1F42', dot: '#9474E0' },
  { key: 'peach', light: '#FFE9DC', dark: '#3D2418', dot: '#F08A4B' },
];
export const colorOf = (key: string): NoteColor =>
  NOTE_COLORS.find((color) => color.key === key) ?? NOTE_COLORS[0]!;
export const tintOf = (key: string, dark: boolean): string | undefined =>
  colorOf(key)[dark ? 'dark' : 'light'];

/** Hashtags in lower case, each once, in the order of the text. */
export function tagsOf({ title, body }: Pick<Note, 'title' | 'body'>): string[] {
  const text = withoutJoints(`${title} ${body}`);
  const found = [...text.matchAll(/#([A-Za-z][\w-]{1,30})/g)].filter(
    ({ index }) => !text.charAt(index - 1).trim(),
  );
  return [...new Set(found.map((match) => match[1]!.toLowerCase()))];
}

export function checklistOf(body: string): { done: number; total: number } {
  const boxes = body.match(/^[^\S\n]*- \[[ xX]\] /gm) ?? [];
  return { done: boxes.filter((box) => /x\] $/i.test(box)).length, total: boxes.length };
}

export const titleOf = ({ title }: Pick<Note, 'title'>): string => title || 'Untitled';

/** The note as it goes into a message. */
export const plainText = (note: Pick<Note, 'title' | 'body'>): string =>
  `${titleOf(note)}\n\n${bodyAsPlainText(note.body)}`;
