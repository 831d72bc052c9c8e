import { useEffect } from 'react';
import {
  changeMarks,
  checkMarks,
  live,
  type MarkChange,
  mergeMarks,
  putBack,
  type Snapshot,
} from '#/bible/markRules';
import type { MarkColour, Marks } from '#/bible/markTypes';
import { KEYS } from '#/core/keys';
import { kv } from '#/core/kv';
import { memberDoc } from '#/core/memberDoc';
import { createStore } from '#/core/store';

export { live };

export const MARKS = {
  table: 'bible_marks' as const,
  key: KEYS.bibleMarks,
  quiet: 3000,
  empty: {} as Marks,
  check: checkMarks,
  merge: mergeMarks,
  watched: true,
};

const doc = memberDoc<Marks>(MARKS);
/** The document that a snapshot was taken from. */
const sources = new WeakMap<Snapshot, string | null>();

export const loadMarks = (): Promise<Marks> => doc.load().then(doc.get);
export function useMarks(): Marks {
  useEffect(() => void loadMarks(), []);
  return doc.use();
}

/** `change` gets a verse's marks, or an empty record, and gives the new ones; null removes them. */
export function updateMarks(keys: readonly string[], change: MarkChange): void {
  const now = Date.now();
  doc.change((marks) => changeMarks(marks, keys, change, now));
}

export function snapshotMarks(keys: readonly string[]): Snapshot {
  const marks = doc.get();
  const snapshot = Object.fromEntries(keys.map((key) => [key, marks[key] ?? null]));
  sources.set(snapshot, doc.place());
  return snapshot;
}

/** Undoes a change. One of another member, who used this phone before, is left alone. */
export function restoreMarks(snapshot: Snapshot): void {
  if (sources.has(snapshot) && sources.get(snapshot) !== doc.place()) return;
  const now = Date.now();
  doc.change((marks) => putBack(marks, snapshot, now));
}

const colour = (key: string, name: string, ink: string): MarkColour => ({
  key,
  name,
  ink,
  light: `${ink}66`,
  dark: `${ink}55`,
});

/** The keys are what marks store; names may change. */
export const COLORS: readonly MarkColour[] = [
  colour('gold', 'Sunshine', '#FFC93C'),
  colour('peach', 'Tangerine', '#FF9A3C'),
  colour('stone', 'Coral', '#FF6F61'),
  colour('rose', 'Rose', '#FF5C9D'),
  colour('lilac', 'Violet', '#A970FF'),
  colour('sky', 'Ocean', '#3FA9F5'),
  colour('mint', 'Emerald', '#2ECC9A'),
  colour('lime', 'Lime', '#9BDB3A'),
];

const isCustom = (value: unknown): value is string =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value);

/** A preset, or a member's own colour; nothing for a value that no build knows. */
export const colorOf = (value?: string): MarkColour | undefined =>
  isCustom(value) ? colour(value, 'My colour', value) : COLORS.find(({ key }) => key === value);

/** Degrees and per cent to "#rrggbb". */
export function hsl(hue: number, saturation: number, lightness: number): string {
  const light = lightness / 100;
  const reach = (saturation / 100) * Math.min(light, 1 - light);
  const channel = (n: number) => {
    const k = (n + hue / 30) % 12;
    const value = light - reach * Math.max(-1, Math.min(k - 3, 9 - k, 1));
    return Math.round(255 * value)
      .toString(16)
      .padStart(2, '0');
  };
  return `#${channel(0)}${channel(8)}${channel(4)}`;
}

const RECENT = KEYS.bibleColours;
const recent = createStore<string[]>([]);
const newestFirst = (colours: string[]) => [...new Set(colours)].slice(0, 6);

kv.getJson(RECENT).then((stored) => {
  if (Array.isArray(stored)) recent.set((now) => newestFirst([...now, ...stored.filter(isCustom)]));
});

export const useRecentColors = (): string[] => recent.use();
export function addRecentColor(value: string): void {
  recent.set((now) => newestFirst([value, ...now]));
  kv.setJson(RECENT, recent.get());
}
