import { expect, test } from 'vitest';
import { normaliseMemberList, normalisePersonResults } from './members';

test('invalid values of a member get defaults, and members without an id count towards the limit', () => {
  const list = [{ name: 'No id' }, 'text', { id: 0, name: '  ', image: '', isAdmin: 'true' }, { id: 6 }];
  expect(normaliseMemberList(list, 2)).toEqual([
    { id: '0', name: 'Walker', username: '', image: '', location: null, isAdmin: false, isCreator: false },
  ]);
  expect(normaliseMemberList([{ id: '  ' }, { id: ' 7 ' }]).map((member) => member.id)).toEqual(['7']);
  expect(normaliseMemberList({ id: 5 })).toEqual([]);
  const nameless = [{ id: 1 }, { id: 2, name: ' ' }, { id: 3, name: 'Isla' }];
  expect(normalisePersonResults(nameless).map((member) => member.id)).toEqual(['3']);
});
