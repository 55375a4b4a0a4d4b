import type { Database } from '../core/database';

/** The settings of an account that hasn't changed them. */
const DEFAULTS = {
  isPrivate: false,
  discoverable: true,
  findPeopleShowLocation: false,
  findPeopleShowBio: false,
  findPeopleShowStats: false,
  showOnlineStatus: true,
  activitiesPrivateByDefault: false,
  showPreviousAttempts: true,
  showPersonalRecords: true,
  showAchievements: true,
  showOthersOnRoute: true,
  showAdvancedStats: true,
  showStats: true,
  showChallengeProgress: true,
  showGpxLibrary: true,
  showJournals: true,
  showSummitLog: true,
  weightKg: null as number | null,
  heightCm: null as number | null,
  age: null as number | null,
  gender: '',
  distanceUnit: 'km',
  elevationUnit: 'm',
  autoDetectCompanions: true,
  pushFollowers: true,
  pushComments: true,
  pushLikes: true,
  pushMessages: true,
  pushRouteReady: true,
  emailFollowers: true,
  emailComments: true,
  emailLikes: false,
  emailMessages: true,
  stravaConnected: false,
  stravaAutoSync: true,
  stravaAutoRename: true,
  /** May see the diagnostics of their own recordings. */
  testsRecording: false,
};

export type Settings = typeof DEFAULTS;

export function settingsOf(database: Database, userId: number): Settings {
  const row = database.first<{ settings: string }>('SELECT settings FROM users WHERE id = ?', userId);
  return { ...DEFAULTS, ...JSON.parse(row?.settings ?? '{}') };
}

export function changeSettings(database: Database, userId: number, changes: Partial<Settings>) {
  const settings = JSON.stringify({ ...settingsOf(database, userId), ...changes });
  database.update('users', userId, { settings });
}
