import { beforeEach, expect, it, vi } from 'vitest';
import { readSessionToken } from '@/lib/storage/accountKeys';
import { answerRequests } from '@/lib/testing/requests';
import { fakeAppleSignIn } from '@/platform/appleSignIn.node';
import { visitedRoutes } from '@/platform/navigation.node';
import { secureStore } from '@/platform/secureStore';
import { handleAppleAuth } from './apple';
import { clearAuthSession } from './session';

const TOKEN = 'e'.repeat(64);
const CREDENTIAL = {
  identityToken: 'identity',
  authorizationCode: 'code',
  userIdentifier: 'user',
  fullName: ' ',
};
const UNAVAILABLE = 'Apple sign-in is temporarily unavailable. Use email and password or try again later.';
let reply: Response;
let sent: unknown;

beforeEach(async () => {
  answerRequests(({ path, body }) => {
    if (path !== '/auth/apple') return {};
    sent = body;
    return reply;
  });
  await clearAuthSession();
  visitedRoutes.length = 0;
});

it('signs in, also when the tour mark of a new account cannot be written', async () => {
  fakeAppleSignIn.credential = CREDENTIAL;
  reply = Response.json({ token: TOKEN, user: { id: 5 }, isNew: true });
  const set = secureStore.set;
  const spy = vi.spyOn(secureStore, 'set').mockImplementation(async (key, value) => {
    if (key.includes('pending_tour')) throw new Error('Full');
    await set(key, value);
  });
  expect(await handleAppleAuth('/forum')).toEqual({ success: true });
  spy.mockRestore();
  expect(await readSessionToken()).toBe(TOKEN);
  expect(visitedRoutes).toEqual(['reset /forum']);
  expect(sent).toEqual({
    identityToken: 'identity',
    authorizationCode: 'code',
    userIdentifier: 'user',
    nonce: expect.stringMatching(/^[\da-f]{64}$/),
  });
});

it.each([
  ['no Apple phone', undefined, null, 'Sign in with Apple is not available on this device.'],
  ['cancelled', null, null, undefined],
  [
    'incomplete',
    { ...CREDENTIAL, identityToken: null },
    null,
    'Apple did not return a complete sign-in. Please try again.',
  ],
  [
    'refused',
    CREDENTIAL,
    { code: 'invalid_identity' },
    'That Apple sign-in session expired. Please start again.',
  ],
  ['refused without a reason', CREDENTIAL, 'a text', UNAVAILABLE],
])('%s', async (_, credential, refusal, error) => {
  fakeAppleSignIn.credential = credential;
  reply = Response.json(refusal, { status: 403 });
  expect(await handleAppleAuth(null)).toEqual(error ? { success: false, error } : { success: false });
  expect(await readSessionToken()).toBeNull();
});
