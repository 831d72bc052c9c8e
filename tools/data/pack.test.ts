import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { gunzipSync } from 'node:zlib';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { CODES } from './canon.ts';
import { makePack } from './pack.ts';
import { type SampleServer, serveSample } from './sample.ts';

const folder = mkdtempSync(join(tmpdir(), 'pack-'));
const read = (name: string) =>
  JSON.parse(gunzipSync(readFileSync(join(folder, `${name}.json.gz`))).toString());

let server: SampleServer;
beforeAll(async () => {
  server = await serveSample();
  vi.stubEnv('DATA_MIRROR', server.url);
});
afterAll(async () => {
  vi.unstubAllEnvs();
  await server.close();
  rmSync(folder, { recursive: true });
});

const pathOf = (name: keyof SampleServer['sources'], at = 0) =>
  new URL(server.sources[name].from[at]!).pathname;

test('a pack is made whole, over breaks and wrong files, and nothing is fetched twice', {
  timeout: 90_000,
}, async () => {
  const { sources, answers, asked } = server;
  const make = () => {
    asked.length = 0;
    return makePack(folder, { sources, say: () => {}, pause: 1 });
  };
  const right = new Map(answers);
  answers.set(pathOf('BSB', 30), null);
  answers.set(pathOf('ASV'), Buffer.from('<html>Log in to this network</html>'));
  answers.set(pathOf('hebrew3'), null);

  const failures = await make();
  expect(failures).toHaveLength(3);
  expect(failures.join()).toMatch(/American Standard Version.*not the file.*OBA\.usfm.*503.*Job-Sng.*503/s);
  expect(read('bible-YLT')).toHaveLength(66);
  expect(() => read('bible-ASV')).toThrow();

  for (const [path, file] of right) answers.set(path, file);
  expect(await make()).toEqual([]);
  expect(asked).toHaveLength(1 + 36 + 2);
  expect(await make()).toEqual([]);
  expect(asked).toEqual([]);

  const [psalms, john, revelation] = ['Psa', 'Jhn', 'Rev'].map((code) => CODES.indexOf(code));
  for (const code of ['KJV', 'BSB', 'NHEB', 'ASV', 'BBE', 'YLT']) {
    const books = read(`bible-${code}`);
    const name = code === 'KJV' ? '' : ` (${code})`;
    expect(books[john!][10][34]).toBe(`Jesus wept.${name}`);
    expect(books[revelation!][21][20]).toBe(
      `The grace of our Lord Jesus Christ be with you all. Amen.${name}`,
    );
  }
  expect(read('bible-NHEB')[revelation!][11][16]).toMatch(/^And the dragon was wroth .* A verse more\.$/);
  expect(read('xref')[psalms!][116]).toEqual({
    1: [
      [44, 15, 11],
      [42, 3, 16, 17],
    ],
  });
  const words = read('interlinear');
  expect(words[john!][0].v[51]).toEqual([['λόγος', 'logos', 'word', 'G3056', 'N-NSM', 'λόγος', 'word']]);
  expect(words[psalms!][116].v[2]).toEqual([
    ['הַֽלְל֣וּ', 'halelu', '<obj.> praise', 'H1984b', 'HVpv2mp', 'הָלַל', 'to praise'],
  ]);
  expect(read('lexicon').H19.H1984b[3]).toContain('a primitive root; to be clear');
});
