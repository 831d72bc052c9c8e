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

export const tapNotice = (page: Page, words: string) =>
  page.waitForFunction(
    (wanted) => {
      const world = globalThis as unknown as { aside: boolean; notices: { onclick(): void }[] };
      const notice = world.notices.find((each) => JSON.stringify(each).includes(wanted));
      if (!notice) return false;
      world.aside = false;
      notice.onclick();
      world.aside = true;
      return true;
    },
    words,
    { timeout: 15_000 },
  );
