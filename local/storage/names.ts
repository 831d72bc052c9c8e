import { extname } from 'node:path';

const allowed = /^[\w/!.*'() &$@=;:+,?-]+$/;

/** The name of a stored object as the hosted project accepts it, or null. No part may climb out of its folder. */
export function objectName(text: string): string | null {
  const parts = text.split('/');
  const sound = parts.every((part) => part !== '' && part !== '.' && part !== '..');
  return sound && text.length <= 1024 && allowed.test(text) ? text : null;
}

const types: Record<string, string> = {
  '.json': 'application/json',
  '.txt': 'text/plain; charset=utf-8',
  '.pdf': 'application/pdf',
  '.jpg': 'image/jpeg',
  '.png': 'image/png',
  '.webp': 'image/webp',
  '.gif': 'image/gif',
  '.mp3': 'audio/mpeg',
  '.m4a': 'audio/mp4',
  '.wav': 'audio/wav',
  '.mp4': 'video/mp4',
  '.apk': 'application/vnd.android.package-archive',
};

export const typeOf = (name: string) => types[extname(name).toLowerCase()] ?? 'application/octet-stream';

const essence = (type: string) => type.split(';')[0]!.trim().toLowerCase();

/** One type with its parameters. Of a list of several a browser takes the last: a "video" could be a page. */
const single = /^[\w.+-]+\/[\w.+-]+(\s*;\s*[\w-]+=("[^",]*"|[\w.+-]+))*$/;

/** The type under which a browser gets a file: a page from a member must never run on the address of the backend. */
export function safeType(type: string): string {
  if (!single.test(type)) return 'application/octet-stream';
  return /html|[/+]xml$/.test(essence(type)) ? 'text/plain' : type;
}

/** Whether a bucket's list of types (`image/jpeg`, `video/*`) lets a type in; no list lets in all. */
export function allowsType(list: string[] | null, type: string): boolean {
  if (!single.test(type)) return false;
  if (!list?.length) return true;
  const asked = essence(type);
  return list.some((one) =>
    one.endsWith('/*') ? asked.startsWith(one.slice(0, -1)) : one === '*' || essence(one) === asked,
  );
}
