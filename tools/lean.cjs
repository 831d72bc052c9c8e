/**
 * Packages of which the app uses little, each as one file with only that. The bundler would take them whole, and
 * members wait for every script before the first picture.
 */
const { readdirSync, readFileSync } = require('node:fs');
const { join } = require('node:path');
const { buildSync } = require('esbuild');

const ROOT = join(__dirname, '..');

/** The names that the sources take from a package: `import { name }`, or `import * as all` and `all.name`. */
function namesFrom(from, sources) {
  const has = require(from);
  const imports = new RegExp(`^import (?:\\{([^}]*)\\}|\\* as (\\w+)) from '${from}';`, 'm');
  const names = sources.flatMap((text) => {
    const [, list = '', all] = imports.exec(text) ?? [];
    const used = all ? [...text.matchAll(new RegExp(`\\b${all}\\.(\\w+)`, 'g'))].map(([, name]) => name) : [];
    return [...used, ...(list.match(/\w+/g) ?? [])];
  });
  // The others are types.
  return [...new Set(names)].filter((name) => name in has).sort();
}

/** Where each package's file lies, made anew. */
exports.leanPackages = (packages) => {
  const folder = join(ROOT, 'src');
  const sources = readdirSync(folder, { recursive: true })
    .filter((name) => /\.tsx?$/.test(name) && !/\.test\./.test(name))
    .map((name) => readFileSync(join(folder, name), 'utf8'));
  return Object.fromEntries(
    packages.map((name) => {
      const outfile = join(ROOT, '.local/lean', `${name.replace('/', '-')}.js`);
      buildSync({
        stdin: { contents: `export { ${namesFrom(name, sources)} } from '${name}';`, resolveDir: ROOT },
        bundle: true,
        format: 'esm',
        target: 'es2020',
        external: ['react', 'react/jsx-runtime'],
        legalComments: 'none',
        outfile,
      });
      return [name, outfile];
    }),
  );
};
