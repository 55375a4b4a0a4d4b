import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { createTapCheck } from '@/platform/doubleTap';
import { createPressGuard, type PressGuard, type ScreenPoint } from './pressGuard';

const HERE: ScreenPoint = [200, 300];

let guard: PressGuard;
let acted: number;

beforeEach(() => {
  vi.useFakeTimers();
  wait(1000);
  guard = createPressGuard();
  acted = 0;
});
afterEach(() => void vi.useRealTimers());

const wait = (ms: number) => vi.advanceTimersByTime(ms);
const press = (isPlanning = true, point = HERE) =>
  guard.mapPressed({ point, isPlanning, act: () => void acted++ });

function tap({ isPlanning = true, heldMs = 80, movedPx = 0, point = HERE } = {}) {
  guard.trackTouchStart(1, ...point);
  wait(heldMs);
  guard.trackTouchEnd(point[0] + movedPx, point[1]);
  press(isPlanning, point);
}

it('treats quick taps as separate presses while a route is being planned', () => {
  tap();
  wait(89);
  expect(acted).toBe(0);
  wait(1);
  expect(acted).toBe(1);
  tap({ point: [210, 300] });
  wait(90);
  expect(acted).toBe(2);
});

it('leaves a double tap to the map while nothing is planned', () => {
  tap({ isPlanning: false });
  wait(100);
  tap({ isPlanning: false });
  guard.cameraMoved();
  wait(300);
  expect(acted).toBe(0);
});

it.each<[string, () => void, number]>([
  ['a touch held too long', () => tap({ heldMs: 700 }), 0],
  ['a finger that slid', () => tap({ movedPx: 13 }), 0],
  ['a finger that trembled', () => tap({ movedPx: 12 }), 1],
  [
    'a pan whose press comes before its end',
    () => {
      guard.trackTouchStart(1, ...HERE);
      press();
      guard.cameraMoved();
      guard.trackTouchEnd(...HERE);
    },
    0,
  ],
  [
    'the tap after a pan, though the phone’s clock was set back',
    () => {
      guard.trackTouchStart(1, 0, 0);
      guard.cameraMoved();
      guard.trackTouchEnd(90, 90);
      vi.setSystemTime(0);
      wait(300);
      tap();
    },
    1,
  ],
  [
    'a second finger',
    () => {
      guard.trackTouchStart(1, ...HERE);
      guard.trackTouchStart(2, ...HERE);
      guard.trackTouchEnd(...HERE);
      press();
    },
    0,
  ],
  [
    'a touch on a sheet that closes under it',
    () => {
      guard.armSheetTouchGuard();
      guard.trackTouchStart(1, ...HERE);
      guard.trackTouchEnd(...HERE);
      press();
    },
    0,
  ],
  [
    'the next touch, once the sheet has been gone for a while',
    () => {
      guard.armSheetTouchGuard();
      wait(1600);
      tap();
    },
    1,
  ],
  [
    'a press on a hill, which the map reports too',
    () => {
      guard.trackTouchStart(1, ...HERE);
      guard.trackTouchEnd(...HERE);
      press();
      expect(guard.recordFeaturePress([205, 310])).toBe(true);
      press();
    },
    0,
  ],
  [
    'the second tap of a double tap on a button that has closed, which phones report late',
    () => {
      const point: ScreenPoint = [40, 600];
      createTapCheck()({ pageX: 40, pageY: 600 });
      wait(150);
      guard.trackTouchStart(1, ...point);
      wait(50);
      guard.trackTouchEnd(...point);
      wait(250);
      press(true, point);
    },
    0,
  ],
  [
    'a control',
    () => {
      guard.registerOverlayControl('bar', { x: 100, y: 303, width: 200, height: 50 });
      tap();
    },
    0,
  ],
])('%s', (_, touch, expected) => {
  touch();
  wait(1000);
  expect(acted).toBe(expected);
});

it('ignores the touch that removed a control, but not the next one', () => {
  guard.registerOverlayControl('bar', { x: 100, y: 250, width: 200, height: 100 });
  guard.trackTouchStart(1, ...HERE);
  guard.registerOverlayControl('bar', null);
  guard.trackTouchEnd(...HERE);
  press();
  wait(1000);
  expect(acted).toBe(0);
  tap();
  wait(1000);
  expect(acted).toBe(1);
});
