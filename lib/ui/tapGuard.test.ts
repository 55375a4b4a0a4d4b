import { expect, test } from 'vitest';
import { createTapGuard } from './tapGuard';

const at = (pageX: number, pageY: number) => ({ nativeEvent: { pageX, pageY } });

test.each([
  ['a quiet tap', 300, at(10, 10), at(14, 15), true],
  ['a finger that moves on', 300, at(10, 10), at(10, 19), false],
  ['a tap right after the list has moved', 220, at(10, 10), at(10, 10), false],
  ['a key', 300, { nativeEvent: {} }, undefined, true],
])('%s, %s ms after a scroll', (_, waitMs, down, up, opens) => {
  let time = 1000;
  const guard = createTapGuard(() => time);
  guard.scrollProps.onScrollBeginDrag();
  guard.scrollProps.onScroll();
  guard.scrollProps.onScrollEndDrag();
  time += waitMs;
  guard.pressIn(down);
  expect(guard.isDeliberateTap(up)).toBe(opens);
});

test('nothing opens while the list runs on by itself', () => {
  let time = 0;
  const guard = createTapGuard(() => time);
  guard.scrollProps.onMomentumScrollBegin();
  time = 5000;
  expect(guard.isDeliberateTap()).toBe(false);
  guard.scrollProps.onMomentumScrollEnd();
  time = 5180;
  expect(guard.isDeliberateTap()).toBe(true);
});
