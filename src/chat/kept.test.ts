import { beforeEach, expect, test, vi } from 'vitest';
import { withReply } from '#/chat/quickReplies';
import { store } from '#/platform/kv';

/** What the phone keeps. */
const kept = new Map<string, string>();

beforeEach(() => {
  kept.clear();
  vi.restoreAllMocks();
  vi.spyOn(store, 'get').mockImplementation(async (key) => kept.get(key) ?? null);
  vi.spyOn(store, 'set').mockImplementation(async (key, text) => void kept.set(key, text));
  vi.spyOn(store, 'remove').mockImplementation(async (key) => void kept.delete(key));
  vi.spyOn(store, 'keys').mockImplementation(async () => [...kept.keys()]);
});

test('quick replies: the newest first, none twice, thirty at most', () => {
  const many = Array.from({ length: 30 }, (_, at) => `text ${at}`);
  expect(withReply(many, ' text 7 ')).toEqual(['text 7', ...many.filter((text) => text !== 'text 7')]);
  expect(withReply(many, 'new')).toEqual(['new', ...many.slice(0, 29)]);
  expect(withReply([], 'x'.repeat(1000))[0]).toHaveLength(500);
  expect(withReply(many, '  ')).toBe(many);
});
