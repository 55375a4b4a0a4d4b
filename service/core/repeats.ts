import type { Context } from 'hono';
import { type Database, migrate, type Step } from './database';
import { type Env, Refusal } from './http';

const MAX_KEY_LENGTH = 200;

const repeatTables: Step[] = [
  `CREATE TABLE answered_requests (
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     key TEXT NOT NULL,
     path TEXT NOT NULL,
     record_id INTEGER NOT NULL,
     PRIMARY KEY (user_id, key, path)
   ) STRICT`,
];

export const prepareRepeats = (database: Database) => migrate(database, 'repeats', repeatTables);

interface Making {
  /** Adds the record and gives its id; when it throws, nothing was added. */
  add: () => number;
  /** Whether it is still there: what its walker has thrown away since an earlier try is added anew. */
  isThere?: (id: number) => boolean;
  /** Takes over what the walker may have changed since an earlier try, whose answer they never heard. */
  change?: (id: number) => void;
}

/**
 * Adds a record once, however often a phone on a weak line sends it: requests with the same "Idempotency-Key" are
 * tries of one and the same. Gives the record's id. Nothing may be waited for between reading the body and this.
 */
export function addOnce(database: Database, context: Context<Env>, { add, isThere, change }: Making): number {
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
