import { defineConfig } from 'vitest/config';

export default defineConfig({
  cacheDir: '../../node_modules/.vite/phone',
  test: {
    root: import.meta.dirname,
    globalSetup: '../../lib/testing/temporaryFolder.ts',
    include: ['**/*.test.ts'],
    // Long enough for a busy machine.
    testTimeout: 180_000,
    hookTimeout: 60_000,
  },
});
