type Handler = (error: unknown, fatal: boolean) => void;

/** A page outlives its errors, so none is fatal; the browser goes on to log them. */
export function onUncaught(fn: Handler): void {
  window.addEventListener('error', (event) => {
    // Pictures and scripts that fail to load arrive here too, without an error.
    if (event.error != null) fn(event.error, false);
  });
  window.addEventListener('unhandledrejection', (event) => fn(event.reason, false));
}
