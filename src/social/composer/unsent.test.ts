import { IDBFactory, IDBKeyRange } from 'fake-indexeddb';
import { expect, test, vi } from 'vitest';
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
  return { keep: (word: string) => keepUnsent('me', 'dm:ruth', recording(word)), dropUnsent, kept };
}

test('two windows of a browser keep the recordings of both', async () => {
  vi.stubGlobal('indexedDB', new IDBFactory());
  vi.stubGlobal('IDBKeyRange', IDBKeyRange);
  const [one, two] = [await opened(), await opened()];
  await two.keep('zero');
  const first = await one.keep('first');
  await two.keep('second');
  expect((await one.kept()).sort()).toEqual(['first', 'second', 'zero']);
  await one.dropUnsent([first!]);
  expect((await two.kept()).sort()).toEqual(['second', 'zero']);
});
