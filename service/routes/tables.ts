import type { Migration } from '../core/database';

export const routeTables: Migration[] = [
  // Anybody with the link can open the route, even without an account.
  `CREATE TABLE route_links (
     token TEXT PRIMARY KEY,
     activity_id INTEGER NOT NULL REFERENCES activities ON DELETE CASCADE,
     expires_at TEXT NOT NULL
   ) STRICT`,
];
