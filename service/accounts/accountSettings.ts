import { type App, type Core, Refusal } from '../core/http';
import { type Fields, readBody } from '../core/input';
import { readFile, storeUpload } from '../core/uploads';
import { changeSettings, type Settings, settingsOf } from './settings';

interface AccountRow {
  id: number;
  name: string;
  email: string;
  image: string | null;
  location: string | null;
  bio: string;
  password: string | null;
}

/** The settings in the groups that the app reads. It sends changes back in one flat object. */
const GROUPS = {
  privacy: [
    'isPrivate',
    'discoverable',
    'findPeopleShowLocation',
    'findPeopleShowBio',
    'findPeopleShowStats',
    'showOnlineStatus',
  ],
  visibility: [
    'activitiesPrivateByDefault',
    'showPreviousAttempts',
    'showPersonalRecords',
    'showAchievements',
    'showOthersOnRoute',
    'showAdvancedStats',
  ],
  profile: ['showStats', 'showChallengeProgress', 'showGpxLibrary', 'showJournals', 'showSummitLog'],
  physical: ['weightKg', 'heightCm', 'age', 'gender'],
  preferences: ['distanceUnit', 'elevationUnit', 'autoDetectCompanions'],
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
} satisfies Record<string, (keyof Settings)[]>;

const MAX_TEXT_LENGTHS = { name: 50, bio: 200, location: 80 };
const CHOICES: Fields = { distanceUnit: ['km', 'mi'], elevationUnit: ['m', 'ft'] };
const RANGES: Record<string, [from: number, to: number]> = {
  weightKg: [30, 250],
  heightCm: [100, 250],
  age: [13, 110],
};

function isFit(key: string, value: unknown): boolean {
  const choices = CHOICES[key];
  if (Array.isArray(choices)) return choices.includes(value);
  const range = RANGES[key];
  if (range) return value === null || (typeof value === 'number' && value >= range[0] && value <= range[1]);
  if (key === 'gender') return typeof value === 'string' && value.length <= 100;
  return typeof value === 'boolean';
}

export function registerAccountSettings(app: App, { database, requireUser }: Core) {
  const path = '/api/mobile/account/settings';

  app.get(path, requireUser, (context) => {
    const row = database.first<AccountRow>('SELECT * FROM users WHERE id = ?', context.get('user').id)!;
    const providers = database.all<{ provider: string }>(
      'SELECT provider FROM identities WHERE user_id = ?',
      row.id,
    );
    const { name, email, image, location, bio } = row;
    const settings = settingsOf(database, row.id);
    const groups = Object.entries(GROUPS).map(([group, keys]) => [
      group,
      Object.fromEntries(keys.map((key) => [key, settings[key]])),
    ]);
    return context.json({
      account: {
        name,
        email,
        image,
        location,
        bio,
        hasPassword: row.password !== null,
        authProviders: providers.map(({ provider }) => provider),
      },
      capabilities: { canViewRecordingDiagnostics: settings.testsRecording },
      ...Object.fromEntries(groups),
    });
  });

  app.patch(path, requireUser, async (context) => {
    const { id } = context.get('user');
    const body = await readBody(context);
    const changes: Fields = {};
    const texts: Record<string, string> = {};
    for (const [key, value] of Object.entries(body)) {
      if (key === 'name' || key === 'bio' || key === 'location') texts[key] = readOwnText(key, value);
      else if (
        Object.values(GROUPS)
          .flat()
          .includes(key as never) &&
        isFit(key, value)
      )
        changes[key] = value;
      else throw new Refusal(400, 'One of these settings is not valid.');
    }
    database.transaction(() => {
      database.update('users', id, texts);
      changeSettings(database, id, changes);
    });
    return context.json({ success: true });
  });

  app.post('/api/mobile/account/avatar', requireUser, async (context) => {
    const { id } = context.get('user');
    const image = storeUpload(database, id, await readFile(context, { kinds: ['image'], maxMebibytes: 20 }));
    database.update('users', id, { image });
    return context.json({ imageUrl: image });
  });
}

function readOwnText(key: keyof typeof MAX_TEXT_LENGTHS, value: unknown): string {
  const most = MAX_TEXT_LENGTHS[key];
  if (typeof value !== 'string' || value.length > most) {
    throw new Refusal(400, `Use up to ${most} characters for your ${key}.`);
  }
  if (key === 'name' && !value.trim()) throw new Refusal(400, 'Enter a display name.');
  return value.trim();
}
