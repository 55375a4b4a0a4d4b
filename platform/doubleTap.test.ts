import { afterAll, beforeAll, expect, it, vi } from 'vitest';
import { createTapCheck } from './doubleTap';

const HERE = { pageX: 200, pageY: 700 };

let clock = 1000;

beforeAll(() => {
  vi.useFakeTimers({ toFake: ['setTimeout'] });
  vi.spyOn(performance, 'now').mockImplementation(() => clock);
});
afterAll(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Lets time pass. A busy app gets to nothing else meanwhile. */
function wait(ms: number, isBusy = false) {
  if (!isBusy) vi.runAllTimers();
  clock += ms;
}

it('counts every tap on one button, but not the rest of a double tap that began on another', () => {
  const [start, stop] = [createTapCheck(), createTapCheck()];
  expect([start, start, stop, stop].map((isMeant) => isMeant(HERE))).toEqual([true, true, false, false]);
  expect(stop({ pageX: 200, pageY: 600 })).toBe(true);
  expect(start({})).toBe(true);
});

it('counts quick taps on two neighbours, and quick presses of a key', () => {
  const [zoomIn, zoomOut] = [createTapCheck(), createTapCheck()];
  const below = { getBoundingClientRect: () => ({ left: 180, right: 220, top: 705, bottom: 750 }) };
  expect(zoomIn(HERE)).toBe(true);
  expect(zoomOut({ pageX: 200, pageY: 710 }, below)).toBe(true);
  const key = { pageX: 0, pageY: 0, detail: 0 };
  expect([zoomIn(key), zoomOut(key)]).toEqual([true, true]);
});

it.each([{}, { pointerType: 'mouse', detail: 2 }])(
  'goes on removing rows that move up under the finger while the user taps without a pause: %j',
  (kind) => {
    const rows = Array.from({ length: 5 }, createTapCheck);
    wait(1000);
    let removed = 0;
    for (let taps = 0; taps < 5; taps++) {
      if (rows[removed]!({ ...HERE, ...kind })) removed++;
      wait(220);
    }
    expect(removed).toBe(3);
  },
);

it('ignores the second tap as long as a slow phone still shows what the first one hit', () => {
  const [start, tab] = [createTapCheck(), createTapCheck()];
  wait(1000);
  expect(start(HERE)).toBe(true);
  wait(800, true);
  expect(tab(HERE)).toBe(false);
  wait(200);
  expect(tab(HERE)).toBe(false);
  wait(700);
  expect(tab({ ...HERE, timestamp: clock - 800 })).toBe(false);
  expect(tab(HERE)).toBe(true);
});
