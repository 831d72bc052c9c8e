import { readFileSync } from 'node:fs';
import { createContext, runInContext } from 'node:vm';

/** Built-ins that the phones' engine lacks. What is newer than ES2023 the types refuse anyway. */
const LACKING = `
  delete Array.prototype.toSorted;
  for (const name of ['toReversed', 'toSorted', 'with'])
    delete Object.getPrototypeOf(Uint8Array.prototype)[name];
  for (const name of ['Atomics', 'FinalizationRegistry', 'SharedArrayBuffer', 'WebAssembly'])
    delete globalThis[name];
  for (const name of Object.getOwnPropertyNames(Intl))
    if (!['Collator', 'DateTimeFormat', 'NumberFormat', 'getCanonicalLocales'].includes(name)) delete Intl[name];
  for (const { prototype } of [Intl.DateTimeFormat, Intl.NumberFormat])
    for (const name of ['formatRange', 'formatRangeToParts']) delete prototype[name];
`;

export type Failed = (error: unknown) => void;

/** What the scripts leave for the phone to call. */
interface Scripts {
  ErrorUtils: { setGlobalHandler(handler: Failed): void };
  RN$AppRegistry: { runApplication(name: string, options: object): void };
}

/** Runs the scripts of a phone build as its engine would. `given` are the globals that a phone adds. */
export function startScripts(file: string, given: object, failed: Failed): void {
  const safely =
    <Args extends unknown[]>(fn: (...args: Args) => void) =>
    (...args: Args) => {
      try {
        fn(...args);
      } catch (error) {
        failed(error);
      }
    };
  const globals = {
    setTimeout: (fn: () => void, wait?: number, ...args: []) => setTimeout(safely(fn), wait, ...args),
    clearTimeout,
    setInterval: (fn: () => void, wait?: number, ...args: []) => setInterval(safely(fn), wait, ...args),
    clearInterval,
    requestAnimationFrame: (fn: (now: number) => void) => setTimeout(() => safely(fn)(performance.now()), 16),
    cancelAnimationFrame: clearTimeout,
    performance: { now: () => performance.now() },
    // Bytes go in and out as they are.
    ArrayBuffer,
    Uint8Array,
    TextEncoder,
    atob,
    btoa,
    ...given,
  };
  const scripts = createContext({ ...globals, global: null });
  scripts.global = scripts;
  runInContext(LACKING, scripts);
  safely(() => {
    runInContext(readFileSync(file, 'utf8'), scripts, { filename: file });
    const { ErrorUtils, RN$AppRegistry } = scripts as unknown as Scripts;
    ErrorUtils.setGlobalHandler(failed);
    RN$AppRegistry.runApplication('main', { rootTag: 1, initialProps: {}, fabric: true });
  })();
}
