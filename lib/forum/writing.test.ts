import { beforeEach, expect, test } from 'vitest';
import { createPickedFiles } from '@/lib/files/pickedFiles';
import { answerRequests, noConnection } from '@/lib/testing/requests';
import { files } from '@/platform/files';
import { fakePhotoLibrary } from '@/platform/photos.node';
import { secureStore } from '@/platform/secureStore';
import { choosePhotos, FORUM_FILES, type UploadedFile } from './draftFiles';
import { createSubmission } from './writing';

beforeEach(async () => {
  await secureStore.set('api_token', 'token');
});

async function photo(name: string, type = 'image/jpeg') {
  const uri = files.cache + name;
  await files.write(uri, name);
  return { uri, name, type, size: 10, kind: 'image' as const };
}

test('a second try uploads only what is missing, and a lost answer makes no second post', async () => {
  const list = createPickedFiles<UploadedFile>(FORUM_FILES);
  fakePhotoLibrary.choice = [await photo('a.jpg'), await photo('b.jpg'), await photo('c.heic', 'image/heic')];
  expect(await choosePhotos(list)).toContain('Choose a JPG, PNG or WebP image');
  expect(await files.list(files.cache)).not.toContain('c.heic');

  let failure: 'upload' | 'answer' | null = 'upload';
  const uploaded: string[] = [];
  const { sent } = answerRequests(({ path, body }) => {
    if (path === '/api/forum/upload') {
      const { name } = (body as FormData).get('file') as File;
      if (failure === 'upload' && name === 'b.jpg') return 503;
      uploaded.push(name);
      return { attachment: { url: `/uploads/${name}`, type: 'image' } };
    }
    return failure === 'answer' ? noConnection() : {};
  });
  const submit = createSubmission('/forum/posts');
  const posts = () => sent.filter(({ path }) => path === '/forum/posts');

  await expect(submit(list, { title: 'Edge' })).rejects.toThrow();
  expect(posts()).toEqual([]);
  failure = 'answer';
  await expect(submit(list, { title: 'Edge' })).rejects.toThrow();
  await expect(submit(list, { title: 'Sharp Edge' })).rejects.toThrow();
  failure = null;
  await submit(list, { title: 'Sharp Edge' });
  await submit(list, { title: 'Sharp Edge' });

  expect(uploaded).toEqual(['a.jpg', 'b.jpg']);
  const attachments = ['a.jpg', 'b.jpg'].map((name) => ({ url: `/uploads/${name}`, name, type: 'image' }));
  expect(posts().map(({ body }) => body)).toEqual([
    { title: 'Edge', attachments },
    { title: 'Sharp Edge', attachments },
    { title: 'Sharp Edge', attachments },
    { title: 'Sharp Edge', attachments: [] },
  ]);
  const [first, edited, again, next] = posts().map(({ headers }) => headers.get('Idempotency-Key'));
  expect(again).toBe(edited);
  expect(new Set([first, edited, next]).size).toBe(3);
  expect(await files.list(files.cache)).toEqual([]);
});
