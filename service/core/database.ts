import { mkdirSync } from 'node:fs';
import { dirname } from 'node:path';
import Sqlite from 'libsql';

export type Value = string | number | null | Uint8Array;

/** Values by column name. The column names go straight into SQL, so they must never come from a request. */
export type Columns = Record<string, Value | boolean>;

export interface Database {
  run(sql: string, ...values: Value[]): { changes: number; lastInsertRowid: number };
  /** Inserts a row and returns its id. */
  insert(table: string, row: Columns): number;
  update(table: string, id: number, changes: Columns): void;
  /** Blobs are returned as ArrayBuffer. */
  all<Row>(sql: string, ...values: Value[]): Row[];
  first<Row>(sql: string, ...values: Value[]): Row | undefined;
  /** Runs several statements that have no parameters. */
  script(sql: string): void;
  /**
   * Runs the work in a transaction, which is rolled back when the work throws. The work must be synchronous.
   * Inside another transaction it becomes part of that one.
   */
  transaction<Result>(work: () => Result): Result;
  close(): void;
}

/** One migration of an area's tables: SQL, or a function where SQL isn't enough. */
export type Migration = string | ((database: Database) => void);

export function openDatabase(path: string): Database {
  if (path !== ':memory:') mkdirSync(dirname(path), { recursive: true });
  const connection = new Sqlite(path);
  connection.exec('PRAGMA foreign_keys = ON');
  // Two services can use the same database at once, each on its own port.
  connection.exec('PRAGMA busy_timeout = 5000');
  if (path !== ':memory:') connection.exec('PRAGMA journal_mode = WAL');

  const statements = new Map<string, Sqlite.Statement>();
  /** There are few different statements, and preparing one takes SQLite longer than running it. */
  function statementOf(sql: string) {
    const statement = statements.get(sql) ?? connection.prepare(sql);
    statements.set(sql, statement);
    return statement;
  }

  // Work that ends after the database was closed must fail. `inTransaction` would end the whole process instead.
  const transaction = <Result>(work: () => Result): Result =>
    connection.open && connection.inTransaction ? work() : connection.transaction(work).immediate();
  const all = <Row>(sql: string, ...values: Value[]) => statementOf(sql).all(values) as Row[];
  const run = (sql: string, ...values: Value[]) => {
    // The transaction matters. Without it, a statement that fails because the database is locked keeps an old
    // snapshot, and later reads are out of date.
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

/** SQLite has no booleans, so they are stored as 0 and 1. */
const valuesOf = (columns: Columns) =>
  Object.values(columns).map((value) => (typeof value === 'boolean' ? Number(value) : value));

/** Runs the migrations that this database hasn't had yet. Never change a committed one: add a new one. */
export function migrate(database: Database, area: string, steps: Migration[]) {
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

/**
 * Adds an index for each foreign key that no index begins with. Without one, deleting a row scans every table
 * that refers to it.
 */
export function indexReferences(database: Database) {
  const references = database.all<{ name: string; column: string }>(
    `SELECT tables.name, reference."from" AS column
     FROM sqlite_schema AS tables, pragma_foreign_key_list(tables.name) AS reference
     WHERE type = 'table' AND NOT EXISTS (
       SELECT 1 FROM pragma_index_list(tables.name) AS indexes, pragma_index_info(indexes.name) AS part
       WHERE part.seqno = 0 AND part.name = reference."from"
     )`,
  );
  for (const { name, column } of references) {
    database.script(`CREATE INDEX IF NOT EXISTS ${name}_by_${column} ON ${name} (${column})`);
  }
}
