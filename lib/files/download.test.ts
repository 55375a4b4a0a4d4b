import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { afterAll, beforeAll, expect, test } from 'vitest';
import { files } from '@/platform/files';
import { downloadFileWithTimeout, isUsableGpxText } from './download';

const server = createServer((request, reply) => {
  if (request.url === '/late') return;
  reply.writeHead(request.url === '/gone' ? 404 : 200).end('a walk');
});
const to = `${files.cache}walk.gpx`;
let origin = '';

beforeAll(async () => {
  await new Promise<void>((resolve) => server.listen(0, resolve));
  origin = `http://localhost:${(server.address() as AddressInfo).port}`;
});
afterAll(() => {
  server.closeAllConnections();
  server.close();
});

test('a download ends in its file with the status of the reply, whatever that is', async () => {
  expect(await downloadFileWithTimeout(`${origin}/walk`, to)).toMatchObject({ status: 200, uri: to });
  expect(await files.read(to)).toBe('a walk');
  expect(await downloadFileWithTimeout(`${origin}/gone`, to)).toMatchObject({ status: 404 });
});

test('a download that stalls ends with a message fit to show', async () => {
  await expect(downloadFileWithTimeout(`${origin}/late`, to, {}, 30)).rejects.toThrow(
    'This download is taking longer than expected. Please try again.',
  );
});

const padding = 'x'.repeat(80);
test.each([
  [`<trkpt lat="54">${padding}`, true],
  [`${padding}<RTEPT`, true],
  [`<wpt lat="54">${padding}`, false],
  [`<trkptExtra>${padding}`, false],
  ['<trkpt/>'.padEnd(200), false],
  [null, false],
])('the text %j is a track: %s', (text, usable) => {
  expect(isUsableGpxText(text)).toBe(usable);
});
