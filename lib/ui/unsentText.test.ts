import { expect, test } from 'vitest';
import { unsentText } from './unsentText';

test.each([
  [' See you at 9 ', ''],
  ['See you at 9 by the lake', 'by the lake'],
  ['See you at 930', 'See you at 930'],
  ['See them at 9', 'See them at 9'],
])('after “See you at 9” was sent, “%s” leaves “%s”', (text, left) => {
  expect(unsentText(text, 'See you at 9')).toBe(left);
});

test('after an attachment was sent without a text, the text stays', () => {
  expect(unsentText('The view', '')).toBe('The view');
});
