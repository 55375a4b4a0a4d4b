import { expect, test } from 'vitest';
import { convertText, UNIT_CONVERSIONS } from './converter';

test.each([
  ['distance', 'toB', '10', '6.21371'],
  ['distance', 'toA', '1', '1.60934'],
  ['distance', 'toB', '123456789', '76712500'],
  ['elevation', 'toA', '3000', '914.4'],
  ['weight', 'toB', ' 70kg', '154.323'],
  ['temperature', 'toB', '-5', '23'],
  ['temperature', 'toA', '0', '-17.7778'],
  ['temperature', 'toA', '32', '0'],
  ['speed', 'toB', '1,5', '0.621371'],
  ['speed', 'toB', '1e3', '621.371'],
  ['speed', 'toB', '-0', '0'],
  ['weight', 'toB', '-', ''],
  ['weight', 'toB', '1e400', ''],
] as const)('%s %s of "%s" is "%s"', (key, way, text, result) => {
  const conversion = UNIT_CONVERSIONS.find((row) => row.key === key)!;
  expect(convertText(text, conversion[way])).toBe(result);
});
