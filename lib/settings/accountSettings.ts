import { asObject, asText, boundedStringArray, cutText, isObject, readFigure } from '@/lib/api/read';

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

/** What the service keeps about an account, as the settings show and change it. */
export interface AccountSettings extends Record<Flag, boolean> {
  name: string;
  email: string;
  image: string | null;
  hasPassword: boolean;
  authProviders: string[];
  bio: string;
  location: string;
  canViewRecordingDiagnostics: boolean;
  /** As typed; empty when not given. */
  weightKg: string;
  heightCm: string;
  age: string;
  gender: string;
  unitSystem: 'metric' | 'imperial';
}

const MAX_PROVIDERS = 20;

/** Only the very opposite of what holds by itself changes it. */
const readFlag = (value: unknown, byItself: boolean) => (value === !byItself ? !byItself : byItself);

/** A number as it stands in its field; anything that is none leaves the field empty. */
function safePhysicalText(value: unknown): string {
  const number = readFigure(value);
  return number === null || number < 0 ? '' : String(number);
}

export function readAccountSettings(reply: unknown): AccountSettings {
  if (!isObject(reply)) throw new Error('Invalid settings response');
  const [account, privacy, physical] = [reply.account, reply.privacy, reply.physical].map(asObject);
  const flags = Object.entries(FLAGS).map(([name, [group, byItself]]) => [
    name,
    readFlag(asObject(reply[group])[name], byItself),
  ]);
  return {
    ...(Object.fromEntries(flags) as Record<FlagOfReply, boolean>),
    isPrivate: privacy!.isPrivate === true || privacy!.isPrivateProfile === true,
    name: cutText(account!.name, 500) ?? '',
    email: cutText(account!.email, 500) ?? '',
    image: cutText(account!.image, 4096),
    hasPassword: account!.hasPassword === true,
    authProviders: boundedStringArray(account!.authProviders, MAX_PROVIDERS).map((text) =>
      text.slice(0, 100),
    ),
    bio: cutText(account!.bio, 10_000) ?? '',
    location: cutText(account!.location, 500) ?? '',
    canViewRecordingDiagnostics: asObject(reply.capabilities).canViewRecordingDiagnostics === true,
    weightKg: safePhysicalText(physical!.weightKg),
    heightCm: safePhysicalText(physical!.heightCm),
    age: safePhysicalText(physical!.age),
    gender: asText(physical!.gender)?.slice(0, 100) ?? '',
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
