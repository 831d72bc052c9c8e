/** Lays out what the offline assistant reads: the Bible's text, the help centre and the devotions, in one file. */
import { existsSync, mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { dirname, join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { HELP_FAQ } from '../src/church/help.ts';
import { BOOKS } from '../src/core/books.ts';

const root = fileURLToPath(new URL('..', import.meta.url));
const data = join(root, 'src/bible/data');
const file = join(root, '.local/buckets/bibles/offline/knowledge.json');

interface Day {
  title: string;
  scripture: string;
  body: string[];
}

/** The year's devotions as the assistant knows them. */
export function devotionsToKnow(): { title: string; scripture: string; text: string }[] {
  const folder = join(root, 'src/home/devotion/year');
  const months = readdirSync(folder).sort();
  const days = months.flatMap<Day>((name) => JSON.parse(readFileSync(join(folder, name), 'utf8')).days);
  return days.map(({ title, scripture, body }) => ({ title, scripture, text: body.join(' ') }));
}

export function layOutKnowledge(): void {
  const version = existsSync(join(data, 'BSB/65.bible')) ? 'BSB' : 'KJV';
  const books = BOOKS.map(({ name }, at) => [
    name,
    JSON.parse(readFileSync(join(data, version, `${at}.bible`), 'utf8')),
  ]);
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify({ version, books, help: HELP_FAQ, devotions: devotionsToKnow() }));
}
