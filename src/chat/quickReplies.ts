import { useEffect } from 'react';
import { clip } from '#/core/format';
import { readJson, writeJson } from '#/core/kv';
import { createStore } from '#/core/store';

const KEY = 'quick-replies-v1';
const MOST = 30;
export const LONGEST_REPLY = 500;
const FIRST = ['God bless you 🙏', 'Praying for you', 'Amen!', 'Thank you so much', 'See you on Sunday'];

/** A text put in front, without a second copy of it; the same list when there is nothing to add. */
export function withReply(list: string[], text: string): string[] {
  const reply = clip(text.trim(), LONGEST_REPLY);
  return reply ? [reply, ...list.filter((each) => each !== reply)].slice(0, MOST) : list;
}

const isTexts = (value: unknown): string[] | null =>
  Array.isArray(value) ? value.filter((text) => typeof text === 'string') : null;

const replies = createStore(FIRST);
let reading: Promise<boolean> | null = null;

/** Answers whether the list may be written: never over one that could not be read. */
function load(): Promise<boolean> {
  reading ??= readJson(KEY, isTexts).then((read) => {
    if (read.state === 'read') replies.set(read.value);
    // The next screen tries again.
    else if (read.state === 'unreadable') reading = null;
    return read.state !== 'unreadable';
  });
  return reading;
}

async function change(next: (list: string[]) => string[]): Promise<void> {
  const writable = await load();
  replies.set(next);
  if (writable) await writeJson(KEY, replies.get());
}

const add = (text: string | null | undefined) => void change((list) => withReply(list, text ?? ''));
const remove = (text: string) => void change((list) => list.filter((each) => each !== text));

/** Short texts that the member sends with one tap, kept on this phone. */
export function useQuickReplies() {
  const list = replies.use();
  useEffect(() => void load(), []);
  return { list, add, remove };
}
export type Quick = ReturnType<typeof useQuickReplies>;
