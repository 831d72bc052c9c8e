import { beforeEach, expect, test, vi } from 'vitest';
import {
  downloadAllInterlinear,
  lookupStrong,
  onInterlinearProgress,
  strongLabel,
} from '#/bible/interlinear';
import { downloadAllXref, loadXref, longRef, shortRef } from '#/bible/xref';
import { downloadAll } from '#/platform/files';

const bucket: Record<string, unknown> = {};
const flags: Record<string, string> = {};
const asked: string[] = [];

vi.mock('#/core/kv', () => ({
  kv: {
    getText: async (key: string) => flags[key] ?? null,
    setText: async (key: string, text: string) => {
      flags[key] = text;
    },
  },
}));
vi.mock('#/platform/files', () => ({
  bucketFile: async (url: string) => {
    const path = url.split('/public/bibles/')[1]!;
    asked.push(path);
    if (bucket[path] === 'offline') throw new Error('network');
    return bucket[path] ?? null;
  },
  downloadAll: vi.fn(),
}));

beforeEach(() => {
  asked.length = 0;
});

test('a dictionary entry is found by its whole id, else without its letter', async () => {
  bucket['il/lex/H12.json'] = { H1254a: ['a'], H1255: ['b'] };
  expect(await lookupStrong('H1254a')).toEqual(['a']);
  expect(await lookupStrong('H1255c')).toEqual(['b']);
  expect(await lookupStrong('H1299')).toBeNull();
  expect(await lookupStrong('1254')).toBeNull();
  expect(asked).toEqual(['il/lex/H12.json']);
  await expect(lookupStrong('G2316')).rejects.toThrow();
  expect(['H1254a', 'G2316', 'H9003', ''].map(strongLabel)).toEqual(['H1254', 'G2316', '', '']);
});

test('links that could not be had are asked for again, missing ones are not', async () => {
  bucket['xref2/42/3.json'] = 'offline';
  expect(await loadXref(42, 2)).toEqual({});
  bucket['xref2/42/3.json'] = { 16: [[44, 5, 8]] };
  expect(await loadXref(42, 2)).toEqual({ 16: [[44, 5, 8]] });
  expect(await loadXref(42, 3)).toEqual({});
  expect(await loadXref(42, 3)).toEqual({});
  expect(asked).toEqual(['xref2/42/3.json', 'xref2/42/3.json', 'xref2/42/4.json']);
});

test('links are printed short and long', () => {
  expect([shortRef([44, 8, 28, 30]), longRef([44, 8, 28, 30])]).toEqual(['Rom 8:28–30', 'Romans 8:28–30']);
  expect([shortRef([0, 1, 1]), longRef([65, 22, 21, 0])]).toEqual(['Gen 1:1', 'Revelation 22:21']);
});

test('a background download is marked as done only when it was whole', async () => {
  const told: unknown[] = [];
  onInterlinearProgress((progress) => told.push(progress));
  vi.mocked(downloadAll).mockImplementation(async (jobs, options) => {
    for (const done of [3, 12, 15, 23]) options?.onProgress?.(done, jobs.length);
    return false;
  });
  await Promise.all([downloadAllInterlinear(), downloadAllInterlinear(), downloadAllXref()]);
  expect(flags).toEqual({});
  expect(told).toEqual([0, 0, 12, 23, 23].map((done, i) => ({ done, total: i && 1341, complete: false })));

  vi.mocked(downloadAll).mockResolvedValue(true);
  await Promise.all([downloadAllInterlinear(), downloadAllXref()]);
  expect(told.at(-1)).toEqual({ done: 1341, total: 1341, complete: true });
  expect(downloadAll).toHaveBeenCalledTimes(4);
  await Promise.all([downloadAllInterlinear(), downloadAllXref()]);
  expect(told.at(-1)).toEqual({ done: 1, total: 1, complete: true });
  expect(downloadAll).toHaveBeenCalledTimes(4);
});
