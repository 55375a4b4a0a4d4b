import { beforeEach, expect, test } from 'vitest';
import { shownDialogs } from '@/platform/dialog.node';
import { files } from '@/platform/files';
import { fakePhotoLibrary } from '@/platform/photos.node';
import { pickActivityPhotos, withPhotos } from './activityPhotos';

const copy = (name: string) => `${files.cache}${name}.jpg`;
const numbered = (count: number) => Array.from({ length: count }, (_, index) => `photo-${index}`);

/** Sets the photos that the user picks next, with a copy of each in the cache. */
async function choose(sizes: Record<string, number>) {
  for (const name of Object.keys(sizes)) await files.write(copy(name), 'a picture');
  fakePhotoLibrary.choice = Object.entries(sizes).map(([name, size]) => ({
    uri: copy(name),
    kind: 'image',
    size,
  }));
}

const copiesLeft = async () => (await files.list(files.cache)).sort();

beforeEach(async () => {
  shownDialogs.length = 0;
  for (const name of await files.list(files.cache)) await files.remove(files.cache + name);
});

test('a photo over 20 MB is refused, its copy removed, and the others are added', async () => {
  await choose({ a: 900_000, b: 25_000_000, c: 20_971_520 });
  expect(await pickActivityPhotos([])).toEqual([copy('a'), copy('c')]);
  expect(await copiesLeft()).toEqual(['a.jpg', 'c.jpg']);
  expect(shownDialogs).toEqual([
    'Some photos are too large: 1 photo is larger than 20 MB and cannot be added.',
  ]);
});

test('the picker offers the room that is left, and what it gives beyond that is dropped with its copy', async () => {
  await choose({ a: 1, b: 30_000_000, c: 1, d: 1 });
  expect(await pickActivityPhotos(numbered(18))).toEqual([copy('a'), copy('c')]);
  expect(fakePhotoLibrary.asked?.max).toBe(2);
  expect(await copiesLeft()).toEqual(['a.jpg', 'c.jpg']);
});

test('with twenty photos the picker stays closed', async () => {
  fakePhotoLibrary.asked = undefined;
  expect(await pickActivityPhotos(numbered(20))).toEqual([]);
  expect(fakePhotoLibrary.asked).toBeUndefined();
  expect(shownDialogs).toEqual(['Photo limit reached: Choose up to 20 photos for one activity.']);
});

test('a photo chosen twice is kept once, at its first place', () => {
  expect(withPhotos(['a', 'b'], ['b', 'c', 'a'])).toEqual(['a', 'b', 'c']);
  expect(withPhotos(numbered(19), ['x', 'y'])).toHaveLength(20);
});
