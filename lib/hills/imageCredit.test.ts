import { expect, test } from 'vitest';
import { cleanImageCredit } from './imageCredit';

test.each([
  ['Photo:  Ann Lee , [CC BY](https://cc.example/by)', { label: 'Ann Lee,', url: 'https://cc.example/by' }],
  ['[Ann Lee](https://ann.example)', { label: 'Ann Lee', url: 'https://ann.example/' }],
  ['Ann Lee [https://ann.example/a b]', { label: 'Ann Lee', url: 'https://ann.example/a%20b' }],
  ['https://ann.example/1', { label: 'Image attribution', url: 'https://ann.example/1' }],
  ['Ann Lee http://ann.example', { label: 'Ann Lee', url: null }],
  ['Ann Lee https://me:word@ann.example', { label: 'Ann Lee', url: null }],
  ['  ', null],
  [7, null],
])('the credit %j is read', (text, credit) => {
  expect(cleanImageCredit(text)).toEqual(credit);
});
