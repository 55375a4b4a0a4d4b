import { expect, test, vi } from 'vitest';
import { refreshSession } from '@/lib/session/currentSession';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { shownDialogs } from '@/platform/dialog.node';
import { fakeDocumentPicker } from '@/platform/documents.node';
import { files } from '@/platform/files';
import { secureStore } from '@/platform/secureStore';
import { handleUpload } from './fileUploads';

async function signIn(token: string) {
  await secureStore.set('user_id', token);
  await secureStore.set('api_token', token);
  await refreshSession();
}

test('files that are still to be sent don’t reach the account that signs in meanwhile', async () => {
  await signIn('isla');
  const names = ['a.gpx', 'b.gpx', 'c.gpx', 'd.gpx'];
  fakeDocumentPicker.choice = names.map((name) => ({ uri: files.cache + name, name, size: 1 }));
  for (const name of names) await files.write(files.cache + name, '<gpx/>');
  const { sent } = answerRequests(async () => {
    await vi.waitFor(() => expect(sent).toHaveLength(2));
    await signIn('ewan');
    return { success: true };
  });
  await handleUpload();
  expect(sent.map(({ headers }) => headers.get('Authorization'))).toEqual(['Bearer isla', 'Bearer isla']);
  expect(shownDialogs).toEqual([]);
});

test('a file whose answer was lost is sent again, and the status tells whether it has arrived', async () => {
  await signIn('isla');
  const names = ['a.gpx', 'b.gpx', 'c.gpx'];
  fakeDocumentPicker.choice = names.map((name) => ({ uri: files.cache + name, name, size: 1 }));
  for (const { uri } of fakeDocumentPicker.choice) await files.write(uri, '<gpx/>');
  const keys = new Map<string, string | null>();
  answerRequests(({ body, headers }) => {
    const { name } = (body as FormData).get('file') as File;
    const key = headers.get('Idempotency-Key');
    if (name === 'b.gpx') return new Response('Broken', { status: 500 });
    if (name === 'a.gpx' || keys.get(name) === key) return new Response('Created', { status: 201 });
    keys.set(name, key);
    return noConnection();
  });
  await handleUpload();
  expect(shownDialogs.at(-1)).toContain('Import results: 2 of 3 files imported.');
});
