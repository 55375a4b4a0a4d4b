import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Sqlite from 'libsql';

export type Value = string | number | null | Uint8Array;

/** Values by the names of their columns. The names stand in our own code, never in what a caller sent. */
export type Columns = Record<string, Value | boolean>;

export interface Database {
  run(sql: string, ...values: Value[]): { changes: number; lastInsertRowid: number };
  /** Adds a row and gives its id. */
  insert(table: string, row: Columns): number;
  update(table: string, id: number, changes: Columns): void;
  /** Blobs come back as ArrayBuffer. */
  all<Row>(sql: string, ...values: Value[]): Row[];
  first<Row>(sql: string, ...values: Value[]): Row | undefined;
  /** Several statements without values. */
  script(sql: string): void;
  /**
   * All of the work or, when it throws, nothing of it. The work must not wait for anything. Inside another
   * transaction it is part of that one.
   */
  transaction<Result>(work: () => Result): Result;
  close(): void;
}

/** One step of an area's tables: SQL, or a function for rows that need code. */
export type Step = string | ((database: Database) => void);

export function openDatabase(path: string): Database {
  if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true });
  const connection = new Sqlite(path);
  connection.exec('PRAGMA foreign_keys = ON');
  // Two services may run from one folder, on ports of their own.
  connection.exec('PRAGMA busy_timeout = 5000');
  if (path !== ':memory:') connection.exec('PRAGMA journal_mode = WAL');

  const statements = new Map<string, Sqlite.Statement>();
  /** There are few, asked again and again, and SQLite needs longer to read one than to answer it. */
  function statementOf(sql: string) {
    const statement = statements.get(sql) ?? connection.prepare(sql);
    statements.set(sql, statement);
    return statement;
  }

  const transaction = <Result>(work: () => Result): Result =>
    connection.inTransaction ? work() : connection.transaction(work).immediate();
  const all = <Row>(sql: string, ...values: Value[]) => statementOf(sql).all(values) as Row[];
  const run = (sql: string, ...values: Value[]) => {
    // A statement that has waited in vain for another service would go on holding the data as they were then.
    const { changes, lastInsertRowid } = transaction(() => statementOf(sql).run(values));
    return { changes, lastInsertRowid: Number(lastInsertRowid) };
  };
  return {
    run,
    insert: (table, row) => {
      const names = Object.keys(row);
      const marks = names.map(() => '?').join(', ');
      return run(`INSERT INTO ${table} (${names.join(', ')}) VALUES (${marks})`, ...valuesOf(row))
        .lastInsertRowid;
    },
    update: (table, id, changes) => {
      const names = Object.keys(changes);
      if (names.length === 0) return;
      const settings = names.map((name) => `${name} = ?`).join(', ');
      run(`UPDATE ${table} SET ${settings} WHERE id = ?`, ...valuesOf(changes), id);
    },
    all,
    first: <Row>(sql: string, ...values: Value[]) => all<Row>(sql, ...values)[0],
    script: (sql) => connection.exec(sql),
    transaction,
    close: () => connection.close(),
  };
}

/** SQLite has no booleans. */
const valuesOf = (columns: Columns) =>
  Object.values(columns).map((value) => (typeof value === 'boolean' ? Number(value) : value));

/**
 * Brings the tables of one area up to date: runs the steps that this database hasn't had. A step that has been
 * committed never changes; what comes later is a further step.
 */
export function migrate(database: Database, area: string, steps: Step[]) {
  database.transaction(() => {
    database.run(
      'CREATE TABLE IF NOT EXISTS migrations (area TEXT PRIMARY KEY, done INTEGER NOT NULL) STRICT',
    );
    const done =
      database.first<{ done: number }>('SELECT done FROM migrations WHERE area = ?', area)?.done ?? 0;
    for (const step of steps.slice(done)) {
      if (typeof step === 'string') database.script(step);
      else step(database);
    }
    database.run('INSERT OR REPLACE INTO migrations (area, done) VALUES (?, ?)', area, steps.length);
  });
}

/** Without an index, each deleted row has every row looked through that might refer to it. */
export function indexReferences(database: Database) {
  const references = database.all<{ name: string; column: string }>(
    `SELECT name, "from" AS column FROM sqlite_schema, pragma_foreign_key_list(name) WHERE type = 'table'`,
  );
  for (const { name, column } of references) {
    database.script(`CREATE INDEX IF NOT EXISTS ${name}_by_${column} ON ${name} (${column})`);
  }
}
