import {
  type Dispatch,
  type SetStateAction,
  useCallback,
  useContext,
  useEffect,
  useRef,
  useState,
} from 'react';
import { accountNow, onAccount, useAccount } from '#/core/account';
import { type Outcome, quietly, useAction, useGone, useOutcome } from '#/core/async';
import { changeKept, readKept } from '#/core/kept';
import { keyFor, member } from '#/core/keys';
import { MoveContext } from '#/core/navigation';
import { createStore } from '#/core/store';
import { hasEnded, RUN } from '#/platform/runs';

/** Text is stored after this pause in typing: a slow phone can't store every letter. */
const PAUSE = 400;

const typed = createStore<Record<string, unknown>>({});
const waiting = new Map<string, ReturnType<typeof setTimeout>>();

const GUEST = 'guest';
const placeOf = (owner: string, name: string) => `${owner} ${name}`;

/** The forms that are being sent. */
const underWay = createStore<readonly string[]>([]);

/**
 * What a guest has begun to write is the member's who signs in for it, with the name and ticks that belong to the words.
 * Once those were sent, or while they are, their name is nobody else's. Who has words of their own in that field may be
 * another: they don't get the guest's, nor does whoever has the phone after them.
 */
function handOver(): void {
  const me = accountNow()?.user.id;
  const wordsOf = (place: string) => place.split(': ')[0]!;
  const begun = Object.entries(typed.get()).filter(
    ([place]) => place.startsWith(placeOf(GUEST, '')) && !underWay.get().includes(wordsOf(place)),
  );
  if (!me || begun.length === 0) return;
  typed.set((all) => {
    const next = { ...all };
    for (const [place, value] of begun) {
      const theirs = placeOf(me, place.slice(GUEST.length + 1));
      delete next[place];
      if (value && all[wordsOf(place)] && !all[wordsOf(theirs)]) next[theirs] = value;
    }
    return next;
  });
}
onAccount(handOver);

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

/** Whether a member's words wait there: what belongs to them has to wait as well. */
export const hasWords = (of: string, name: string): boolean => Boolean(typed.get()[placeOf(of, name)]);

const usePlace = (name: string): string => placeOf(useAccount()[0]?.user.id ?? GUEST, name);

/**
 * What a member has begun in a form that stands in a page, with its ticks and choices: it waits while they look
 * something up on another screen. What belongs to words is named after them: "request: name" to "request".
 */
export function useBegun<Value>(
  name: string,
  empty: Value,
): [value: Value, set: Dispatch<SetStateAction<Value>>] {
  const place = usePlace(name);
  const set = useCallback<Dispatch<SetStateAction<Value>>>(
    (next) =>
      typed.set((all) => {
        const before = place in all ? (all[place] as Value) : empty;
        return {
          ...all,
          [place]: typeof next === 'function' ? (next as (before: Value) => Value)(before) : next,
        };
      }),
    [place],
  );
  return [typed.use((all) => (place in all ? (all[place] as Value) : empty)), set];
}

/** The same for words. `kept` on the phone, they also outlive the app. */
export function useTyped(name: string, kept = false): [text: string, type: Dispatch<SetStateAction<string>>] {
  const me = useAccount()[0]?.user.id;
  const place = usePlace(name);
  const [text, set] = useBegun(name, '');
  useEffect(() => {
    if (!kept || !me || typed.get()[place] !== undefined) return;
    const isFree = () => typed.get()[place] === undefined;
    quietly(async () => {
      const left = await takeOver(name, isFree);
      if (left && isFree()) typed.set((all) => ({ ...all, [place]: left }));
    });
  }, [place, kept]);
  const type = useCallback<typeof set>(
    (next) => {
      set(next);
      if (kept) keep(name, typed.get()[place] as string, me);
    },
    [place, kept],
  );
  return [text, type];
}

/**
 * `useAction` for a form that stands in a page. Whoever leaves it and comes back finds it still being sent: idle, with all
 * their words in it, it would be sent twice.
 */
export function useSending(name: string, run: () => Promise<unknown>, outcome?: Outcome) {
  const place = usePlace(name);
  const own = useOutcome();
  const line = outcome ?? own;
  const { go } = useAction(async () => {
    underWay.set((all) => [...all, place]);
    try {
      await run();
    } finally {
      underWay.set((all) => all.filter((each) => each !== place));
      handOver();
    }
  }, line);
  return { go, busy: underWay.use((all) => all.includes(place)), error: line.error };
}

/** What was in a sheet that went without its member's closing it, or failed after that. */
const unsent = new Map<string, unknown>();

/**
 * What a member enters in a sheet. It goes when the sheet is closed; but if it was being sent then, by `sending`, and
 * failed, it is there again at the next opening. So is what was not sent when a notice or link took the sheet away.
 */
export function useEntered<Value>(
  name: string,
  first: Value,
): [
  value: Value,
  set: Dispatch<SetStateAction<Value>>,
  sending: <Answer>(run: () => Promise<Answer>) => Promise<Answer>,
] {
  const place = usePlace(name);
  const gone = useGone();
  const [value, set] = useState(() => (unsent.has(place) ? (unsent.get(place) as Value) : first));
  const move = useContext(MoveContext);
  const [begun] = useState(move);
  const now = useRef({ value, move, sent: null as Value | null });
  Object.assign(now.current, { value, move });
  useEffect(() => {
    unsent.delete(place);
    return () => {
      const { value, move, sent } = now.current;
      // The screen that they were called to may be this one.
      const away = move?.broken || (move?.called && move !== begun);
      if (away && value !== sent) unsent.set(place, value);
    };
  }, []);
  const sending = async <Answer>(run: () => Promise<Answer>) => {
    now.current.sent = value;
    try {
      return await run();
    } catch (error) {
      now.current.sent = null;
      if (gone.current) unsent.set(place, value);
      throw error;
    }
  };
  return [value, set, sending];
}
