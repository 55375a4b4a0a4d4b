import { expect, it } from 'vitest';
import { buildSummitedFellKeys, isFellSummited } from './summitKeys';

const summits = buildSummitedFellKeys([
  'Scafell-Pike ',
  ' ',
  null,
  4,
  { id: 0, fellId: 34, name: ' Red Pike ' },
]);

it.each([
  [{ slug: 'scafell-pike' }, summits, true],
  [{ id: 34 }, summits, true],
  [{ fellId: '0' }, summits, true],
  [{ id: 99, name: 'RED PIKE' }, summits, true],
  [{ id: 99, name: '', slug: '' }, summits, false],
  [{ isSummited: true }, buildSummitedFellKeys('no list'), false],
  [{ isSummited: 'true' }, null, true],
  [{ isSummited: 'yes' }, null, false],
  [null, summits, false],
])('%o', (hill, keys, expected) => expect(isFellSummited(hill, keys)).toBe(expected));
