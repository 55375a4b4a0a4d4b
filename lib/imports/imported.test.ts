import { expect, test } from 'vitest';
import { normaliseImportedActivities, normaliseImportedActivity } from './imported';

const walk = { id: '7', name: ' Skiddaw ', startTime: '2026-05-02T10:00:00+01:00', duration: 3600 };

test('a single import that comes without an end has it from how long it took', () => {
  const endOf = (part: object) => normaliseImportedActivity({ ...walk, ...part })?.endTime;
  expect(endOf({})).toBe('2026-05-02T10:00:00.000Z');
  expect(endOf({ endTime: 'soon' })).toBe('2026-05-02T10:00:00.000Z');
  expect(endOf({ endTime: '2026-05-02T12:30:00+01:00' })).toBe('2026-05-02T12:30:00+01:00');
  expect(endOf({ duration: 1e300 })).toBe('');
});

test('one unusable activity takes no others along', () => {
  const list = [walk, { ...walk, id: 0 }, { ...walk, name: ' ' }, { ...walk, startTime: 'then' }];
  expect(normaliseImportedActivities(list)).toMatchObject([
    { id: 7, name: 'Skiddaw', startTime: walk.startTime, endTime: '', ascent: null },
  ]);
});
