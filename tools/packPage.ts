/** Packs a page of the app's own, with its script, look and letters, into one file that the app reads when it opens. */
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';
import { buildSync } from 'esbuild';

/** The oldest web view that the app meets. */
const TARGET = 'chrome96';
const SOURCES = fileURLToPath(new URL('../src', import.meta.url));

function pack(entry: string): string {
  const { outputFiles } = buildSync({
    entryPoints: [entry],
    bundle: true,
    minify: true,
    write: false,
    target: TARGET,
    charset: 'utf8',
    legalComments: 'inline',
    alias: { '#': SOURCES },
    loader: { '.woff2': 'dataurl' },
  });
  // Script and style must not contain the end of the element that holds them.
  return outputFiles[0]!.text.trim().replace(/<\/(script|style)/g, '<\\/$1');
}

/** Writes a file whole, unless it stands already. */
export function layDown(file: string, content: string | Uint8Array): void {
  if (existsSync(file) && readFileSync(file).equals(Buffer.from(content))) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(`${file}.new`, content);
  renameSync(`${file}.new`, file);
}

/** `folder` below `src/` holds `page.html`, `page.css` and `main.ts`; the answer also stands in its `built/<name>`. */
export function packPage(folder: string, name: string): string {
  const at = (path: string) => `${SOURCES}/${folder}/${path}`;
  const parts: Record<string, string> = { look: pack(at('page.css')), script: pack(at('main.ts')) };
  const text = readFileSync(at('page.html'), 'utf8').replace(
    /\/\* (look|script) \*\//g,
    (_, part) => parts[part]!,
  );
  layDown(at(`built/${name}`), text);
  return text;
}
