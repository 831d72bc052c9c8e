type Handler = (error: unknown, fatal: boolean) => void;

interface ErrorUtils {
  getGlobalHandler(): ((error: unknown, fatal?: boolean) => void) | undefined;
  setGlobalHandler(handler: (error: unknown, fatal?: boolean) => void): void;
}

const FATAL_WAIT_MS = 1500;

/** Tells every uncaught error, then the runtime's own handler: a fatal one ends the app, so it waits a little. */
export function onUncaught(fn: Handler): void {
  const utils = (globalThis as { ErrorUtils?: ErrorUtils }).ErrorUtils;
  if (!utils) return;
  const before = utils.getGlobalHandler();
  utils.setGlobalHandler((error, fatal = false) => {
    try {
      fn(error, fatal);
    } finally {
      if (fatal) setTimeout(() => before?.(error, fatal), FATAL_WAIT_MS);
      else before?.(error, fatal);
    }
  });
}
