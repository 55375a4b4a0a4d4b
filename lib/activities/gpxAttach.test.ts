import { beforeEach, expect, test } from 'vitest';
import { apiErrorMessage } from '@/lib/api/client';
import { answerRequests } from '@/lib/testing/requests';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { attachGpx } from './gpxAttach';

const FILE = { uri: `${files.cache}picked.gpx`, name: 'Ridge.gpx' };
const INVALID = 'Upload failed. Check the file is a valid GPX.';

beforeEach(async () => {
  await secureStore.set('api_token', 'a'.repeat(64));
  await files.write(FILE.uri, '<gpx/>');
});

test('the service’s figures of the new track are taken over', async () => {
  answerRequests(() => ({ success: true, distanceKm: 12.34, ascentM: '456.6' }));
  expect(await attachGpx('7', FILE)).toEqual({
    distance: 12_340,
    ascent: 456.6,
    summary: '12.3km · ↑457m',
  });
  expect((await files.info(FILE.uri)).exists).toBe(false);
});

test.each([
  ['its reason', { success: false, error: 'This file has no track.' }, 'This file has no track.'],
  ['its reason, with an error status', Response.json({ error: 'Too short.' }, { status: 422 }), 'Too short.'],
  ['no reason', 422, INVALID],
  ['a reason for engineers', { success: false, error: 'TypeError: x is undefined' }, INVALID],
  ['no climb', { success: true, distanceKm: 3 }, INVALID],
  ['no JSON', new Response('OK'), 'Please try again.'],
])('a refusal with %s says what is wrong, and the copy goes', async (_, reply, message) => {
  answerRequests(() => reply);
  const error = await attachGpx('7', FILE).catch((thrown: unknown) => thrown);
  expect(apiErrorMessage(error, 'Please try again.')).toBe(message);
  expect((await files.info(FILE.uri)).exists).toBe(false);
});
