import { fileURLToPath } from 'node:url';

const bucket = (path: string) => fileURLToPath(new URL(`../.local/buckets/${path}`, import.meta.url));

/** Settings of the local backend: the environment's, and the public files that `tools/data.ts` laid out. */
export const hostSettings = (): Record<string, string | undefined> => ({
  SEEDED_FOLDERS: JSON.stringify({
    'bibles/il': bucket('bibles/il'),
    'bibles/xref2': bucket('bibles/xref2'),
  }),
  ...process.env,
});
