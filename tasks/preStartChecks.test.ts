import { beforeEach, expect, it } from 'vitest';
import { fakeBattery } from '@/platform/battery.node';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { fakeLocation } from '@/platform/location.node';
import type { LocationPermission } from '@/platform/location.types';
import { secureStore } from '@/platform/secureStore';
import { openedSettings, systemSettings } from '@/platform/systemSettings.node';
import { preStartChecks as checks } from './preStartChecks';

const allowed: LocationPermission = { granted: true, canAskAgain: true, accuracy: 'fine' };
const refused: LocationPermission = { granted: false, canAskAgain: false };
const vague: LocationPermission = { ...allowed, accuracy: 'coarse' };

const titles = () => shownDialogs.map((text) => text.split(':')[0]);

beforeEach(async () => {
  for (const list of [shownDialogs, dialogAnswers, openedSettings]) list.length = 0;
  Object.assign(fakeBattery, { level: 0.8, isChargingOrFull: false, isSaving: false });
  Object.assign(fakeLocation, { permission: allowed, answer: allowed, servicesEnabled: true });
  Object.assign(fakeLocation, { backgroundPermission: allowed, backgroundAnswer: allowed });
  await secureStore.set('user_id', '42');
  await secureStore.set('scarrowden.account.42.recording-battery-guidance-seen', '1');
});

it.each([
  ['is well', {}, null],
  ['is low', { level: 0.195 }, { type: 'low', level: 20 }],
  ['is just above low', { level: 0.2 }, null],
  ['is low but charging', { level: 0.05, isChargingOrFull: true }, null],
  ['is unknown', { level: -1 }, null],
  ['saves power while charging', { isSaving: true, isChargingOrFull: true }, { type: 'saver' }],
])('warns of a battery that needs it: one that %s', async (_, now, warning) => {
  Object.assign(fakeBattery, now);
  const check = checks.checkBatteryBeforeRecord();
  await new Promise((resolve) => setTimeout(resolve));
  expect(checks.state.getState().batteryWarning).toEqual(warning);
  checks.handleBatteryCancel();
  expect(await check).toBe(warning === null);
});

it('explains Android’s power saving until the account has taken note', async () => {
  await secureStore.remove('scarrowden.account.42.recording-battery-guidance-seen');
  expect(await checks.checkBatteryBeforeRecord()).toBe(false);
  dialogAnswers.push('settings');
  expect(await checks.checkBatteryBeforeRecord()).toBe(true);
  expect(openedSettings).toEqual(['battery']);
  expect(await checks.checkBatteryBeforeRecord()).toBe(true);
  expect(shownDialogs).toHaveLength(2);
});

it('starts nothing when the battery settings can’t be opened', async () => {
  await secureStore.set('user_id', '43');
  const { openBattery } = systemSettings;
  systemSettings.openBattery = async () => {
    throw new Error('No such page.');
  };
  dialogAnswers.push('settings');
  expect(await checks.checkBatteryBeforeRecord()).toBe(false);
  systemSettings.openBattery = openBattery;
  expect(titles()).toEqual(['Allow reliable background recording', 'Could not open battery settings']);
});

it.each<[string, object, string[], boolean, string[]]>([
  ['allowed', {}, [], true, []],
  ['refused for good', { permission: refused, answer: refused }, [], false, ['Location required']],
  ['allowed when asked', { permission: refused }, [], true, []],
  ['vague', { permission: vague }, [], false, ['Precise location required']],
  ['vague, then precise', { permission: vague }, ['precise'], true, ['Precise location required']],
  [
    'vague, and again',
    { permission: vague, answer: vague },
    ['precise', 'yes'],
    false,
    ['Precise location required', 'Precise location still off'],
  ],
  ['switched off', { servicesEnabled: false }, [], false, ['Turn on Location Services']],
])(
  'lets a walk start with a location that is %s, or says what is missing',
  async (_, now, given, isFine, told) => {
    Object.assign(fakeLocation, now);
    dialogAnswers.push(...given);
    expect(await checks.requestPerms()).toBe(isFine);
    expect(titles()).toEqual(told);
    expect(openedSettings).toEqual(given.includes('yes') ? ['app'] : []);
  },
);

it.each([
  ['is allowed', allowed, checks.handleEnableBackgroundLocation, true, []],
  ['is refused', refused, checks.handleEnableBackgroundLocation, false, ['Background access not enabled']],
  ['isn’t wanted', refused, () => checks.resolveBackgroundLocationChoice(true), true, []],
  ['is put off', refused, () => checks.resolveBackgroundLocationChoice(false), false, []],
])('asks for background location, which %s', async (_, answer, choose, isFine, told) => {
  Object.assign(fakeLocation, { backgroundPermission: refused, backgroundAnswer: answer });
  const check = checks.requestPerms();
  await new Promise((resolve) => setTimeout(resolve));
  expect(checks.state.getState().backgroundModalVisible).toBe(true);
  await choose();
  expect(await check).toBe(isFine);
  expect(checks.state.getState()).toMatchObject({ backgroundModalVisible: false, enabling: false });
  expect(titles()).toEqual(told);
});
