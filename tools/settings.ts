import { fileURLToPath } from 'node:url';

const at = (path: string) => fileURLToPath(new URL(`../${path}`, import.meta.url));

/** Settings of the local backend: the environment's, and what stands in for services that it doesn't name. */
export const hostSettings = (): Record<string, string | undefined> => ({
  // The public files that the repository holds, and those that `tools/data.ts` laid out.
  SEEDED_FOLDERS: JSON.stringify({
    'bibles/notebg': at('supabase/storage/bibles/notebg'),
    'bibles/veyla': at('supabase/storage/bibles/veyla'),
    bibles: at('.local/buckets/bibles'),
  }),
  // Whatever is recorded to find a verse, this is what was said.
  ...(!process.env.TRANSCRIBE_URL && {
    SPOKEN_WORDS: 'all things work together for good to them that love God',
  }),
  ...process.env,
});
