import { expect, test } from 'vitest';
import { normaliseAccountSummary } from '@/lib/account/summary';
import { normalisePublicProfile, type PublicProfile } from '@/lib/community/publicProfile';
import {
  type AccountSettings,
  type Flag,
  readAccountSettings,
  SECTION_FIELDS,
  saveBody,
} from '@/lib/settings/accountSettings';
import { readPhysicalInfo } from '@/lib/settings/forms';
import { createTestService } from '@/service/testing';

/** Fields that the settings show but don't save. */
const SHOWN = ['email', 'image', 'hasPassword', 'authProviders', 'canViewRecordingDiagnostics'] as const;

/** A new value for each field that isn't an on/off setting. */
const OTHER: Omit<AccountSettings, Flag | (typeof SHOWN)[number]> = {
  name: 'Rowan of Keswick',
  bio: 'Up before the sheep.',
  location: 'Keswick, by the lake',
  weightKg: '72.5',
  heightCm: '181',
  age: '44',
  gender: 'other',
  unitSystem: 'imperial',
};

const { send, signIn, signUp } = createTestService();
const [walker, other] = [await signIn(), await signUp('Ewan')];

const read = async () => readAccountSettings((await send('GET', '/account/settings', walker)).body);

/** Saves every section of the settings. */
async function save(settings: AccountSettings) {
  const sections = Object.keys(SECTION_FIELDS) as (keyof typeof SECTION_FIELDS)[];
  const bodies = [
    { name: settings.name },
    readPhysicalInfo(settings).body,
    ...sections.map((section) => saveBody(section, settings)),
  ];
  for (const body of bodies) {
    expect((await send('PATCH', '/account/settings', { ...walker, body })).status).toBe(200);
  }
}

const parts = Object.keys(readAccountSettings({}));

test.each(parts.filter((part) => !SHOWN.some((shown) => shown === part)))(
  '%s of the settings is sent, saved and read again',
  async (part) => {
    const saved = await read();
    const value = part in OTHER ? OTHER[part as keyof typeof OTHER] : !saved[part as Flag];
    const settings = { ...saved, [part]: value };
    expect(settings).not.toEqual(saved);
    await save(settings);
    expect(await read()).toEqual(settings);
  },
);

/** A new value for each text that the settings share with the public profile. */
const SAID: Record<Exclude<keyof AccountSettings & keyof PublicProfile, 'image' | 'isPrivate'>, string> = {
  name: 'Rowan, slowly',
  bio: 'Slow uphill, slower downhill.',
  location: 'Borrowdale',
};

const lookAt = async () =>
  normalisePublicProfile((await send('GET', `/users/${walker.user.id}`, other)).body)!;

test.each(Object.entries(SAID))(
  '%s reaches the walker’s own page and the one that others see',
  async (part, text) => {
    await save({ ...(await read()), isPrivate: false, [part]: text });
    const { profile } = normaliseAccountSummary((await send('GET', '/account/summary', walker)).body)!;
    expect(profile).toMatchObject({ [part]: text });
    expect(await lookAt()).toMatchObject({ [part]: text });
  },
);

/** Each page of a profile, with the setting that shows or hides it. */
const PAGES: Record<keyof PublicProfile['visibility'], Flag> = {
  activityStats: 'showStats',
  challenges: 'showChallengeProgress',
  gpxLibrary: 'showGpxLibrary',
  memories: 'showJournals',
  summitLog: 'showSummitLog',
};

test.each(Object.entries(PAGES))('%s of a profile can be hidden from others', async (page, flag) => {
  const all = Object.fromEntries(Object.values(PAGES).map((each) => [each, true]));
  await save({ ...(await read()), ...all, [flag]: false });
  const { visibility } = await lookAt();
  expect(Object.entries(visibility).filter(([, isShown]) => !isShown)).toEqual([[page, false]]);
});
