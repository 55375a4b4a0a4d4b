export type SqlValue = string | number | null;

export interface Queries {
  run(sql: string, ...values: SqlValue[]): Promise<void>;
  all<Row>(sql: string, ...values: SqlValue[]): Promise<Row[]>;
  first<Row>(sql: string, ...values: SqlValue[]): Promise<Row | null>;
}

/** One connection. Calls run one after another, in the order in which they were made. */
export interface Database extends Queries {
  /** Runs several SQL statements, without parameters. */
  script(sql: string): Promise<void>;
  /**
   * Rolls back if the work rejects. The work must use only its `queries`, because all other calls wait for
   * the end of the transaction.
   */
  transaction<Result>(work: (queries: Queries) => Promise<Result>): Promise<Result>;
  close(): Promise<void>;
}

export type OpenDatabase = (name: string) => Promise<Database>;
