import { type DependencyList, useCallback, useEffect, useRef, useState } from 'react';
import { plainError } from '#/core/errors';

/** One running promise per key; a failure is forgotten, so that the next caller tries again. */
export function shared<Key, Value>(
  running: Map<Key, Promise<Value>>,
  key: Key,
  load: () => Promise<Value>,
): Promise<Value> {
  const present = running.get(key);
  if (present) return present;
  const promise = load();
  running.set(key, promise);
  promise.catch(() => {
    if (running.get(key) === promise) running.delete(key);
  });
  return promise;
}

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

export interface Action<Arguments extends unknown[]> {
  busy: boolean;
  error: string | null;
  go(...args: Arguments): Promise<boolean>;
  clear(): void;
}

type Run<Arguments extends unknown[]> = (...args: Arguments) => Promise<unknown>;
type Line = Pick<Outcome, 'fail' | 'clear'>;

/**
 * Something the member starts: one run at a time, one plain sentence on failure. `go` answers whether it succeeded.
 * Given an outcome, it clears that as it starts and says its failure there alone.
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
  const own = useOutcome();
  const [busy, setBusy] = useState(false);
  const running = useRef(false);
  const newest = useRef({ run, line: outcome ?? own });
  newest.current = { run, line: outcome ?? own };
  const go = useCallback(async (...args: Arguments) => {
    if (running.current) return false;
    running.current = true;
    setBusy(true);
    newest.current.line.clear();
    try {
      await newest.current.run(...args);
      return true;
    } catch (error) {
      newest.current.line.fail(plainError(error));
      return false;
    } finally {
      running.current = false;
      setBusy(false);
    }
  }, []);
  return { busy, error: own.error, go, clear: own.clear };
}
