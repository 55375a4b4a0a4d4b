import { expect, it } from 'vitest';
import { createTapCheck } from './doubleTap';

it('counts every tap on one button, but not the rest of a double tap that began on another', () => {
  const [start, stop] = [createTapCheck(), createTapCheck()];
  const here = { pageX: 200, pageY: 700 };
  expect([start, start, stop, stop].map((isMeant) => isMeant(here))).toEqual([true, true, false, false]);
  expect(stop({ pageX: 200, pageY: 600 })).toBe(true);
  expect(start({})).toBe(true);
});
