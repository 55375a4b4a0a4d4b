import { expect, test } from 'vitest';
import { RECORDING_ACTIVITY_TYPES } from '@/lib/recording/activityTable';
import { textColourOn } from './colour';

/** The contrast ratio that accessibility guidelines use. */
function contrast(...pair: [string, string]): number {
  const [darker, lighter] = pair
    .map((colour) => {
      const [red = 0, green = 0, blue = 0] = [1, 3, 5].map((at) => {
        const part = Number.parseInt(colour.slice(at, at + 2), 16) / 255;
        return part <= 0.04 ? part / 12.92 : ((part + 0.055) / 1.055) ** 2.4;
      });
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue + 0.05;
    })
    .sort((a, b) => a - b);
  return lighter! / darker!;
}

test.each(RECORDING_ACTIVITY_TYPES)('the tab of a $label walk can be read in the sun', ({ color }) => {
  expect(contrast(textColourOn(color), color)).toBeGreaterThan(3.5);
});
