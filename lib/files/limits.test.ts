import { expect, test } from 'vitest';
import { files } from '@/platform/files';
import {
  activityMediaIsTooLarge,
  activityUploadIsTooLarge,
  formatActivityUploadSummary,
  isSupportedActivityUploadName,
  MAX_ACTIVITY_UPLOAD_BYTES,
} from './limits';

test.each([
  [' Walk.home.GPX ', true],
  ['gpx', false],
  ['.gpx', false],
  ['walk.', false],
  ['walk.gpx.txt', false],
  [undefined, false],
])('the file name %j is accepted: %s', (name, accepted) => {
  expect(isSupportedActivityUploadName(name)).toBe(accepted);
});

test('a file is too large only above the limit, and is measured when no size is declared', async () => {
  const file = `${files.cache}walk.gpx`;
  await files.write(file, 'x'.repeat(100));
  expect(await activityUploadIsTooLarge(file, MAX_ACTIVITY_UPLOAD_BYTES)).toBe(false);
  expect(await activityUploadIsTooLarge(file, MAX_ACTIVITY_UPLOAD_BYTES + 1)).toBe(true);
  expect(await activityUploadIsTooLarge(file, 0, 99)).toBe(true);
  expect(await activityUploadIsTooLarge(file, -1, 100)).toBe(false);
  expect(await activityMediaIsTooLarge(`${files.cache}gone.jpg`)).toBe(false);
});

test('the summary of an upload lists the first failures', () => {
  const failures = Array.from({ length: 10 }, (_, i) => ({
    name: `${i}.gpx`,
    ok: false,
    error: i ? 'Bad.' : '',
  }));
  expect(formatActivityUploadSummary([{ name: 'a.gpx', ok: true }])).toBe('1 of 1 file imported.');
  expect(formatActivityUploadSummary([])).toBe('0 of 0 files imported.');
  expect(formatActivityUploadSummary([{ name: 'a.gpx', ok: true }, ...failures]).split('\n')).toEqual([
    '1 of 11 files imported.',
    '',
    'Not imported:',
    '0.gpx — Import failed.',
    ...failures.slice(1, 8).map(({ name }) => `${name} — Bad.`),
    'And 2 more.',
  ]);
});
