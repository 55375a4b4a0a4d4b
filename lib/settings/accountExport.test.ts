import { beforeEach, expect, test, vi } from 'vitest';
import { saveAuthResult } from '@/lib/session/session';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { files } from '@/platform/files';
import { fakeShareSheet } from '@/platform/share.node';
import { exportAccount } from './accountExport';

const exports = async () => (await files.list(files.cache)).filter((name) => name.startsWith('scarrowden-'));

function answer(status: number, body: string) {
  vi.spyOn(files, 'download').mockImplementation(async (_from, to) => {
    await files.write(to, body);
    return { status, size: body.length, contentType: 'application/json' };
  });
}

beforeEach(async () => {
  vi.stubGlobal('fetch', async () => new Response('{}'));
  fakeShareSheet.files = [];
  fakeShareSheet.takesFiles = true;
  await saveAuthResult({ token: 'a'.repeat(64), userId: '7' });
});

test('the copy is handed over and doesn’t stay on the phone', async () => {
  answer(200, '{"account":{}}');
  await exportAccount();
  expect(fakeShareSheet.files).toMatchObject([{ type: 'application/json', content: '{"account":{}}' }]);
  expect(await exports()).toEqual([]);
});

test('a refusal isn’t handed over as the walker’s data', async () => {
  answer(500, 'down');
  await expect(exportAccount()).rejects.toThrow('Account export returned 500');
  expect(fakeShareSheet.files).toEqual([]);
  expect(await exports()).toEqual([]);
});

test('a copy that comes late doesn’t reach the next walker', async () => {
  vi.spyOn(files, 'download').mockImplementation(async (_from, to) => {
    await saveAuthResult({ token: 'b'.repeat(64), userId: '8' });
    await files.write(to, '{"account":{}}');
    return { status: 200, size: 14, contentType: 'application/json' };
  });
  await expect(exportAccount()).rejects.toThrow('cancelled');
  expect(fakeShareSheet.files).toEqual([]);
  expect(await exports()).toEqual([]);
});

test('a late refusal of an ended session doesn’t sign the next walker out', async () => {
  const next = 'b'.repeat(64);
  vi.spyOn(files, 'download').mockImplementation(async () => {
    await saveAuthResult({ token: next, userId: '8' });
    return { status: 401, size: 0, contentType: null };
  });
  await expect(exportAccount()).rejects.toThrow('cancelled');
  expect(await readSessionToken()).toBe(next);
});
