import { expect, test } from 'vitest';
import { type AccountSettings, readAccountSettings, saveBody } from './accountSettings';

test.each<[string, object, Partial<AccountSettings>]>([
  [
    'nothing',
    {},
    { name: '', image: null, emailLikes: false, pushLikes: true, isPrivate: false, unitSystem: 'metric' },
  ],
  [
    'values that are no answer',
    { privacy: { showOnlineStatus: 0, discoverable: 'true' }, account: [], physical: { age: [3] } },
    { showOnlineStatus: true, discoverable: false, age: '' },
  ],
  ['an account that an older app made private', { privacy: { isPrivateProfile: true } }, { isPrivate: true }],
  ['miles', { preferences: { distanceUnit: 'mi' } }, { unitSystem: 'imperial' }],
  ['another word for them', { preferences: { distanceUnit: 'miles' } }, { unitSystem: 'metric' }],
  [
    'a body in figures',
    { physical: { weightKg: 72.5, heightCm: 0, age: -1 } },
    { weightKg: '72.5', heightCm: '0', age: '' },
  ],
])('settings with %s are read', (_, reply, expected) => {
  expect(readAccountSettings(reply)).toMatchObject(expected);
});

test.each([null, [], 'ok'])('%s holds no settings', (reply) => {
  expect(() => readAccountSettings(reply)).toThrow('Invalid settings response');
});

test('a section sends its own choices and no others', () => {
  const settings = readAccountSettings({ preferences: { distanceUnit: 'mi' }, account: { bio: 'Up.' } });
  expect(saveBody('activity', settings)).toEqual({
    distanceUnit: 'mi',
    elevationUnit: 'ft',
    showPreviousAttempts: true,
    showPersonalRecords: true,
    showAchievements: true,
    showOthersOnRoute: true,
    showAdvancedStats: true,
    autoDetectCompanions: true,
  });
  expect(saveBody('profile', settings)).toMatchObject({ bio: 'Up.', showStats: true });
  expect(saveBody('profile', settings)).not.toHaveProperty('isPrivate');
});
