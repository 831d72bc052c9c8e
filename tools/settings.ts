import { fileURLToPath } from 'node:url';

const at = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url));

/** Settings of the local backend: the environment's, and what stands in for services that it doesn't name. */
export const hostSettings = (): Record<string, string | undefined> => ({
  // The public files that the repository holds, and those that `tools/data.ts` laid out.
  SEEDED_FOLDERS: JSON.stringify({
    'bibles/notebg': at('supabase/storage/bibles/notebg'),
    'bibles/veyla': at('supabase/storage/bibles/veyla'),
    'app-updates/book-audio': at('supabase/storage/app-updates/book-audio'),
    bibles: at('.local/buckets/bibles'),
  }),
  ...process.env,
});
