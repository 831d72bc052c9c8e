import type { Page } from 'playwright-core';

/** The notices of a phone that lies aside: each waits to be tapped. */
export function keepNotices() {
  const page = globalThis as unknown as { aside: boolean; notices: object[] };
  page.notices = [];
  page.aside = true;
  Object.defineProperty(document, 'visibilityState', { get: () => (page.aside ? 'hidden' : 'visible') });
  class Kept {
    static permission = 'granted';
    close() {}
    constructor(
      readonly title: string,
      readonly more: object,
    ) {
      page.notices.push(this);
    }
  }
  Object.assign(globalThis, { Notification: Kept });
}

/** Lays the phone aside again. */
export const layAside = (page: Page) =>
  page.evaluate(() => {
    (globalThis as unknown as { aside: boolean }).aside = true;
  });

/** Takes up the phone by a tap on the notice with these words. */
export const tapNotice = (page: Page, words: string) =>
  page.waitForFunction(
    (wanted) => {
      const world = globalThis as unknown as { aside: boolean; notices: { onclick(): void }[] };
      const notice = world.notices.find((each) => JSON.stringify(each).includes(wanted));
      if (!notice) return false;
      world.aside = false;
      notice.onclick();
      return true;
    },
    words,
    { timeout: 15_000 },
  );
