export type Range = { start: number; end: number };

/**
 * The part of a file that a `Range` header asks for, both ends included.
 * Null sends the whole file, also for forms that a server may ignore (several parts, other units).
 */
export function readRange(header: string | null, size: number): Range | 'outside' | null {
  const found = /^bytes=(\d*)-(\d*)$/.exec(header?.trim() ?? '');
  if (!found || (!found[1] && !found[2])) return null;
  const [, from, to] = found;
  if (!from) {
    const length = Math.min(Number(to), size);
    return length === 0 ? 'outside' : { start: size - length, end: size - 1 };
  }
  const start = Number(from);
  const end = to ? Math.min(Number(to), size - 1) : size - 1;
  if (to && Number(to) < start) return null;
  return start >= size ? 'outside' : { start, end };
}
