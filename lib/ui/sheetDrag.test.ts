import { expect, test } from 'vitest';
import { isDownwardDrag, shouldDismiss } from './sheetDrag';

test.each([
  ['a tap that trembles', 0, 6, false],
  ['a pull', 0, 7, true],
  ['a move across', 20, 10, false],
  ['a move up', 0, -30, false],
])('%s moves the sheet: %s, %s, %s', (_name, dx, dy, moves) => {
  expect(isDownwardDrag(dx, dy)).toBe(moves);
});

test.each([
  ['a slow pull up to the limit', 64, 0.1, false],
  ['one beyond it', 65, 0.1, true],
  ['a short flick', 8, 0.71, true],
])('%s closes the sheet: %s, %s, %s', (_name, dy, speed, closes) => {
  expect(shouldDismiss(dy, speed, { distance: 64, speed: 0.7 })).toBe(closes);
});
