import { expect, test } from 'vitest';
import { readNumber } from './read';
import { isTrue, named, rawText, recordOrEmpty, recordReader, text, trimmedText } from './record';

const readHill = recordReader(
  { name: trimmedText(20), metres: readNumber, isBagged: isTrue },
  'name',
  'metres',
);

test.each([
  ['whole', { name: ' Skiddaw ', metres: '931', isBagged: true, more: 1 }, true],
  ['without a member that it needs', { metres: 931 }, false],
  ['with one that reads as undefined', { name: 'Skiddaw', metres: 'high' }, false],
  ['a list', [{ name: 'Skiddaw', metres: 931 }], false],
])('a record that is %s', (_, value, isRead) => {
  expect(readHill(value)).toEqual(isRead ? { name: 'Skiddaw', metres: 931, isBagged: true } : null);
});

test('a missing object is read with the default of each member', () => {
  expect(recordOrEmpty({ name: text(20, 'Walker'), isAdmin: isTrue })(null)).toEqual({
    name: 'Walker',
    isAdmin: false,
  });
});

test.each([
  ['', '', 'none', 'none', 'none'],
  [' a ', ' a ', ' a ', 'a', 'a'],
  ['    a', '    ', '    ', 'a', 'none'],
  [7, 'none', 'none', 'none', 'none'],
])('%j is read by rawText, text, trimmedText and named as %j, %j, %j and %j', (value, ...expected) => {
  expect(
    [rawText, text, trimmedText].map((of) => of(4, 'none')(value)).concat(named('none', 4)(value)),
  ).toEqual(expected);
});
