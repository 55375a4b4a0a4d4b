import { expect, test } from 'vitest';
import { ACTIVITY_TYPE_META, normalizeActivityType, RECORDING_ACTIVITY_TYPE_KEYS } from './activityTypes';

test.each([
  [undefined, 'hiking'],
  [0, 'hiking'],
  ['   ', 'unknown'],
  ['TRAIL_RUN', 'trail_running'],
  [' trail ', 'trail_running'],
  ['Fell   Walk', 'hiking'],
  ['walking home', 'unknown'],
  ['constructor', 'unknown'],
  [5, 'unknown'],
])('%j is the type %s', (value, key) => {
  expect(normalizeActivityType(value)).toBe(key);
});

test('every type is found again by its key and by both its labels', () => {
  for (const key of RECORDING_ACTIVITY_TYPE_KEYS) {
    const { label, recordingLabel } = ACTIVITY_TYPE_META[key];
    expect([key, label, recordingLabel].map(normalizeActivityType)).toEqual([key, key, key]);
  }
});
