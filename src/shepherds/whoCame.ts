import type { Loader } from '#/core/Lazily';

/** Ticks who came, for a report: gets `WhoCameProps`. */
export const WHO_CAME: Loader = () => import('#/shepherds/people/WhoCame').then((module) => module.WhoCame);
