import { join } from 'node:path';
import type { Host } from '../host.ts';

/**
 * Folders of ready-made public files (thousands of Bible chapters) that are read from disk without a row each.
 * The setting `SEEDED_FOLDERS` is JSON from the beginning of a path in a bucket to a folder: `{"bibles/il": "/…"}`.
 */
export function seededFile(host: Host, bucket: string, name: string): string | null {
  const text = host.settings.SEEDED_FOLDERS;
  if (!text) return null;
  const path = `${bucket}/${name}`;
  const folders = Object.entries(JSON.parse(text) as Record<string, string>);
  const match = folders.find(([prefix]) => path.startsWith(`${prefix}/`));
  return match ? join(match[1], path.slice(match[0].length + 1)) : null;
}
