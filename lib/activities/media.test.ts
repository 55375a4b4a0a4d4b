import { expect, test } from 'vitest';
import { activityMediaKind, activityMediaWindow, sortActivityMediaChronologically } from './media';

test('photos count from ten minutes before the start to ten minutes after the end', () => {
  const start = Date.UTC(2024, 5, 1, 9);
  const window = activityMediaWindow('2024-06-01T09:00:00Z', start + 3_600_000);
  expect(window).toEqual({ createdAfter: start - 600_000, createdBefore: start + 4_200_000 });
  expect(activityMediaWindow(start, start - 1)).toBeNull();
  expect(activityMediaWindow('soon', start)).toBeNull();
});

test('media without a time come after the rest, ties keep their order', () => {
  const items = [
    { id: 'a', creationTime: 30 },
    { id: 'b', creationTime: null },
    { id: 'c', creationTime: 10 },
    { id: 'd', creationTime: 30 },
    { id: 'e' },
  ];
  expect(sortActivityMediaChronologically(items).map((item) => item.id)).toEqual(['c', 'a', 'd', 'b', 'e']);
});

test.each([
  ['/photo.jpg', 'VIDEO/mp4', 'video'],
  ['/clip.mp4', 'image/jpeg', 'image'],
  ['file:///phone/clip.MOV', undefined, 'video'],
  ['/api/photos/4/content?media=clip.webm', null, 'video'],
  ['/api/photos/4/content?name=clip.mp4', null, 'image'],
  ['http://[broken/clip.mp4?x=1', null, 'video'],
  ['', '', 'image'],
])('%j of the type %j is a %s', (address, type, kind) => {
  expect(activityMediaKind(address, type)).toBe(kind);
});
