import { defineConfig } from 'vitest/config';

export default defineConfig({
  cacheDir: '../../node_modules/.vite/browser',
  test: {
    root: import.meta.dirname,
    globalSetup: '../../lib/testing/temporaryFolder.ts',
    include: ['**/*.test.ts'],
    testTimeout: 90_000,
    hookTimeout: 90_000,
    // Each file starts a browser and a service. More at once would only compete for the same CPU cores.
    maxWorkers: 3,
  },
});
