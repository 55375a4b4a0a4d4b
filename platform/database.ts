import { queued } from './database.queue';
import type { OpenDatabase } from './database.types';

export const openDatabase = (async (name) => {
  // A large part of the browser half, which the first screen can do without.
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
