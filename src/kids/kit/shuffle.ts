/** A number from 0 up to, but not with, 1. */
export type Chance = () => number;

/** A new list in a random order, each as likely as any other. */
export function shuffle<Item>(items: readonly Item[], chance: Chance = Math.random): Item[] {
  const mixed = [...items];
  for (let i = mixed.length - 1; i > 0; i--) {
    const j = Math.floor(chance() * (i + 1));
    [mixed[i], mixed[j]] = [mixed[j]!, mixed[i]!];
  }
  return mixed;
}
