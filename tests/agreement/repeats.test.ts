import { beforeAll, expect, test, vi } from 'vitest';
import { sendMedia } from '@/lib/activities/mediaUpload';
import { invite } from '@/lib/activities/participants';
import { createRequestKeys, type RequestKeys } from '@/lib/api/requestKey';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { uploadAttachment } from '@/lib/messages/attachments';
import { reportMember } from '@/lib/messages/memberReport';
import { sendToWalker } from '@/lib/messages/sendToWalker';
import { addZone } from '@/lib/settings/addZone';
import { sendReport } from '@/lib/tools/report';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { client } from '@/service/testing';

/** Somebody else among the walkers of the demonstration. */
const MOIRA = '2';

const home = { label: 'Home', lat: 54.6, lng: -3.13, radiusMetres: 200 };
const idea = { type: 'idea', description: 'Larger letters.', pageUrl: '', openedAt: '' } as const;
const spam = { reason: 'Spam or misleading', details: '' };

const photo = { uri: `${files.cache}top.webp`, name: 'top.webp', type: 'image/webp' };
beforeAll(() => files.write(photo.uri, 'RIFF----WEBP'));

const photos = createPickedFiles({ most: 1, mostBytes: 100 });
async function addPhoto() {
  await photos.choose(async () => [photo]);
  await photos.send(({ keys }) => sendMedia(1, photo, keys), { stopAtFailure: true });
}

const noScreenshots = createPickedFiles<string>({ most: 0, mostBytes: 0 });

test.each<[string, string, string, (keys: RequestKeys) => Promise<unknown>]>([
  ['a photo', 'photos', '/api/mobile/activity/1/photos', addPhoto],
  [
    'an activity sent to a walker',
    'messages',
    '/api/mobile/messages/*',
    (keys) => sendToWalker('1', MOIRA, keys),
  ],
  ['a file for a chat', 'uploads', '/api/mobile/messages/upload', (keys) => uploadAttachment(photo, keys)],
  ['a bug report', 'feedback', '/api/beta-feedback', (keys) => sendReport(noScreenshots, idea, keys)],
  ['a privacy zone', 'privacy_zones', '/api/mobile/account/privacy-zones', (keys) => addZone(home, keys)],
  [
    'an invitation',
    'activity_participants',
    '/api/mobile/activity/1/participants',
    (keys) => invite('1', MOIRA, keys),
  ],
  ['a report of a member', 'reports', '/api/community/*', (keys) => reportMember(MOIRA, '1', spam, keys)],
])('%s whose answer was lost is there once after the next try', async (_, table, path, make) => {
  const { app, send, signIn } = client();
  await secureStore.set('api_token', (await signIn()).token);
  vi.stubGlobal('fetch', (address: string, init: RequestInit) =>
    app.request(address.slice(new URL(address).origin.length), init),
  );
  const count = () => app.database.first<{ rows: number }>(`SELECT count(*) AS rows FROM ${table}`)!.rows;
  const before = count();
  const keys = createRequestKeys();

  await send('POST', '/api/practice/faults', { body: { path, lost: true } });
  await expect(make(keys)).rejects.toThrow();
  expect(count()).toBe(before + 1);
  await send('POST', '/api/practice/faults', { body: { path } });
  await make(keys);
  expect(count()).toBe(before + 1);
});
