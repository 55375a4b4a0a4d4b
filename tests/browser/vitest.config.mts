import { defineConfig } from 'vitest/config';

export default defineConfig({
  cacheDir: '../../node_modules/.vite/browser',
  test: {
    root: import.meta.dirname,
    globalSetup: '../../lib/testing/temporaryFolder.ts',
    include: ['**/*.test.ts'],
    testTimeout: 90_000,
    hookTimeout: 90_000,
    // Each file has a browser and a service of its own; more at once would only wait for the same cores.
    maxWorkers: 3,
  },
});
