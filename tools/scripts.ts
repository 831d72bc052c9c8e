/**
 * Parts the browser build's scripts anew. The bundler puts whatever two areas share into one script that every start
 * loads. Here that script keeps what the start needs; the rest comes with the first area that wants it
 * (`src/platform/scripts.web.ts`).
 */
import { createHash } from 'node:crypto';
import { copyFileSync, existsSync, readdirSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';

const SCRIPTS = '/_expo/static/js/web';
/** Every start opens it, right after the first picture: its script is the last one of the page. */
const FIRST = 'HomeScreen';

interface Module {
  file: string;
  from: number;
  to: number;
  needs: number[];
  /** Modules that are needed later and stand in no script of their own. */
  later: number[];
}

/** Every module begins a line and ends with its number and those of the modules that it needs. */
function modulesOf(file: string, lines: string[]): [id: number, module: Module][] {
  const starts = lines.flatMap((line, at) => (line.startsWith('__d(') ? [at] : []));
  return starts.map((from, i) => {
    let to = starts[i + 1] ?? lines.length;
    while (!lines[to - 1]!.endsWith(');') || lines[to - 1]!.startsWith('__r(')) to--;
    const text = lines.slice(from, to).join('\n');
    const [, id, list] = /,(\d+),(\[[^[\]]*\]|\{"(?:0|paths)":.*?\})\);$/s.exec(text) ?? [];
    if (!id || !list) throw new Error(`${file}:${from + 1} isn't written as a module that can be moved.`);
    const { paths = {}, ...numbers } = JSON.parse(list) as Record<string, number> & { paths?: object };
    const later = new Set(Array.from(text.matchAll(/\(\w+\[(\d+)\],\w+\.paths/g), ([, at]) => numbers[at!]!));
    const needs = Object.values(numbers).filter((one) => one !== null);
    return [
      Number(id),
      {
        file,
        from,
        to,
        needs: needs.filter((one) => !later.has(one)),
        later: needs.filter((one) => later.has(one) && !(one in paths)),
      },
    ];
  });
}

export function partScripts(folder: string): void {
  const at = (name: string) => join(folder, SCRIPTS, name);
  const files = readdirSync(join(folder, SCRIPTS)).filter((name) => name.endsWith('.js'));
  const common = files.find((name) => name.startsWith('__common-'));
  if (!common) return;
  const lines = new Map(files.map((name) => [name, readFileSync(at(name), 'utf8').split('\n')]));
  const modules = new Map([...lines].flatMap(([name, text]) => modulesOf(name, text)));

  /** All that runs once these scripts are there. */
  const reach = (...names: string[]): Set<number> => {
    const found = new Set<number>();
    const next = [...modules].filter(([, { file }]) => names.includes(file)).map(([id]) => id);
    for (let id = next.pop(); id !== undefined; id = next.pop()) {
      const module = modules.get(id);
      if (!module || found.has(id)) continue;
      found.add(id);
      next.push(...module.needs, ...module.later);
    }
    return found;
  };
  const page = readFileSync(join(folder, 'index.html'), 'utf8');
  const atStart = files.filter((name) => name !== common && page.includes(name));
  const first = files.find((name) => name.startsWith(`${FIRST}-`))!;
  const started = reach(...atStart, first);

  /** Lines stay where they are, so that one source map fits both. */
  const write = (name: string, keeps: (id: number) => boolean): string => {
    const text = [...lines.get(common)!];
    for (const [id, { file, from, to }] of modules) {
      if (file === common && !keeps(id)) text.fill('', from, to);
    }
    const code = text.join('\n');
    const fresh = `${name}-${createHash('md5').update(code).digest('hex')}.js`;
    writeFileSync(at(fresh), code);
    if (existsSync(at(`${common}.map`))) copyFileSync(at(`${common}.map`), at(`${fresh}.map`));
    return fresh;
  };
  const start = write('__start', (id) => started.has(id));
  const areas = write('__areas', (id) => !started.has(id));
  const without = files.filter(
    (name) =>
      !atStart.includes(name) &&
      [...reach(name)].every((id) => started.has(id) || modules.get(id)!.file !== common),
  );
  for (const name of [common, `${common}.map`]) rmSync(at(name), { force: true });
  const last = `<script src="${SCRIPTS}/${first}" defer></script>`;
  const note = `<meta name="areas" content="${SCRIPTS}/${areas}" data-without="${without.join(' ')}">`;
  writeFileSync(
    join(folder, 'index.html'),
    page.replace(common, start).replace('</head>', `${note}</head>`).replace('</body>', `${last}</body>`),
  );
}
