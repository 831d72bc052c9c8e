import { type Dispatch, type SetStateAction, useCallback, useEffect } from 'react';
import { useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { changeKept, readKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import { createStore } from '#/core/store';

/** Text is stored after this pause in typing: a slow phone can't store every letter. */
const PAUSE = 400;

const typed = createStore<Record<string, string>>({});
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

function keep(name: string, text: string): void {
  clearTimeout(waiting.get(name));
  const store = () => quietly(() => changeKept(keyFor(member.unsentWords, name), () => text));
  // An emptied field is stored at once: what was sent must not come back after the app is closed.
  if (text) waiting.set(name, setTimeout(store, PAUSE));
  else store();
}

/**
 * What a member has begun to write: it waits while they look something up on another screen. `kept` on the phone, it
 * also outlives the app.
 */
export function useTyped(name: string, kept = false): [text: string, type: Dispatch<SetStateAction<string>>] {
  const [account] = useAccount();
  const me = account?.user.id;
  const place = `${me ?? 'guest'} ${name}`;
  useEffect(() => {
    if (!kept || !me || typed.get()[place] !== undefined) return;
    readKept(keyFor(member.unsentWords, name)).then((read) => {
      if (read.state === 'read' && read.value)
        typed.set((all) => (all[place] === undefined ? { ...all, [place]: read.value } : all));
    });
  }, [place, kept]);
  const type = useCallback<Dispatch<SetStateAction<string>>>(
    (next) => {
      const text = typeof next === 'string' ? next : next(typed.get()[place] ?? '');
      typed.set((all) => ({ ...all, [place]: text }));
      if (kept) keep(name, text);
    },
    [place, kept],
  );
  return [typed.use((all) => all[place] ?? ''), type];
}
