import { IDBFactory, IDBKeyRange } from 'fake-indexeddb';
import { beforeEach, expect, test, vi } from 'vitest';
import type { Draft } from '#/social/composer/draft';

const recording = (word: string) =>
  ({
    payload: { kind: 'voice', seconds: 3 },
    file: { uri: `data:audio/mp4,${word}`, mime: 'audio/mp4', extension: 'm4a' },
    word,
  }) as unknown as Draft;

/** A window of one browser, or the next start of its app. */
async function opened() {
  vi.resetModules();
  await (await import('#/platform/files')).files.ready();
  const { store } = await import('#/platform/kv');
  const { keepUnsent, dropUnsent } = await import('#/social/composer/unsent');
  const kept = async () =>
    JSON.parse((await store.get('unsent-files-v1')) ?? '[]').map(({ draft }: { draft: Draft }) => draft.word);
  const keep = (word: string, going = false) => keepUnsent('me', 'dm:ruth', recording(word), going);
  return { keep, dropUnsent, kept };
}

/** The browser's locks. Each window holds one for as long as it is open. */
function locks() {
  const turns = new Map<string, Promise<unknown>>();
  return {
    async request(name: string, ...rest: unknown[]) {
      const run = rest.at(-1) as (lock: object | null) => unknown;
      if (rest.length > 1) return run(turns.has(name) ? null : {});
      const turn = (turns.get(name) ?? Promise.resolve()).then(() => run({}));
      turns.set(name, turn);
      return turn;
    },
  };
}

beforeEach(() => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('IDBKeyRange', IDBKeyRange);
  vi.stubGlobal('navigator', { locks: locks() });
});

test('two windows of a browser keep the recordings of both', async () => {
  const [one, two] = [await opened(), await opened()];
  await two.keep('zero');
  const first = await one.keep('first');
  await two.keep('second');
  expect((await one.kept()).sort()).toEqual(['first', 'second', 'zero']);
  await one.dropUnsent([first!]);
  expect((await two.kept()).sort()).toEqual(['second', 'zero']);
});

test('what one window is sending is no other’s', async () => {
  const one = await opened();
  const sending = await one.keep('on its way', true);
  const two = await opened();
  await two.keep('first');
  await one.dropUnsent([sending!]);
  await two.keep('second');
  expect(await two.kept()).toEqual(['first', 'second']);
});

test('a recording whose message waits for the network is not offered once more', async () => {
  const stored = await (await opened()).keep('stored');
  const { store } = await import('#/platform/kv');
  const row = { id: stored!.draft.payload.id };
  await store.set('chat-outbox-v1', JSON.stringify([{ tempId: '1', key: 'dm:ruth', me: 'me', row }]));
  const { kept } = await opened();
  expect(await kept()).toEqual(['stored']);
  (await import('#/social/outbox/outbox')).startOutbox();
  await vi.waitFor(async () => expect(await kept()).toEqual([]));
});
