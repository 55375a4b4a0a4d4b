import type { Migration } from '../core/database';

export const accountTables: Migration[] = [
  `CREATE TABLE users (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     name TEXT NOT NULL,
     email TEXT NOT NULL UNIQUE,
     email_verified INTEGER NOT NULL DEFAULT 0,
     password TEXT,
     image TEXT,
     location TEXT,
     bio TEXT NOT NULL DEFAULT '',
     role TEXT NOT NULL DEFAULT 'user' CHECK (role IN ('admin', 'user')),
     settings TEXT NOT NULL DEFAULT '{}',
     -- Milliseconds since the epoch at which the owner asked for the account to be deleted.
     closed_at INTEGER,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE TABLE sessions (
     token_digest TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     created_at TEXT NOT NULL DEFAULT (strftime('%Y-%m-%dT%H:%M:%fZ'))
   ) STRICT;
   CREATE TABLE mail_links (
     token_digest TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     purpose TEXT NOT NULL CHECK (purpose IN ('verify', 'reset')),
     expires_at INTEGER NOT NULL
   ) STRICT;
   CREATE TABLE identities (
     provider TEXT NOT NULL,
     subject TEXT NOT NULL,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     PRIMARY KEY (provider, subject)
   ) STRICT;
   CREATE TABLE google_codes (
     code_digest TEXT PRIMARY KEY,
     challenge TEXT NOT NULL,
     expires_at INTEGER NOT NULL
   ) STRICT;
   CREATE TABLE push_tokens (
     token TEXT PRIMARY KEY,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     device TEXT NOT NULL
   ) STRICT;
   CREATE TABLE privacy_zones (
     id INTEGER PRIMARY KEY AUTOINCREMENT,
     user_id INTEGER NOT NULL REFERENCES users ON DELETE CASCADE,
     label TEXT NOT NULL,
     lat REAL NOT NULL,
     lng REAL NOT NULL,
     radius_m REAL NOT NULL
   ) STRICT`,
];
