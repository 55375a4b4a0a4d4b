import { defineConfig } from 'vitest/config';

export default defineConfig({
  cacheDir: '../../node_modules/.vite/phone',
  test: {
    root: import.meta.dirname,
    globalSetup: '../../lib/testing/temporaryFolder.ts',
    include: ['**/*.test.ts'],
    testTimeout: 60_000,
    hookTimeout: 60_000,
  },
});
