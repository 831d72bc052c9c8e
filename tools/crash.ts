/**
 * Reads a crash report with the source maps of its release: `npx tsx tools/crash.ts <folder of the maps>`, with the
 * stack of the report (column `stack` of the table `app_errors`) as input, or in a file named behind the folder.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { SourceMap } from 'node:module';
import { basename, join } from 'node:path';
import { fileURLToPath } from 'node:url';

/** A line of a stack: browsers write "at name (file:line:column)" or "name@file:line:column", phones "address at". */
const PLACE = /(address at )?([^\s(@]+):(\d+):(\d+)/;
/** Whatever a phone runs is one script; an update fetched later has no name of its own there. */
const PHONE = /android.*\.map$|\.hbc\.map$/;

export function readStack(stack: string, folder: string): string {
  const maps = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((name) =>
    name.endsWith('.map'),
  );
  const read = new Map<string, SourceMap>();
  const mapOf = (script: string): SourceMap | undefined => {
    const name = maps.find((map) => basename(map) === `${basename(script)}.map`);
    const phone = maps.filter((map) => PHONE.test(map));
    const file = name ?? (/\.js$/.test(script) || phone.length !== 1 ? undefined : phone[0]);
    if (!file) return undefined;
    const map = read.get(file) ?? new SourceMap(JSON.parse(readFileSync(join(folder, file), 'utf8')));
    read.set(file, map);
    return map;
  };

  const lineOf = (line: string): string => {
    const [place, address, script, row, column] = PLACE.exec(line) ?? [];
    if (!place) return line;
    // The address in a phone's script counts from 0, a browser's column from 1.
    const entry = mapOf(script!)?.findEntry(Number(row) - 1, Number(column) - (address ? 0 : 1));
    if (!entry || !('originalSource' in entry)) return line;
    const { originalSource, originalLine, originalColumn } = entry;
    return line.replace(
      place,
      `${originalSource.replace(/^\//, '')}:${originalLine + 1}:${originalColumn + 1}`,
    );
  };
  return stack.split('\n').map(lineOf).join('\n');
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const [folder, report = 0] = process.argv.slice(2);
  if (!folder) throw new Error('Name the folder that holds the source maps of the release.');
  console.log(readStack(readFileSync(report, 'utf8').trimEnd(), folder));
}
