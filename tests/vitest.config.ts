import { availableParallelism } from 'node:os';
import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: { alias: { '#': fileURLToPath(new URL('../src', import.meta.url)) } },
  test: {
    include: ['tests/**/*.test.ts'],
    setupFiles: ['tests/closePhones.ts'],
    // A machine that does other work too can keep a browser waiting once.
    retry: 1,
    testTimeout: 90_000,
    hookTimeout: 90_000,
    expect: { poll: { timeout: 15_000 } },
    // Each file drives a browser of its own, with several phones in it: two processors for each file.
    maxWorkers: Math.min(3, Math.max(1, Math.floor(availableParallelism() / 2))),
  },
});
