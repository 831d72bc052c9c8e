import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import { accountNow } from '#/core/account';
import { memberChanges } from '#/core/backend';
import { plainError } from '#/core/errors';
import { useIsActive } from '#/core/navigation';
import { createStore } from '#/core/store';
import { Spoken } from '#/platform/errors';

/** Runs an operation whose failure concerns nobody. */
export function quietly(run: () => unknown): void {
  try {
    Promise.resolve(run()).catch(() => {});
  } catch {
    // `run` may also throw before it returns a promise.
  }
}

/** Whether the component has left the screen, for work that goes on without it. */
export function useGone(): { readonly current: boolean } {
  const gone = useRef(false);
  useEffect(() => {
    gone.current = false;
    return () => {
      gone.current = true;
    };
  }, []);
  return gone;
}

/** `run(promise, apply, fail?)` applies only the newest result, and only while the component is mounted. */
export function useLatest() {
  const turn = useRef(0);
  useEffect(
    () => () => {
      turn.current = -1;
    },
    [],
  );
  return useCallback(
    <Value>(promise: Promise<Value>, apply: (value: Value) => void, fail?: (error: unknown) => void) => {
      // React's strict mode runs the clean-up once before the real mount.
      const mine = turn.current < 0 ? 1 : turn.current + 1;
      turn.current = mine;
      promise.then(
        (value) => {
          if (turn.current === mine) apply(value);
        },
        (error) => {
          if (turn.current === mine) fail?.(error);
        },
      );
    },
    [],
  );
}

/** The value once it has stayed the same for a moment: nobody is asked at every letter that is typed. */
export function useSettled<Value>(value: Value, ms: number): Value {
  const [settled, setSettled] = useState(value);
  useEffect(() => {
    const timer = setTimeout(() => setSettled(value), ms);
    return () => clearTimeout(timer);
  }, [value, ms]);
  return settled;
}

export interface Loaded<Value> {
  data: Value | null;
  error: string | null;
  loading: boolean;
  reload(): void;
}

/** Reads on mount and whenever `deps` change; old data stays while reading and after a failure. */
export function useLoad<Value>(read: () => Promise<Value>, deps: DependencyList): Loaded<Value> {
  const [state, setState] = useState<{ data: Value | null; error: string | null; loading: boolean }>({
    data: null,
    error: null,
    loading: true,
  });
  const latest = useLatest();
  const reload = useCallback(() => {
    setState((before) => ({ ...before, loading: true }));
    latest(
      read(),
      (data) => setState({ data, error: null, loading: false }),
      (error) => setState((before) => ({ ...before, error: plainError(error), loading: false })),
    );
  }, deps);
  useEffect(reload, [reload]);
  return { ...state, reload };
}

/** What the newest of several actions came to, for the one line in which they all say it. */
export interface Outcome {
  /** Empty while there is nothing to say. */
  text: string;
  /** The text, where it tells of a failure. */
  error: string | null;
  say(text: string): void;
  fail(text: string): void;
  clear(): void;
}

/** Whatever is said takes the place of what stood there: no old failure outlives a success, or hides a newer one. */
export function useOutcome(first = ''): Outcome {
  const [{ text, failed }, set] = useState({ text: first, failed: false });
  const [ways] = useState(() => {
    const put = (text: string, failed: boolean) =>
      set((before) => (before.text === text && before.failed === failed ? before : { text, failed }));
    return {
      say: (text: string) => put(text, false),
      fail: (text: string) => put(text, text !== ''),
      clear: () => put('', false),
    };
  });
  return { text, error: failed ? text : null, ...ways };
}

type Run<Arguments extends unknown[]> = (...args: Arguments) => Promise<unknown>;
type Line = Pick<Outcome, 'fail' | 'clear'>;

/** What failed when its screen had been left: the shell says it wherever the member is by then. */
export const lateFailure = createStore<{ text: string } | null>(null);

/** Says why something failed where it was begun, and to who has left also where they are by then. */
export function useFailing(say: (text: string) => void): (error: unknown) => void {
  const gone = useGone();
  const me = accountNow()?.user.id;
  const newest = useRef({ say, isHere: true, me });
  newest.current = { say, isHere: useIsActive(), me };
  return useCallback((error) => {
    const text = plainError(error);
    newest.current.say(text);
    const [began, now] = [newest.current.me, accountNow()?.user.id];
    // It is no business of another member who has signed in since.
    if (memberChanges() || (began && now && now !== began)) return;
    if (gone.current || !newest.current.isHere)
      lateFailure.set({ text: error instanceof Spoken ? text : `That didn’t go through. ${text}` });
  }, []);
}

interface RowAction<Row, Arguments extends unknown[]> {
  busy(row: Row): boolean;
  /** The row of the newest run, which its outcome tells of. */
  about: Row | null;
  error: string | null;
  go(row: Row, ...args: Arguments): Promise<boolean>;
  clear(): void;
}

/** `useAction` for the rows of a list: each has its own lock, so that a slow one holds up no other. */
export function useRowAction<Row, Arguments extends unknown[]>(
  run: Run<[Row, ...Arguments]>,
  outcome?: Line,
): RowAction<Row, Arguments> {
  const own = useOutcome();
  const [running, setRunning] = useState<readonly Row[]>([]);
  const [about, setAbout] = useState<Row | null>(null);
  const locked = useRef(new Set<Row>());
  const newest = useRef({ run, line: outcome ?? own });
  newest.current = { run, line: outcome ?? own };
  const fail = useFailing((text) => newest.current.line.fail(text));
  const go = useCallback(async (row: Row, ...args: Arguments) => {
    const { run, line } = newest.current;
    if (locked.current.has(row)) return false;
    locked.current.add(row);
    setRunning([...locked.current]);
    setAbout(row);
    line.clear();
    try {
      await run(row, ...args);
      return true;
    } catch (error) {
      fail(error);
      return false;
    } finally {
      locked.current.delete(row);
      setRunning([...locked.current]);
    }
  }, []);
  const clear = useCallback(() => {
    setAbout(null);
    own.clear();
  }, []);
  return { busy: (row) => running.includes(row), about, error: own.error, go, clear };
}

export interface Action<Arguments extends unknown[]> {
  busy: boolean;
  error: string | null;
  go(...args: Arguments): Promise<boolean>;
  clear(): void;
}

/**
 * Something the member starts: one run at a time, one plain sentence on failure. `go` answers whether it succeeded.
 * Given an outcome, it clears that as it starts and says its failure there alone. Who has left meanwhile is told, too.
 */
export function useAction<Arguments extends unknown[]>(run: Run<Arguments>): Action<Arguments>;
export function useAction<Arguments extends unknown[]>(
  run: Run<Arguments>,
  outcome: Line,
): Pick<Action<Arguments>, 'busy' | 'go'>;
export function useAction<Arguments extends unknown[]>(
  run: Run<Arguments>,
  outcome?: Line,
): Action<Arguments> {
  const { busy, error, go, clear } = useRowAction<'all', Arguments>((_, ...args) => run(...args), outcome);
  const goAll = useCallback((...args: Arguments) => go('all', ...args), []);
  return { busy: busy('all'), error, go: goAll, clear };
}
