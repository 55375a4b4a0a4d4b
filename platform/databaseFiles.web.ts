import type { DatabaseFiles } from './databaseFiles.types';

export const databaseFiles = {
  // A browser can't rename databases, so this deletes the damaged one.
  async setAside(name) {
    const { deleteDatabaseAsync } = await import('expo-sqlite');
    await deleteDatabaseAsync(name);
  },
  async removeSetAside() {},
} satisfies DatabaseFiles;
