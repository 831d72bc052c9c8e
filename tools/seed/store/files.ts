import { existsSync } from 'node:fs';
import { readFile } from 'node:fs/promises';
import { extname } from 'node:path';
import { fileURLToPath } from 'node:url';
import type { Claims } from '../../../local/host.ts';
import type { RunningHost } from '../../../local/server.ts';
import { typeOf } from '../../../local/storage/names.ts';
import { upload } from '../../../local/storage/objects.ts';

const source = (file: string) => fileURLToPath(new URL(`../../../supabase/seed/${file}`, import.meta.url));
const types: Record<string, string> = { '.ogg': 'audio/ogg' };
const church: Claims = { role: 'service_role' };

/** All pictures have this size. */
export const PICTURE = { width: 1080, height: 720 };
export const SOUND_SECONDS: Record<string, number> = { hum: 9, tune: 35 };

export interface Files {
  /** Where a file of supabase/seed will lie in a bucket; `folder` begins with its owner's id. */
  keep(bucket: string, folder: string, file: string): string;
  store(host: RunningHost): Promise<void>;
}

export function collectFiles(): Files {
  const wanted = new Map<string, { bucket: string; path: string; file: string }>();
  return {
    keep(bucket, folder, file) {
      if (!existsSync(source(file))) throw new Error(`There is no file supabase/seed/${file}`);
      const path = `${folder}/${file.replace('/', '-')}`;
      wanted.set(`${bucket}/${path}`, { bucket, path, file });
      return path;
    },
    async store(host) {
      const uploads = [...wanted.values()].map(async ({ bucket, path, file }) => {
        const type = types[extname(file)] ?? typeOf(file);
        const request = new Request(host.url, {
          method: 'POST',
          body: await readFile(source(file)),
          headers: { 'content-type': type },
        });
        // Whatever an interrupted seeding has left is replaced.
        await upload(host, church, bucket, path, request, true);
      });
      await Promise.all(uploads);
    },
  };
}
