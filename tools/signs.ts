/** Lays down the icon font of the browser build, with only the signs of `src/core/signs.ts`, and its table. */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import subsetFont from 'subset-font';
import { SIGNS } from '../src/core/signs.ts';
import { layDown } from './packPage.ts';

const at = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url));
const whole = at('node_modules/@expo/vector-icons/build/vendor/react-native-vector-icons');
const places: Record<string, number> = JSON.parse(readFileSync(`${whole}/glyphmaps/Ionicons.json`, 'utf8'));

const used = Object.fromEntries(SIGNS.map((name) => [name, places[name]!]));
const letters = String.fromCodePoint(...Object.values(used));
layDown(
  at('src/core/built/Ionicons.ttf'),
  await subsetFont(readFileSync(`${whole}/Fonts/Ionicons.ttf`), letters),
);
layDown(at('src/core/built/Ionicons.json'), JSON.stringify(used));
