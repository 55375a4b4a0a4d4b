import { fileURLToPath } from 'node:url';
import { defineConfig } from 'vitest/config';

export default defineConfig({
  resolve: {
    // Unit tests run on Node: real files, a real SQLite and an in-memory secure store stand in for the phone.
    extensions: ['.node.tsx', '.node.ts', '.web.tsx', '.web.ts', '.tsx', '.ts', '.mjs', '.js', '.json'],
    alias: [
      { find: /^react-native$/, replacement: 'react-native-web' },
      { find: /^@\//, replacement: fileURLToPath(new URL('./', import.meta.url)) },
    ],
  },
  define: { __DEV__: 'false', 'process.env.EXPO_OS': '"web"' },
  test: {
    globalSetup: 'lib/testing/temporaryFolder.ts',
    include: ['**/*.test.ts', '**/*.test.tsx'],
    exclude: ['node_modules', 'dist', 'android', 'tests/browser/**', 'tests/phone/**'],
    // Long enough for a busy machine.
    testTimeout: 60_000,
    unstubGlobals: true,
  },
});
