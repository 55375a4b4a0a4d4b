import { queued } from './database.queue';
import type { OpenDatabase } from './database.types';

export const openDatabase = (async (name) => {
  // Loaded on first use: in a browser, the library is large, and the first screen works without it.
  const { openDatabaseAsync } = await import('expo-sqlite');
  const database = await openDatabaseAsync(name);
  return queued({
    run: async (sql, ...values) => void (await database.runAsync(sql, values)),
    all: (sql, ...values) => database.getAllAsync(sql, values),
    first: (sql, ...values) => database.getFirstAsync(sql, values),
    script: (sql) => database.execAsync(sql),
    close: () => database.closeAsync(),
  });
}) satisfies OpenDatabase;
