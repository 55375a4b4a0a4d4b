import { expect, it } from 'vitest';
import { mapOwnsStatusBar, mapStatusBarStyle } from './statusBar';

it('leaves the status bar to the map screen alone', () => {
  const own = ['/map', '/(tabs)/map', '/map//', '/map?loadActivityId=7', '/map/#x', '/(tabs)/map/?a=/b'];
  const others = ['/maps', '/map/7', 'map', '/Map', '/', '', '/record?next=/map'];
  expect([...own, ...others].filter(mapOwnsStatusBar)).toEqual(own);
});

it('writes light on dark and dark on light', () => {
  const cases = [
    ['satellite', false],
    ['outdoor', true],
    ['outdoor', false],
    [undefined, false],
  ] as const;
  expect(cases.map(([styleId, isOverDark]) => mapStatusBarStyle(styleId, isOverDark))).toEqual([
    'light-content',
    'light-content',
    'dark-content',
    'dark-content',
  ]);
});
