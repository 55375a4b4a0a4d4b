import { expect, test } from 'vitest';
import { coordsToSvgPath, decodePolyline, type LatLng, touchesPark } from './parks';

test('a line is read from its short text, as far as that goes', () => {
  // The example from the description of the encoded polyline format.
  const text = '_p~iF~ps|U_ulLnnqC_mqNvxq`@';
  const points = [
    [38.5, -120.2],
    [40.7, -120.95],
    [43.252, -126.453],
  ];
  expect(decodePolyline(text)).toEqual(points);
  expect(decodePolyline(text.slice(0, -1))).toEqual(points.slice(0, 2));
  expect(decodePolyline(text.slice(0, 5))).toEqual([]);
});

test.each<[string, LatLng[], boolean]>([
  ['on the widened edge of a park', [[54.26, -3.68]], true],
  ['just outside', [[54.25, -3.69]], false],
  ['with its end in a park', [...Array(50).fill([50, 0]), [54.5, -3.1]], true],
  ['without a point', [], false],
])('a line %s', (_, line, coordInPark) => {
  expect(touchesPark(line)).toBe(coordInPark);
});

test('a thumbnail has north at the top and fills its box', () => {
  expect(
    coordsToSvgPath([
      [54, -3],
      [55, -2],
    ]),
  ).toBe('M 6,56 L 94,6');
  expect(coordsToSvgPath([[54, -3]])).toBe('');
});
