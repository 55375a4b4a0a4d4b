import { expect, it } from 'vitest';
import { type Box, findFreeSquare } from './freeSquare';

const box = (left: number, top: number, right: number, bottom: number): Box => ({ left, top, right, bottom });

const LARGE_PHONE = box(0, 0, 400, 800);
const SMALL_PHONE = box(0, 0, 360, 580);
const BUTTONS = box(298, 8, 346, 180);
const CARD = box(14, 393, 346, 550);

it.each([
  ['in the middle of an empty map', LARGE_PHONE, [], box(56, 256, 344, 544)],
  ['in the middle if no control is there', LARGE_PHONE, [box(14, 600, 386, 770)], box(56, 256, 344, 544)],
  ['above the card', SMALL_PHONE, [CARD], box(50.4, 125.8, 309.6, 385)],
  ['above the card and beside the buttons', SMALL_PHONE, [BUTTONS, CARD], box(30.8, 125.8, 290, 385)],
  [
    'smaller between a high card and the status bar',
    box(0, 40, 360, 580),
    [box(0, 256, 360, 580)],
    box(80, 48, 280, 248),
  ],
  ['below a notice', SMALL_PHONE, [box(14, 8, 290, 177), CARD], box(80, 185, 280, 385)],
  ['in the middle if there is no room', box(0, 0, 200, 100), [box(0, 20, 200, 90)], box(64, 14, 136, 86)],
])('the square is %s', (_, screen, controls, square) => {
  const found = findFreeSquare(screen, controls);
  for (const edge of ['left', 'top', 'right', 'bottom'] as const)
    expect(found[edge]).toBeCloseTo(square[edge]);
});
