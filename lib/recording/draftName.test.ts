import { expect, test } from 'vitest';
import { newDraftName, savedName, shownName, withSuggestion } from './draftName';

const undecided = newDraftName('Not sure yet — 17 Dec', 'Not sure yet');

test('an untouched name follows the service and the type of the activity', () => {
  const hike = withSuggestion(undecided, 'Not sure yet — 17 Dec', 'Hiking');
  expect(shownName(hike)).toBe('Hiking — 17 Dec');
  const named = withSuggestion(hike, 'Over Gavel Fell', 'Hiking');
  expect(savedName(named)).toBe('Over Gavel Fell');
  expect(named.typed).toBeNull();
});

test('a name that the user wrote stays, and an emptied one is saved as suggested', () => {
  const written = withSuggestion({ ...undecided, typed: ' With Moira ' }, 'Over Gavel Fell', 'Hiking');
  expect(shownName(written)).toBe(' With Moira ');
  expect(savedName(written)).toBe('With Moira');
  expect(savedName({ ...written, typed: '  ' })).toBe('Over Gavel Fell');
});
