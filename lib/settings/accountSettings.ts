import { asObject, boundedStringArray, isObject, readFigure } from '@/lib/api/read';
import { flag, part, text } from '@/lib/api/record';

/** Every choice that is on or off: the reply's group that holds it, and what holds while the service says nothing. */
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

/** Only the very opposite of what holds by itself changes it. */
const readFlag = (value: unknown, byItself: boolean) => (value === !byItself ? !byItself : byItself);

/** A number as it stands in its field; anything that is none leaves the field empty. */
function safePhysicalText(value: unknown): string {
  const number = readFigure(value);
  return number === null || number < 0 ? '' : String(number);
}

const readAccount = part({
  name: text(500, ''),
  email: text(500, ''),
  image: text(4096),
  hasPassword: flag,
  authProviders: (value) => boundedStringArray(value, MAX_PROVIDERS).map((name) => name.slice(0, 100)),
  bio: text(10_000, ''),
  location: text(500, ''),
});

/** As typed; empty when not given. */
const readPhysical = part({
  weightKg: safePhysicalText,
  heightCm: safePhysicalText,
  age: safePhysicalText,
  gender: text(100, ''),
});

type Account = ReturnType<typeof readAccount> & ReturnType<typeof readPhysical>;

/** What the service keeps about an account, as the settings show and change it. */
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

/** What the activity pages show, which two sections offer. */
const PAGE_SECTIONS = [
  'showPreviousAttempts',
  'showPersonalRecords',
  'showAchievements',
  'showOthersOnRoute',
  'showAdvancedStats',
] as const;

/** The choices that one press of Save sends. */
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
