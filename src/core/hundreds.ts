/** At most so many ids are named at once: a request carries them in its address, a live filter takes no more. */
export const HUNDRED = 100;

/** A list of ids in parts that can be named at once. */
export function hundreds(ids: readonly string[]): string[][] {
  const parts: string[][] = [];
  for (let at = 0; at < ids.length; at += HUNDRED) parts.push(ids.slice(at, at + HUNDRED));
  return parts;
}
