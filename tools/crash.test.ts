import { mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { runInNewContext } from 'node:vm';
import { transformSync } from 'esbuild';
import { expect, test } from 'vitest';
import { readStack } from './crash.ts';

const SOURCE = `const mergeRows = (rows: { id: string }[]) =>
  rows.map((row) => row.id);

function openTalk(): void {
  mergeRows([null as never]);
}
openTalk();
`;

test('a stack of packed scripts leads to the lines that somebody wrote', () => {
  const folder = mkdtempSync(join(tmpdir(), 'maps-'));
  const { code, map } = transformSync(SOURCE, {
    loader: 'ts',
    minifyWhitespace: true,
    minifyIdentifiers: true,
    sourcemap: 'external',
    sourcefile: '/src/chat/rows.ts',
  });
  for (const name of ['index-1f.js', 'index.android.bundle']) writeFileSync(join(folder, `${name}.map`), map);

  let stack = '';
  try {
    runInNewContext(code, {}, { filename: 'https://church.example/js/index-1f.js' });
  } catch (error) {
    stack = String((error as Error).stack);
  }
  expect(stack).toMatch(/index-1f\.js:1:\d+/);
  const lines = Array.from(
    readStack(stack, folder).matchAll(/src\/chat\/rows\.ts:(\d+)/g),
    ([, line]) => line,
  );
  expect(lines).toEqual(expect.arrayContaining(['2', '5', '7']));

  const at = code.indexOf('.id') + 1;
  const phone = (script: string) => readStack(`at mergeRows (address at ${script}:1:${at})`, folder);
  const place = 'at mergeRows (src/chat/rows.ts:2:25)';
  expect(phone('index.android.bundle')).toBe(place);
  expect(phone('/data/user/0/.expo-internal/4f1c')).toBe(place);
  const unknown = 'at other (https://church.example/js/other.js:1:5)';
  expect(readStack(unknown, folder)).toBe(unknown);
  rmSync(folder, { recursive: true });
});
