import { useEffect } from 'react';
import { quietly } from '#/core/async';
import { changeKept, readKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import { createStore } from '#/core/store';

/** Typing goes on meanwhile: a slow phone can't store every letter. */
const PAUSE = 400;

const typed = createStore<Record<string, string>>({});
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

function keep(room: string, text: string): void {
  clearTimeout(waiting.get(room));
  const store = () => quietly(() => changeKept(keyFor(member.unsentWords, room), () => text));
  // What was sent must not come back, even if the app is closed at once.
  if (text) waiting.set(room, setTimeout(store, PAUSE));
  else store();
}

/**
 * The words in a conversation's field. They are still there when the member comes back from another screen, or after
 * the phone has ended the app meanwhile.
 */
export function useTyped(me: string, room: string) {
  const place = `${me} ${room}`;
  const text = typed.use((all) => all[place]);
  useEffect(() => {
    if (!me || typed.get()[place] !== undefined) return;
    readKept(keyFor(member.unsentWords, room)).then((read) => {
      if (read.state === 'read' && read.value)
        typed.set((all) => (all[place] === undefined ? { ...all, [place]: read.value } : all));
    });
  }, [place]);
  const set = (next: string | ((now: string) => string)) => {
    const words = typeof next === 'string' ? next : next(typed.get()[place] ?? '');
    typed.set((all) => ({ ...all, [place]: words }));
    keep(room, words);
  };
  return [text ?? '', set] as const;
}
