/** Packs the map library into one file that the app ships and reads only when a map opens. */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { layDown } from './packPage.ts';

const FILE = fileURLToPath(new URL('../src/social/location/data/leaflet.html', import.meta.url));
const part = (name: string) =>
  readFileSync(fileURLToPath(import.meta.resolve(`leaflet/dist/leaflet.${name}`)), 'utf8');

function packMapLibrary(file = FILE): void {
  const script = part('js').replace(/^\/\/# sourceMappingURL=.*$/m, '');
  const text = `<style>${part('css')}</style>\n<script>${script}</script>\n`;
  layDown(file, text);
}

packMapLibrary();
