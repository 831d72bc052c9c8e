import { afterAll, beforeAll, beforeEach } from 'vitest';
import type { App } from './app.ts';

/** Starts the app for the tests of a file, and anew for a second try: that one must not meet what the first has left. */
export function forEveryTry(start: () => Promise<App>): void {
  let app: App | undefined;
  const anew = async () => {
    await app?.close();
    app = undefined;
    app = await start();
  };
  beforeAll(anew);
  beforeEach(async ({ task }) => {
    if (task.result?.retryCount) await anew();
  });
  afterAll(() => app?.close());
}
