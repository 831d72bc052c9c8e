export const streamFetch: typeof fetch | null = (input, init) => fetch(input, init);
