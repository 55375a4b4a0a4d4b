import { mkdtempSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { decode } from 'jpeg-js';
import { expect, test, vi } from 'vitest';
import { createTestService } from '../testing';
import { paintInAdvance, portraitOf } from '.';

test('a name is one landscape, always the same, in the size that was asked for', async () => {
  const picture = async (name: string, size = 'w=96&h=64') => {
    // A new service each time, which has no stored pictures.
    const reply = await createTestService().app.request(`/practice/pictures/${name}.jpg?${size}`);
    return reply.ok ? decode(await reply.arrayBuffer()) : reply.status;
  };
  const dawn = await picture('helvellyn.dawn.clear');
  expect(dawn).toMatchObject({ width: 96, height: 64 });
  expect(await picture('helvellyn.dawn.clear')).toEqual(dawn);
  expect(await picture('helvellyn.noon.clear')).not.toEqual(dawn);
  expect(await picture('helvellyn', 'w=9000&h=64')).toBe(400);
});

test('two services on one database can paint the same picture at once', async () => {
  const database = join(mkdtempSync(join(tmpdir(), 'scarrowden-pictures-')), 'service.db');
  const pictures = [createTestService({ database }), createTestService({ database })].map(async ({ app }) => {
    const reply = await app.request('/practice/pictures/skiddaw.dusk.jpg?w=64&h=64');
    return Buffer.from(await reply.arrayBuffer());
  });
  const [one, other] = await Promise.all(pictures);
  expect(decode(one!).width).toBe(64);
  expect(one).toEqual(other);
});

test('a picture that fails ahead of time is reported, and the others are painted', async () => {
  const { database } = createTestService().app;
  database.run('DELETE FROM photos');
  const names = ['skiddaw.dawn', 'skiddaw.noon', 'skiddaw.dusk'];
  const users = database.all<{ id: number }>('SELECT id FROM users');
  for (const [at, { id }] of users.entries()) {
    database.update('users', id, { image: names[at] ? portraitOf(names[at]) : null });
  }
  database.script(`CREATE TRIGGER disk_full BEFORE INSERT ON paintings WHEN NEW.name = 'skiddaw.dawn'
    BEGIN SELECT RAISE(ABORT, 'disk full'); END`);
  const report = vi.spyOn(console, 'error').mockReturnValue();
  await paintInAdvance(database);
  expect(report).toHaveBeenCalledOnce();
  expect(database.all('SELECT name FROM paintings ORDER BY name')).toEqual([
    { name: 'skiddaw.dusk' },
    { name: 'skiddaw.noon' },
  ]);
});
