type Load = (path: string) => Promise<void>;

const asked = new Set<string>();

/** Somebody waits for it: it goes before pictures and what comes in the background. */
function first(path: string): void {
  if (asked.has(path)) return;
  asked.add(path);
  const link = document.createElement('link');
  Object.assign(link, { rel: 'preload', as: 'script', href: path, fetchPriority: 'high' });
  document.head.append(link);
}

/** What only the areas share comes with the first script that needs it: `tools/scripts.ts` took it out of the start. */
export function partScripts(): void {
  const areas = document.querySelector<HTMLMetaElement>('meta[name="areas"]');
  const scripts = globalThis as { __loadBundleAsync?: Load };
  const load = scripts.__loadBundleAsync;
  if (!areas || !load) return;
  const without = areas.dataset.without?.split(' ') ?? [];
  scripts.__loadBundleAsync = async (path) => {
    const needs = without.some((name) => path.endsWith(name)) ? [path] : [areas.content, path];
    needs.forEach(first);
    await Promise.all(needs.map(load));
  };
}
