import type { DatabaseFiles } from './databaseFiles.types';

export const databaseFiles = {
  // The browser keeps databases where nothing can be renamed.
  async setAside(name) {
    const { deleteDatabaseAsync } = await import('expo-sqlite');
    await deleteDatabaseAsync(name);
  },
  async removeSetAside() {},
} satisfies DatabaseFiles;
