import { beforeEach, expect, test } from 'vitest';
import { endRefusedSession, saveAuthResult } from '@/lib/session/session';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { visited } from '@/platform/navigation.node';
import { phone } from '@/platform/notifications.node';
import { changePassword, signOutEverywhere } from './security';

const TOKEN = 'a'.repeat(64);

let requests: ReturnType<typeof answerRequests>;

beforeEach(async () => {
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
  // An answer to something that was asked before.
  await endRefusedSession(TOKEN);
  expect(visited).toEqual(['reset /login']);
});
