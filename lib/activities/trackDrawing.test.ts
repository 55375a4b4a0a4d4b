import { expect, test } from 'vitest';
import { drawTrack } from './trackDrawing';

test('a track fills the square in its longer direction and is centred in the other', () => {
  const drawing = drawTrack(
    [
      [54, -3],
      [54, -2],
    ],
    null,
    82,
  )!;
  expect([drawing.start, drawing.end]).toEqual([
    [9, expect.closeTo(41, 0)],
    [73, expect.closeTo(41, 0)],
  ]);
  expect(drawing.paths).toEqual(['M9.0,41.1 L41.0,41.1 L73.0,41.1']);
});

test('sections stay apart, one of a single point is a dot', () => {
  const drawing = drawTrack(
    [],
    [
      [
        [54, -3],
        [54.1, -3],
        [54.1, -2.9],
      ],
      [[54.2, -2.8]],
    ],
    82,
  )!;
  expect(drawing.paths).toHaveLength(1);
  expect(drawing.dots).toEqual([drawing.end]);
  expect(drawTrack([[54, -3]], null, 82)).toBeNull();
});
