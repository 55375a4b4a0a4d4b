import { beforeEach, expect, test } from 'vitest';
import { connection } from '@/lib/api/connection';
import { connectAccountServices } from '@/lib/session/accountServices';
import { endRefusedSession, saveAuthResult } from '@/lib/session/session';
import { signOut, signOutAfterAsking } from '@/lib/session/signOut';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { dialogAnswers, shownDialogs } from '@/platform/dialog.node';
import { visitedRoutes } from '@/platform/navigation.node';
import { setOnline } from '@/platform/network.node';
import { fakeNotifications } from '@/platform/notifications.node';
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
  connection.setState({ isUnresponsive: false });
  shownDialogs.length = 0;
  requests = answerRequests(() => ({}));
  Object.assign(fakeNotifications, { permission: 'denied', answer: 'denied' });
  await saveAuthResult({ token: TOKEN, userId: '7' });
  requests.taken();
  visitedRoutes.length = 0;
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
  expect(visitedRoutes).toEqual(['reset /login']);
});

test.each([
  ['a sign-out', signOut],
  ['a log-out in the settings', signOutAfterAsking],
  ['a sign-out everywhere', signOutEverywhere],
  ['a new password', () => changePassword('old', 'a new password')],
  ['the end of the account', () => deleteAccount('old')],
])('a walk that is being recorded comes before %s, unless the walker says otherwise', async (_, end) => {
  recording.isRecording = true;
  await end();
  expect(shownDialogs).toEqual([expect.stringMatching(/^Sign out now\?: You are recording an activity/)]);
  expect(requests.taken()).toEqual([]);
  expect(await readSessionToken()).toBe(TOKEN);
  dialogAnswers.push('yes');
  await end();
  expect(await readSessionToken()).toBeNull();
});

test.each([
  ['without signal', () => setOnline(false)],
  ['with signal that lets nothing through', () => connection.setState({ isUnresponsive: true })],
])('%s, a sign-out that would lock the saved maps asks first', async (_, lose) => {
  lose();
  hasAreas = true;
  await signOut();
  expect(shownDialogs).toEqual([expect.stringMatching(/saved maps/)]);
  hasAreas = false;
  await signOut();
  expect(shownDialogs).toHaveLength(1);
  expect(await readSessionToken()).toBeNull();
});
