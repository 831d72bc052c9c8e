import { useEffect, useMemo } from 'react';
import type { Ask } from '#/core/Confirm';
import { shortId, uuid } from '#/core/ids';
import { KEYS } from '#/core/keys';
import { readJson, writeJson } from '#/core/kv';
import { createStore } from '#/core/store';
import { alone } from '#/platform/alone';
import { files, removePicked } from '#/platform/files';
import { hasEnded, RUN } from '#/platform/runs';
import type { Draft } from '#/social/composer/draft';

/** A recording or file that did not go out, kept until the member sends or deletes it. */
export interface Unsent {
  id: string;
  me: string;
  room: string;
  draft: Draft;
  /** On its way out: kept, but not offered to be sent again for as long as this run of the app. */
  going?: string;
  /** The app's own copy: a phone clears away what was recorded or picked. */
  copy?: string;
}

const KEY = KEYS.unsentFiles;
const items = createStore<Unsent[]>([]);
let loading: Promise<boolean> | undefined;
/** All that ever was in this list: what is kept besides is another window's. */
const known = new Set<string>();

const isItems = (value: unknown): Unsent[] | null =>
  Array.isArray(value) && value.every((item) => item && typeof item.copy === 'string' && item.draft?.payload)
    ? value
    : null;

/** Answers whether the list may be written: never over one that could not be read. */
function load(): Promise<boolean> {
  loading ??= readJson(KEY, isItems).then(async (read) => {
    if (read.state === 'read') {
      const ended = await Promise.all(read.value.map(({ going }) => !going || hasEnded(going)));
      const left = read.value.filter(({ copy }, at) => ended[at] && files.exists(copy!));
      const there = left.map((item) => ({ ...item, going: undefined }));
      for (const { id } of there) known.add(id);
      items.set((early) => [...there, ...early]);
    }
    return read.state !== 'unreadable';
  });
  return loading;
}

async function save(): Promise<void> {
  if (!(await load())) return;
  await alone(KEY, async () => {
    const kept = await readJson(KEY, isItems);
    if (kept.state === 'unreadable') return;
    const own = items.get().filter(({ copy }) => copy);
    for (const { id } of own) known.add(id);
    const others = kept.state === 'read' ? kept.value.filter(({ id }) => !known.has(id)) : [];
    await writeJson(KEY, [...others, ...own]);
  });
}

/** Keeps a draft that has a file; it shows in its conversation at once, unless it is just `going` out. */
export async function keepUnsent(
  me: string,
  room: string,
  { payload, ...rest }: Draft,
  going = false,
): Promise<Unsent | null> {
  const { file } = rest;
  if (!file) return null;
  const draft = { ...rest, payload: { id: uuid(), ...payload } };
  const id = `${Date.now()}-${shortId()}`;
  const item: Unsent = { id, me, room, draft, going: going ? RUN : undefined };
  items.set((all) => [...all, item]);
  const copy = `unsent/${id}`;
  try {
    // One after the other: ten films at once would fill a phone's memory.
    await alone('unsent copies', () => files.copy(file.uri, copy));
  } catch {
    // On a full phone the file can't be copied; the original is there for as long as the app runs.
    return item;
  }
  const whole = { ...item, copy };
  if (items.get().some((each) => each.id === id))
    items.set((all) => all.map((each) => (each.id === id ? whole : each)));
  else await files.remove(copy);
  await save();
  return whole;
}

function mark(marked: Unsent[], going?: string): void {
  const ids = new Set(marked.map(({ id }) => id));
  items.set((all) => all.map((item) => (ids.has(item.id) ? { ...item, going } : item)));
  void save();
}

/** They did not go out: the member may send them again, or delete them. */
export const showUnsent = (failed: Unsent[]): void => mark(failed);

/** They go out once more: until that fails, nobody may delete them as not sent. */
export const goOut = (again: Unsent[]): void => mark(again, RUN);

/** The draft with an address that holds now. */
export async function readyAgain({ draft, copy }: Unsent): Promise<Draft> {
  const uri = copy && (await files.address(copy));
  return uri ? { ...draft, file: { ...draft.file!, uri } } : draft;
}

/** Sent after all, or no longer wanted. */
export async function dropUnsent(gone: Unsent[]): Promise<void> {
  const ids = new Set(gone.map((item) => item.id));
  items.set((all) => all.filter((item) => !ids.has(item.id)));
  for (const { copy, draft } of gone) {
    if (copy) await files.remove(copy);
    removePicked(draft.file!.uri);
  }
  await save();
}

/** Asks before what was never sent is gone for good. */
export const askToDelete = (unsent: Unsent[], then: () => void): Ask => ({
  title: unsent.length === 1 ? `Delete this ${unsent[0]!.draft.word}?` : `Delete ${unsent.length} files?`,
  text: unsent.length === 1 ? 'It was not sent.' : 'They were not sent.',
  yes: 'Delete',
  danger: true,
  fn: () => {
    then();
    dropUnsent(unsent);
  },
});

/** A message has arrived that was on its way when the app was closed: its file doesn't wait any more. */
export async function dropArrived(message: string): Promise<void> {
  await load();
  const arrived = items.get().filter(({ going, draft }) => !going && draft.payload.id === message);
  if (arrived.length) await dropUnsent(arrived);
}

/** What waits in a conversation, oldest first. */
export function useUnsent(me: string, room: string): Unsent[] {
  const all = items.use();
  useEffect(() => void load(), []);
  return useMemo(
    () => all.filter((item) => item.me === me && item.room === room && !item.going),
    [all, me, room],
  );
}
