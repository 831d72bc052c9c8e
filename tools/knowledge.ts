/** Lays out what the offline assistant reads: the Bible's text, the help centre and the devotions, in one file. */
import { existsSync, mkdirSync, readFileSync, writeFileSync } from 'node:fs';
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

export function layOutKnowledge(): void {
  const version = existsSync(join(data, 'BSB/65.bible')) ? 'BSB' : 'KJV';
  const books = BOOKS.map(({ name }, at) => [
    name,
    JSON.parse(readFileSync(join(data, version, `${at}.bible`), 'utf8')),
  ]);
  const { days } = JSON.parse(readFileSync(join(root, 'src/home/devotion/year.devotions'), 'utf8')) as {
    days: Day[];
  };
  const devotions = days.map(({ title, scripture, body }) => ({ title, scripture, text: body.join(' ') }));
  mkdirSync(dirname(file), { recursive: true });
  writeFileSync(file, JSON.stringify({ version, books, help: HELP_FAQ, devotions }));
}
