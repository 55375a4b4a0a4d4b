import { expect, it } from 'vitest';
import { readSheetHill } from './hillSheet';

it.each([
  [
    'texts',
    { classifications: ['Wainwright', 'hewitt'], trivia: ['Old.', 'High.'] },
    ['Wainwright', 'hewitt'],
    ['Old.', 'High.'],
  ],
  [
    'records and a single text',
    { classifications: [{ key: 'wainwright', label: 'Wainwright' }, { slug: 'hewitt' }, {}], trivia: 'Old.' },
    ['Wainwright', 'hewitt'],
    ['Old.'],
  ],
  ['nothing', {}, [], []],
])('reads lists and facts that come as %s', (_, reply, classifications, trivia) =>
  expect(readSheetHill({ name: 'Catbells', ...reply })).toMatchObject({ classifications, trivia }),
);
