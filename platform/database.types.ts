export type SqlValue = string | number | null;

export interface Queries {
  run(sql: string, ...values: SqlValue[]): Promise<void>;
  all<Row>(sql: string, ...values: SqlValue[]): Promise<Row[]>;
  first<Row>(sql: string, ...values: SqlValue[]): Promise<Row | null>;
}

/** One connection. Calls run one after another, in the order in which they were made. */
export interface Database extends Queries {
  /** Several statements without values. */
  script(sql: string): Promise<void>;
  /** All of it or, when the work rejects, nothing. Inside, use only the queries handed in. */
  transaction<Result>(work: (queries: Queries) => Promise<Result>): Promise<Result>;
  close(): Promise<void>;
}

export type OpenDatabase = (name: string) => Promise<Database>;
