import { expect, test } from 'vitest';
import { files } from '@/platform/files';
import { deleteTemporaryCacheFiles, isTemporaryCacheFile } from './temporaryFiles';

test.each([
  ['picker/walk%20home.gpx', true],
  ['', false],
  ['/', false],
  ['../documents/walk.gpx', false],
  ['picker/%2E%2e/%2e%2e/documents/walk.gpx', false],
  ['..%2Fdocuments%2Fwalk.gpx', false],
  ['100%/walk.gpx', false],
])('a file at %j of the cache folder is a temporary copy: %s', (path, temporary) => {
  expect(isTemporaryCacheFile(files.cache + path)).toBe(temporary);
});

test('only files of the cache folder itself are removed', async () => {
  const neighbour = files.cache.replace(/\/$/, '-old/');
  await files.makeFolder(neighbour);
  const copies = [`${files.cache}a.gpx`, `${files.cache}gone.gpx`];
  const kept = [`${neighbour}b.gpx`, `${files.documents}c.gpx`];
  for (const file of [copies[0]!, ...kept]) await files.write(file, 'track');

  await deleteTemporaryCacheFiles([...copies, ...kept, null]);

  expect(await files.list(files.cache)).not.toContain('a.gpx');
  for (const file of kept) expect(await files.read(file)).toBe('track');
});
