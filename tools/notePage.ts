/** Packs the note editor's page into one file that the app ships and reads only when a note opens. */
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildSync } from 'esbuild';

const at = (path: string) => fileURLToPath(new URL(`../src/notes/page/${path}`, import.meta.url));
const FILE = at('built/editor.html');

/** The oldest web view that the app meets. */
const TARGET = 'chrome96';

function pack(entry: string): string {
  const { outputFiles } = buildSync({
    entryPoints: [at(entry)],
    bundle: true,
    minify: true,
    write: false,
    target: TARGET,
    charset: 'utf8',
    legalComments: 'none',
    alias: { '#': at('../..') },
  });
  // Neither may end the element that it stands in.
  return outputFiles[0]!.text.trim().replace(/<\/(script|style)/g, '<\\/$1');
}

export function packNotePage(): string {
  const parts: Record<string, string> = { look: pack('page.css'), script: pack('main.ts') };
  const text = readFileSync(at('page.html'), 'utf8').replace(
    /\/\* (look|script) \*\//g,
    (_, part) => parts[part]!,
  );
  if (existsSync(FILE) && readFileSync(FILE, 'utf8') === text) return text;
  mkdirSync(dirname(FILE), { recursive: true });
  writeFileSync(`${FILE}.new`, text);
  renameSync(`${FILE}.new`, FILE);
  return text;
}

packNotePage();
