import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { expect, test } from 'vitest';
import { openDatabase } from './database';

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
