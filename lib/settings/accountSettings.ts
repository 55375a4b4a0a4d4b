import { asObject, boundedStringArray, isObject, readOptionalNumber } from '@/lib/api/read';
import { isTrue, recordOrEmpty, text } from '@/lib/api/record';

/** All on/off settings. Each has its group in the service's reply and its default value. */
const FLAGS = {
  discoverable: ['privacy', false],
  findPeopleShowLocation: ['privacy', false],
  findPeopleShowBio: ['privacy', false],
  findPeopleShowStats: ['privacy', false],
  showOnlineStatus: ['privacy', true],
  activitiesPrivateByDefault: ['visibility', false],
  showPreviousAttempts: ['visibility', true],
  showPersonalRecords: ['visibility', true],
  showAchievements: ['visibility', true],
  showOthersOnRoute: ['visibility', true],
  showAdvancedStats: ['visibility', true],
  showStats: ['profile', true],
  showChallengeProgress: ['profile', true],
  showGpxLibrary: ['profile', true],
  showJournals: ['profile', true],
  showSummitLog: ['profile', true],
  autoDetectCompanions: ['preferences', true],
  pushFollowers: ['notifications', true],
  pushComments: ['notifications', true],
  pushLikes: ['notifications', true],
  pushMessages: ['notifications', true],
  pushRouteReady: ['notifications', true],
  emailFollowers: ['notifications', true],
  emailComments: ['notifications', true],
  emailLikes: ['notifications', false],
  emailMessages: ['notifications', true],
} as const;

type FlagOfReply = keyof typeof FLAGS;
export type Flag = FlagOfReply | 'isPrivate';

const MAX_PROVIDERS = 20;

/** Returns the default unless the value is exactly the opposite. Invalid values are ignored. */
const readFlag = (value: unknown, byItself: boolean) => (value === !byItself ? !byItself : byItself);

/** A number as text for its input field. An invalid number leaves the field empty. */
function safePhysicalText(value: unknown): string {
  const number = readOptionalNumber(value);
  return number === null || number < 0 ? '' : String(number);
}

const readAccount = recordOrEmpty({
  name: text(500, ''),
  email: text(500, ''),
  image: text(4096),
  hasPassword: isTrue,
  authProviders: (value) => boundedStringArray(value, MAX_PROVIDERS).map((name) => name.slice(0, 100)),
  bio: text(10_000, ''),
  location: text(500, ''),
});

/** The texts of the input fields. Empty if the user hasn't given a value. */
const readPhysical = recordOrEmpty({
  weightKg: safePhysicalText,
  heightCm: safePhysicalText,
  age: safePhysicalText,
  gender: text(100, ''),
});

type Account = ReturnType<typeof readAccount> & ReturnType<typeof readPhysical>;

/** The settings of an account, in the form that the settings screens show and change. */
export interface AccountSettings extends Account, Record<Flag, boolean> {
  canViewRecordingDiagnostics: boolean;
  unitSystem: 'metric' | 'imperial';
}

export function readAccountSettings(reply: unknown): AccountSettings {
  if (!isObject(reply)) throw new Error('Invalid settings response');
  const { isPrivate, isPrivateProfile } = asObject(reply.privacy);
  const flags = Object.entries(FLAGS).map(([name, [group, byItself]]) => [
    name,
    readFlag(asObject(reply[group])[name], byItself),
  ]);
  return {
    ...(Object.fromEntries(flags) as Record<FlagOfReply, boolean>),
    isPrivate: isPrivate === true || isPrivateProfile === true,
    ...readAccount(reply.account),
    ...readPhysical(reply.physical),
    canViewRecordingDiagnostics: asObject(reply.capabilities).canViewRecordingDiagnostics === true,
    unitSystem: asObject(reply.preferences).distanceUnit === 'mi' ? 'imperial' : 'metric',
  };
}

/** Parts of the activity pages that the user can hide. Two sections of the settings offer these switches. */
const PAGE_SECTIONS = [
  'showPreviousAttempts',
  'showPersonalRecords',
  'showAchievements',
  'showOthersOnRoute',
  'showAdvancedStats',
] as const;

/** The fields that the Save button of each section sends. */
export const SECTION_FIELDS = {
  profile: [
    'bio',
    'location',
    'showStats',
    'showChallengeProgress',
    'showGpxLibrary',
    'showJournals',
    'showSummitLog',
    ...PAGE_SECTIONS,
  ],
  privacy: [
    'isPrivate',
    'discoverable',
    'findPeopleShowLocation',
    'findPeopleShowBio',
    'findPeopleShowStats',
    'activitiesPrivateByDefault',
    'showOnlineStatus',
  ],
  notifications: [
    'pushFollowers',
    'pushComments',
    'pushLikes',
    'pushMessages',
    'pushRouteReady',
    'emailFollowers',
    'emailComments',
    'emailLikes',
    'emailMessages',
  ],
  activity: [...PAGE_SECTIONS, 'autoDetectCompanions'],
} satisfies Record<string, (keyof AccountSettings)[]>;

const UNITS = {
  metric: { distanceUnit: 'km', elevationUnit: 'm' },
  imperial: { distanceUnit: 'mi', elevationUnit: 'ft' },
};

export const saveBody = (section: keyof typeof SECTION_FIELDS, settings: AccountSettings) => ({
  ...Object.fromEntries(SECTION_FIELDS[section].map((field) => [field, settings[field]])),
  ...(section === 'activity' && UNITS[settings.unitSystem]),
});
