import { fileURLToPath } from 'node:url';
import Sqlite from 'libsql';
import { queued } from './database.queue';
import type { OpenDatabase } from './database.types';
import { files } from './files.node';

export const openDatabase = (async (name) => {
  const database = new Sqlite(fileURLToPath(files.documents + name));
  return queued({
    run: async (sql, ...values) => void database.prepare(sql).run(values),
    all: async <Row>(sql: string, ...values: unknown[]) => database.prepare(sql).all(values) as Row[],
    first: async <Row>(sql: string, ...values: unknown[]) =>
      (database.prepare(sql).get(values) ?? null) as Row | null,
    script: async (sql) => void database.exec(sql),
    close: async () => void database.close(),
  });
}) satisfies OpenDatabase;
