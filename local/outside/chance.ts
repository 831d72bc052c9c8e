/** A number from 0 to 1 that is always the same for the same numbers: places stay where they are. */
export function chance(...numbers: number[]): number {
  let hash = 0x9e3779b9;
  for (const number of numbers) {
    hash = Math.imul(hash ^ (number | 0), 0x85ebca6b);
    hash = Math.imul(hash ^ (hash >>> 13), 0xc2b2ae35);
    hash ^= hash >>> 16;
  }
  return (hash >>> 0) / 2 ** 32;
}

export const pick = <Item>(list: readonly Item[], share: number): Item =>
  list[Math.floor(share * list.length)]!;
