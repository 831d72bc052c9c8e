import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import type { Failed } from './scripts.ts';

const CONSTANT = /const val (\w+) = "(\w+)"/g;
const ENTRY = /\b(Name|Class|(?:Static)?(?:Async)?Function)(?:<(\w+)[^(]*>)?\s*[({](?:"?(\w+)"?)?/g;

/** What all native objects have. On this phone nothing ever happens that they could tell of. */
export class NativeObject {
  addListener() {
    return { remove() {} };
  }
  removeListener() {}
  removeAllListeners() {}
  release() {}
}

/** The Kotlin files of the installed packages that define a module. */
function definitions(): string[] {
  return readdirSync('node_modules')
    .map((name) => join('node_modules', name, 'android/src/main/java'))
    .filter((folder) => folder.includes('expo') && existsSync(folder))
    .flatMap((folder) =>
      readdirSync(folder, { recursive: true, encoding: 'utf8' })
        .filter((name) => name.endsWith('.kt'))
        .map((name) => readFileSync(join(folder, name), 'utf8')),
    )
    .filter((text) => text.includes('= ModuleDefinition {'));
}

const permission = { granted: true, status: 'granted', canAskAgain: true };
const answer = (name: string) => (name.includes('Permission') ? permission : null);

/**
 * Every Expo module with the functions that its installed package has, so that a call of any other one fails as on a
 * phone. They answer null, but for what `own` gives for a module.
 */
export function expoModules(own: Record<string, object>, failed: Failed): Record<string, object> {
  const modules: Record<string, object> = {};
  for (const text of definitions()) {
    const constants = new Map([...text.matchAll(CONSTANT)].map(([, name, value]) => [name, value]));
    let module = '';
    const functions: Record<string, () => unknown> = {};
    const classes: Record<string, typeof NativeObject> = {};
    for (const [, kind, type, word = type] of text.matchAll(ENTRY)) {
      const name = constants.get(word) ?? word!;
      if (kind === 'Name') module = name;
      else if (kind === 'Class') classes[name] = class extends NativeObject {};
      else functions[name] = kind!.includes('Async') ? async () => answer(name) : () => answer(name);
    }
    for (const made of Object.values(classes)) Object.assign(made.prototype, functions);
    const known = Object.assign(new NativeObject(), functions, classes, own[module]);
    modules[module] = new Proxy(known, {
      get(_, name) {
        // Packages look before they call, and what they throw then may be caught.
        if (!(name in known) && /Async$/.test(String(name)))
          failed(new Error(`${module} has no ${String(name)} on phones`));
        return Reflect.get(known, name);
      },
    });
  }
  return modules;
}
