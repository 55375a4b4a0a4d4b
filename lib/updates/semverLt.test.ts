import { expect, it } from 'vitest';
import { semverLt } from './semverLt';

it.each([
  ['1.5.61', '1.5.61', false],
  ['1.5.9', '1.5.10', true],
  ['2.0.0', '1.9.9', false],
  ['1.2', '1.2.0', false],
  ['1.2', '1.2.1', true],
  ['1.0.0.7', '1.0.0.9', false],
  ['1.4.2-beta', '1.4.3', true],
  ['', '0.0.1', true],
])('%s is below %s: %s', (a, b, isBelow) => {
  expect(semverLt(a, b)).toBe(isBelow);
});
