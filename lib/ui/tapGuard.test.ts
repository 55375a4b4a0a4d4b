import { expect, test } from 'vitest';
import { createTapGuard } from './tapGuard';

test('a tap counts where it began, and not while the row moves or has just moved', () => {
  let time = 0;
  const guard = createTapGuard(() => time);
  const tap = (dx = 0) => {
    guard.touchBegan({ x: 100, y: 50 });
    return guard.isTap({ x: 100 + dx, y: 50 });
  };
  expect(tap()).toBe(true);
  expect(tap(8)).toBe(true);
  expect(tap(9)).toBe(false);

  guard.scrollBegan();
  guard.scrolled();
  time = 5000;
  expect(tap()).toBe(false);
  guard.scrollEnded();
  time += 179;
  expect(tap()).toBe(false);
  time += 1;
  expect(tap()).toBe(true);

  guard.scrolled();
  time += 220;
  expect(tap()).toBe(false);
  time += 1;
  expect(tap()).toBe(true);
});
