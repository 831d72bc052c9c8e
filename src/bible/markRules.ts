import * as v from 'valibot';
import type { LiveMark, Marks, VerseMark } from '#/bible/markTypes';
import { BOOKS } from '#/core/books';

export type MarkChange = (mark: Partial<LiveMark>) => Partial<LiveMark> | null | undefined;
/** What stood on some verses at one time; null where nothing did. */
export type Snapshot = Record<string, VerseMark | null>;

/** The record when it holds marks: null for none and for removed ones. */
export const live = (entry?: VerseMark | null): LiveMark | null =>
  entry && !('del' in entry) ? entry : null;

const isEmpty = ({ color, mark, fire, title, note, spans }: Partial<LiveMark>) =>
  !(color || mark || fire || title || note || spans?.length);

/** What members write themselves. */
const WORDS = [
  ['title', 'titleAt'],
  ['note', 'noteAt'],
] as const;

/** Later than what it replaces, also where another phone's clock runs ahead: the newest change has to win. */
const stamp = (now: number, before?: VerseMark) => Math.max(now, (before?.at ?? 0) + 1);

/** A word of a verse, and when it was last written or removed. A removal of an earlier build took whatever was there. */
function wordOf(entry: VerseMark | undefined, [word, wordAt]: (typeof WORDS)[number]) {
  const text = live(entry)?.[word];
  return { text, at: entry?.[wordAt] ?? (text || (entry && 'del' in entry) ? entry!.at : 0) };
}

function put(marks: Marks, key: string, mark: Partial<LiveMark> | null | undefined, now: number): void {
  const before = marks[key];
  if (!before && (!mark || isEmpty(mark))) return;
  const at = stamp(now, before);
  const next: VerseMark = mark && !isEmpty(mark) ? { ...mark, at } : { del: true, at };
  for (const word of WORDS) {
    const was = wordOf(before, word);
    const wordAt = live(next)?.[word[0]] === was.text ? was.at : at;
    if (wordAt || 'del' in next) next[word[1]] = wordAt;
  }
  marks[key] = next;
}

export function changeMarks(marks: Marks, keys: readonly string[], change: MarkChange, now: number): Marks {
  const next = { ...marks };
  for (const key of keys) put(next, key, change(live(next[key]) ?? {}), now);
  return next;
}

/** Puts a snapshot back as a new change, so that it wins over older copies elsewhere. */
export function putBack(marks: Marks, snapshot: Snapshot, now: number): Marks {
  const next = { ...marks };
  for (const [key, entry] of Object.entries(snapshot)) put(next, key, live(entry), now);
  return next;
}

/** A verse as it was changed later, with the tag and the note that were written later. */
function join(later: VerseMark, earlier: VerseMark): VerseMark {
  let joined = later;
  for (const word of WORDS) {
    const other = wordOf(earlier, word);
    if (other.at <= wordOf(later, word).at) continue;
    const { del: _, ...mark } = { del: undefined, ...joined };
    joined = { ...mark, [word[0]]: other.text, [word[1]]: other.at };
    if (other.text) joined.to ??= live(earlier)?.to;
  }
  const { at, titleAt, noteAt } = joined;
  return 'del' in joined || !isEmpty(joined) ? joined : { del: true, at, titleAt, noteAt };
}

/** Verse by verse the later change stands, removals included; but none takes words that its phone hadn't seen. */
export function mergeMarks(mine: Marks, theirs: Marks): Marks {
  const merged = { ...mine };
  for (const [key, entry] of Object.entries(theirs)) {
    const own = merged[key];
    merged[key] = !own ? entry : entry.at > own.at ? join(entry, own) : join(own, entry);
  }
  return merged;
}

const lenient = <Schema extends v.GenericSchema>(schema: Schema) => v.fallback(v.optional(schema), undefined);
const at = v.fallback(v.number(), 0);
const wordsAt = { titleAt: lenient(v.number()), noteAt: lenient(v.number()) };
const look = { color: v.string(), style: v.picklist(['fill', 'line']) };
const span = v.union([
  v.object({ s: v.number(), e: v.number(), ...look }),
  v.object({ a: v.number(), b: v.number(), ...look }),
]);
// Loose: what a newer build adds to a record outlives its way through this one.
const entry = v.union([
  v.object({ del: v.literal(true), ...wordsAt, at }),
  v.looseObject({
    color: lenient(v.string()),
    style: lenient(look.style),
    mark: lenient(v.boolean()),
    fire: lenient(v.boolean()),
    title: lenient(v.string()),
    note: lenient(v.string()),
    to: lenient(v.number()),
    ...wordsAt,
    spans: lenient(v.array(span)),
    at,
  }),
]);

function isVerse(key: string): boolean {
  const [, book, chapter] = /^(\d+):(\d+):[1-9]\d*$/.exec(key) ?? [];
  return Number(chapter) < (BOOKS[Number(book)]?.chapters ?? 0);
}

/** The sound part of a stored or sent document. */
export function checkMarks(value: unknown): Marks | null {
  if (typeof value !== 'object' || value === null || Array.isArray(value)) return null;
  const marks: Marks = {};
  for (const [key, stored] of Object.entries(value)) {
    const parsed = v.safeParse(entry, stored);
    if (parsed.success && isVerse(key)) marks[key] = parsed.output as VerseMark;
  }
  return marks;
}
