import { expect, it } from 'vitest';
import { isPlausibleEmailAddress } from './email';

it.each([
  ['ann@hills.example', true],
  ['  ann.b+walks@HILLS.co.uk ', true],
  [`${'a'.repeat(64)}@hills.example`, true],
  [`${'a'.repeat(65)}@hills.example`, false],
  [`ann@${'a'.repeat(64)}.example`, false],
  [`ann@${'hills.'.repeat(45)}example`, false],
  ['', false],
  ['ann', false],
  ['@hills.example', false],
  ['ann@', false],
  ['ann@b@hills.example', false],
  ['.ann@hills.example', false],
  ['an..n@hills.example', false],
  ['ann@hills', false],
  ['ann@hills..example', false],
  ['ann@hills.example.', false],
  ['ann@-hills.example', false],
  ['ann@hi_lls.example', false],
  ['an n@hills.example', false],
])('%j: %s', (text, plausible) => expect(isPlausibleEmailAddress(text)).toBe(plausible));
