import { type Dispatch, type SetStateAction, useCallback, useEffect } from 'react';
import { accountNow, useAccount } from '#/core/account';
import { quietly } from '#/core/async';
import { changeKept, readKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import { createStore } from '#/core/store';
import { hasEnded, RUN } from '#/platform/runs';

/** Text is stored after this pause in typing: a slow phone can't store every letter. */
const PAUSE = 400;

const typed = createStore<Record<string, string>>({});
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

/** Another window may have words of its own in the same field: they stay as they are. */
function keep(name: string, text: string, of: string | undefined): void {
  clearTimeout(waiting.get(name));
  const store = () => {
    // A message may come back after its writer has signed out: nobody else is to find it.
    if (accountNow()?.user.id !== of) return;
    quietly(() =>
      changeKept(keyFor(member.unsentWords, name), ({ [RUN]: _, ...others }) =>
        text ? { ...others, [RUN]: text } : others,
      ),
    );
  };
  // An emptied field is stored at once: what was sent must not come back after the app is closed.
  if (text) waiting.set(name, setTimeout(store, PAUSE));
  else store();
}

/** The words that were left here, the latest of a run that has ended. They now belong to this one. */
async function takeOver(name: string, isFree: () => boolean): Promise<string> {
  const key = keyFor(member.unsentWords, name);
  const words = async () => {
    const read = await readKept(key);
    return read.state === 'read' ? read.value : {};
  };
  const runs = Object.keys(await words());
  const ended = await Promise.all(runs.map(hasEnded));
  const left = runs.filter((_, at) => ended[at]);
  if (left.length > 0)
    await changeKept(key, (all) => {
      const from = left.findLast((run) => run in all);
      if (!from || RUN in all || !isFree()) return all;
      const { [from]: text = '', ...others } = all;
      return { ...others, [RUN]: text };
    });
  return (await words())[RUN] ?? '';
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
    const isFree = () => typed.get()[place] === undefined;
    quietly(async () => {
      const text = await takeOver(name, isFree);
      if (text && isFree()) typed.set((all) => ({ ...all, [place]: text }));
    });
  }, [place, kept]);
  const type = useCallback<Dispatch<SetStateAction<string>>>(
    (next) => {
      const text = typeof next === 'string' ? next : next(typed.get()[place] ?? '');
      typed.set((all) => ({ ...all, [place]: text }));
      if (kept) keep(name, text, me);
    },
    [place, kept],
  );
  return [typed.use((all) => all[place] ?? ''), type];
}
