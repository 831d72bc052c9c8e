/** Packs the map library into one file that the app ships and reads only when a map opens. */
import { existsSync, mkdirSync, readFileSync, renameSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { fileURLToPath } from 'node:url';

const FILE = fileURLToPath(new URL('../src/social/location/data/leaflet.html', import.meta.url));
const part = (name: string) =>
  readFileSync(fileURLToPath(import.meta.resolve(`leaflet/dist/leaflet.${name}`)), 'utf8');

function packMapLibrary(file = FILE): void {
  const script = part('js').replace(/^\/\/# sourceMappingURL=.*$/m, '');
  const text = `<style>${part('css')}</style>\n<script>${script}</script>\n`;
  if (existsSync(file) && readFileSync(file, 'utf8') === text) return;
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(`${file}.new`, text);
  renameSync(`${file}.new`, file);
}

packMapLibrary();
