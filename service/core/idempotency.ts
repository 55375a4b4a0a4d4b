import type { Context } from 'hono';
import { type Database, type Migration, migrate } from './database';
import { type Env, Refusal } from './http';

const MAX_KEY_LENGTH = 200;

const repeatTables: Migration[] = [
  `CREATE TABLE answered_requests (
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     key TEXT NOT NULL,
     path TEXT NOT NULL,
     record_id INTEGER NOT NULL,
     PRIMARY KEY (user_id, key, path)
   ) STRICT`,
];

export const prepareIdempotency = (database: Database) => migrate(database, 'repeats', repeatTables);

export interface IdempotentInsert {
  /** Inserts the record and returns its id. When it throws, nothing is inserted. */
  add: () => number;
  /** Whether the record still exists. When the user has deleted it since the first try, it is added again. */
  isThere?: (id: number) => boolean;
  /** Updates the record from an earlier try: without an answer, the user may have changed something since. */
  change?: (id: number) => void;
}

/**
 * Adds a record only once, even if the app sends the request several times on a bad connection. Requests with
 * the same "Idempotency-Key" count as one. Returns the record's id. Don't await anything between reading the
 * body and calling this.
 */
export function addOnce(
  database: Database,
  context: Context<Env>,
  { add, isThere, change }: IdempotentInsert,
): number {
  const key = context.req.header('Idempotency-Key');
  if (!key) return database.transaction(add);
  if (key.length > MAX_KEY_LENGTH) throw new Refusal(400, 'The request could not be read.');
  const request = { user_id: context.get('user').id, key, path: context.req.path };
  return database.transaction(() => {
    const earlier = database.first<{ record_id: number }>(
      'SELECT record_id FROM answered_requests WHERE user_id = ? AND key = ? AND path = ?',
      ...Object.values(request),
    );
    if (earlier && isThere?.(earlier.record_id) !== false) {
      change?.(earlier.record_id);
      return earlier.record_id;
    }
    const id = add();
    database.run(
      'INSERT OR REPLACE INTO answered_requests (user_id, key, path, record_id) VALUES (?, ?, ?, ?)',
      ...Object.values(request),
      id,
    );
    return id;
  });
}
