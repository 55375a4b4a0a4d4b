import type { Database, Queries } from './database.types';

interface Connection extends Queries {
  script(sql: string): Promise<void>;
  close(): Promise<void>;
}

/** Runs all calls on one connection in order, so that none of them ends up inside a running transaction. */
export function queued(connection: Connection): Database {
  let last: Promise<unknown> = Promise.resolve();
  const next = <Result>(work: () => Promise<Result>): Promise<Result> => {
    const run = last.then(work, work);
    last = run.catch(() => {});
    return run;
  };
  return {
    run: (sql, ...values) => next(() => connection.run(sql, ...values)),
    all: (sql, ...values) => next(() => connection.all(sql, ...values)),
    first: (sql, ...values) => next(() => connection.first(sql, ...values)),
    script: (sql) => next(() => connection.script(sql)),
    close: () => next(() => connection.close()),
    transaction: (work) =>
      next(async () => {
        await connection.script('BEGIN IMMEDIATE');
        try {
          const result = await work(connection);
          await connection.script('COMMIT');
          return result;
        } catch (error) {
          await connection.script('ROLLBACK').catch(() => {});
          throw error;
        }
      }),
  };
}
