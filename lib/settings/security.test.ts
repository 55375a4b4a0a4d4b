import { beforeEach, expect, test } from 'vitest';
import { line } from '@/lib/api/line';
import { connectAccountServices } from '@/lib/session/accountServices';
import { endRefusedSession, saveAuthResult } from '@/lib/session/session';
import { logOut, signOut } from '@/lib/session/signOut';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { answers, shown } from '@/platform/dialog.node';
import { visited } from '@/platform/navigation.node';
import { setOnline } from '@/platform/network.node';
import { phone } from '@/platform/notifications.node';
import { deleteAccount } from './deletion';
import { changePassword, signOutEverywhere } from './security';

const TOKEN = 'a'.repeat(64);

let requests: ReturnType<typeof answerRequests>;
const recording = { isRecording: false, stoppedElapsedSecs: null, points: [], ownerUserId: '7' };
let hasAreas = false;

connectAccountServices({
  recording: async () => ({
    store: recording,
    recovered: async () => {},
    resetAccountScopedStore: () => {},
    flushRecordingCheckpoint: async () => {},
    hydrateRecordingCheckpoint: async () => 'none',
    areLocationUpdatesRunning: async () => false,
    stopLocationUpdates: async () => {},
  }),
  offlineDownloads: async () => ({
    pauseOfflineHills: async () => {},
    resetForAccountChange: async () => {},
    hasAreas: () => hasAreas,
  }),
});

beforeEach(async () => {
  recording.isRecording = hasAreas = false;
  setOnline(true);
  line.setState({ isSilent: false });
  shown.length = 0;
  requests = answerRequests(() => ({}));
  Object.assign(phone, { permission: 'denied', answer: 'denied' });
  await saveAuthResult({ token: TOKEN, userId: '7' });
  requests.taken();
  visited.length = 0;
});

test.each([
  ['PATCH /account/change-password', () => changePassword('old', 'a new password')],
  ['POST /account/sign-out-all', signOutEverywhere],
])('after %s the phone forgets the session, and asks it for nothing more', async (request, end) => {
  await end();
  expect(requests.taken()).toEqual([request]);
  expect(await readSessionToken()).toBeNull();
  // The service refuses an earlier request only now.
  await endRefusedSession(TOKEN);
  expect(visited).toEqual(['reset /login']);
});

test.each([
  ['a sign-out', signOut],
  ['a log-out in the settings', logOut],
  ['a sign-out everywhere', signOutEverywhere],
  ['a new password', () => changePassword('old', 'a new password')],
  ['the end of the account', () => deleteAccount('old')],
])('a walk that is being recorded comes before %s, unless the walker says otherwise', async (_, end) => {
  recording.isRecording = true;
  await end();
  expect(shown).toEqual([expect.stringMatching(/^Sign out now\?: You are recording an activity/)]);
  expect(requests.taken()).toEqual([]);
  expect(await readSessionToken()).toBe(TOKEN);
  answers.push('yes');
  await end();
  expect(await readSessionToken()).toBeNull();
});

test.each([
  ['without signal', () => setOnline(false)],
  ['with signal that lets nothing through', () => line.setState({ isSilent: true })],
])('%s nobody locks their saved maps away unasked', async (_, lose) => {
  lose();
  hasAreas = true;
  await signOut();
  expect(shown).toEqual([expect.stringMatching(/saved maps/)]);
  hasAreas = false;
  await signOut();
  expect(shown).toHaveLength(1);
  expect(await readSessionToken()).toBeNull();
});
