/** Written by tools/data.ts: the assets of a shipped version's 66 books, by version code. */
declare module '#/bible/data' {
  export const shipped: Record<string, (() => number[]) | undefined>;
}
