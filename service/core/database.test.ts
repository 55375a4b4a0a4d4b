import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { indexReferences, openDatabase } from './database';

test('a service that found the database locked goes on with what the other one has written', () => {
  const path = join(mkdtempSync(join(tmpdir(), 'database-')), 'practice.db');
  const [one, other] = [openDatabase(path), openDatabase(path)];
  one.script('CREATE TABLE hills (name TEXT)');
  other.script('PRAGMA busy_timeout = 0');
  const hills = () => other.all('SELECT name FROM hills');
  one.transaction(() => {
    expect(() => other.run("INSERT INTO hills VALUES ('Skiddaw')")).toThrow('locked');
    expect(hills()).toEqual([]);
    one.run("INSERT INTO hills VALUES ('Catbells')");
  });
  expect(hills()).toEqual([{ name: 'Catbells' }]);
  other.run("INSERT INTO hills VALUES ('High Spy')");
  expect(hills()).toHaveLength(2);
  one.close();
  other.close();
});

test('work that ends after the database was closed fails, and the process goes on', () => {
  const database = openDatabase(':memory:');
  database.script('CREATE TABLE hills (name TEXT)');
  database.close();
  expect(() => database.run("INSERT INTO hills VALUES ('Skiddaw')")).toThrow('not open');
});

test('each foreign key has one index', () => {
  const database = openDatabase(':memory:');
  database.script(`
    CREATE TABLE users (id INTEGER PRIMARY KEY);
    CREATE TABLE walks (id INTEGER PRIMARY KEY, user_id INTEGER REFERENCES users, name TEXT);
    CREATE TABLE likes (walk_id INTEGER REFERENCES walks, user_id INTEGER REFERENCES users,
      PRIMARY KEY (walk_id, user_id))`);
  const created = () =>
    database.all("SELECT name FROM sqlite_schema WHERE type = 'index' AND sql IS NOT NULL");
  indexReferences(database);
  expect(created()).toEqual([{ name: 'walks_by_user_id' }, { name: 'likes_by_user_id' }]);
});
